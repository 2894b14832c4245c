#pragma once
#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/CallHelper.h"
#include "app/IAudioManager.h"
#include "app/ServiceLanguage.h"
#include "app/assets/AssetPaths.h"
#include "app/assets/HostObjectResourcePool.h"
#include "app/scene/Service.h"
#include "app/settings/DeviceInfo.h"
#include "app/settings/ServiceConfig.h"
#include "app/settings/ServiceMetric.h"
#include "app/time/ServiceTick.h"
#include "match/BingoGame.h"
#include "online/clients/StaticData.h"
#include "online/records/BnStaticData.h"
#include "platform/system/CredentialStore.h"
#include "player/BingoInventoryTest.h"
#include "player/BingoOnlineManager.h"
#include "player/CharacterTeam.h"
#include "player/ClientManager.h"
#include "player/CollectionItems.h"
#include "player/InventoryTools.h"
#include "player/User.h"
#include "powerplay/PowerPlayManager.h"

namespace bingo {

// The services of a program that plays matches without a display or sound, each after those that it needs.
// The player owns everything, and the real player's data isn't touched.
struct TuningServices {
    Clock Time;
    Device ThisDevice;
    WebClient Web;
    Scene NoScene{Time};

    Registered<HostObjectResourcePool> ResourcePool{BingoService::ResourcePool};
    Registered<Service> Service{BingoService::Service, NoScene};
    Registered<ServiceConfig> Config{BingoService::Config, ReadResource(AssetPaths::Config).value_or(""), ""};
    Registered<BingoPreferences> Preferences{BingoService::Preferences};
    Registered<DeviceInfoId> DeviceIdProvider{BingoService::DeviceIdProvider, ThisDevice, *Preferences};
    Registered<AudioManagerPassthrough, IAudioManager> Audio{BingoService::Audio};
    Registered<BingoInventoryTest, IBingoInventory> Inventory{BingoService::Inventory};
    Registered<RoutineRunner> Async{BingoService::Async};
    Registered<ServiceTick> Tick{BingoService::Tick};
    Registered<EventBus> EventBus{BingoService::EventBus};
    Registered<StaticData> StaticData{BingoService::Data};
    Registered<BehaviourData> BehaviourData{BingoService::BehaviourData,
                                            [this](const std::string& path) { return ReadResource(path); }};
    Registered<BingoGame> Game{
        BingoService::Game, MatchServices{Time, *EventBus, *Config, *Inventory, *BehaviourData, *StaticData}};
    Registered<PowerPlayManager> PowerPlayManager{BingoService::PowerPlayManager, *BehaviourData,
                                                  *StaticData};
    Registered<BingoLocalization> Localization{BingoService::Localization, *EventBus};
    Registered<Blackboard> WorldState{BingoService::WorldState};
    Registered<ServiceLanguage> Language{BingoService::Language, ThisDevice, *Preferences};
    Registered<ServiceMetric> Metric{BingoService::Metric, *Preferences, Time, [] { return 0; }};
    Registered<CallHelper> CallHelper{BingoService::CallHelper, *Async, Web};

    CredentialStore Credentials;
    Registered<BingoOnlineManager> Online{BingoService::Online, *CallHelper, Time,
                                          *DeviceIdProvider,    Credentials, ""};
    LumoSocial Social;
    Registered<ClientManager> ClientManager{BingoService::ClientManager, Social, Online->Client, *Preferences,
                                            Credentials};
    Registered<User> User{BingoService::User, *ClientManager};
    Registered<InventoryTools> InventoryTools{BingoService::InventoryTools, *Online->Client.ItemTxClient,
                                              *StaticData};
    Registered<CollectionItems> CollectionItems{BingoService::CollectionItems, *Inventory, *InventoryTools,
                                                *StaticData};
    Registered<CharacterTeam> CharacterTeam{BingoService::CharacterTeam, *Inventory, *CollectionItems,
                                            *Preferences};

    // For matches that need more than cards and balls: settings, blockers and bonuses.
    void UseStaticData(std::shared_ptr<const BnStaticDataDto> data) {
        BehaviourData->Init(data->bnBehaviour, data->bnBehaviourTree, "Behaviour/{0}");
        StaticData->Update(std::move(data));
        Config->Init();
        Config->AddFallback(StaticData->Settings, "BnSetting");
    }

  private:
    std::optional<std::string> ReadResource(const std::string& path) {
        const auto asset = ResourcePool->Load<TextAsset>(path);
        return asset ? std::optional(asset->Bytes) : std::nullopt;
    }
};

}  // namespace bingo
