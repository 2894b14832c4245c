#pragma once
#include "analytics/BingoAnalyticsManager.h"
#include "app/AppStateController.h"
#include "app/WorldStateKeys.h"
#include "app/scene/BingoScene.h"
#include "app/settings/BingoPreferences.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "match/display/MatchStage.h"
#include "online/clients/BingoClient.h"
#include "online/records/BnStaticData.h"
#include "platform/scene/SceneTest.h"
#include "platform/sdk/SocialSdkTest.h"
#include "platform/system/CredentialStore.h"
#include "player/BasicInventory.h"
#include "player/CharacterTeam.h"
#include "player/ClientManager.h"
#include "player/CollectionItems.h"
#include "player/InventoryToolsTest.h"
#include "player/LumoSocial.h"
#include "player/ServiceCoppa.h"
#include "player/User.h"
#include "social/people/ServiceSocialUser.h"
#include "ui/BingoPopup.h"

namespace bingo {

// A test of the popups before and after a match, with their real templates and data for three rooms.
class PopupTest : public SceneTest {
  protected:
    PopupTest() {
        BingoService::Inventory = &Inventory;
        BingoSceneTools::SetupSceneItem("Templates/Roots/Root_Popup");
        Match.Pool->DoLoadInitDirect();
        PlayFor(0.1);
        const auto data = std::make_shared<BnStaticDataDto>();
        for (const int room : {1, 2, 3}) {
            data->bnRoom.push_back({.id = room, .requirementId = 1});
            data->bnRoomTuning.push_back({.roomId = room, .starThresholds = "[1500,3000,6000]"});
        }
        data->bnRoomReward = {{.itemDefId = 4000, .roomId = 2}, {.itemDefId = 4001, .roomId = 3}};
        data->bnRoomRequirement = {{1, BnRequirementType::Bingo, 2}};
        for (const int cards : {1, 2, 4})
            data->bnRoomCost.push_back({1, cards, "", "DEBIT(13," + std::to_string(cards) + ")"});
        Match.Static->Update(data);
        Items.Client.CacheItemTxData({.itemDefs = {{.id = 8}, {.id = 13}, {.id = 18}, {.id = 600}},
                                      .itemDef_itemDefTags = {{600, BnItemDefTag::Progress}}});
        BingoService::Art->UpdateSpriteNameByItemDefId({{"8", "icon-clover"},
                                                        {"13", "diamond"},
                                                        {"18", "treat"},
                                                        {"600", "badge"},
                                                        {"3000", "panda-happy"},
                                                        {"4000", "item-bamboo"},
                                                        {"4001", "item-kite"}});
    }

    bool TapOn(const UIScreen& popup, std::string_view name) {
        PlayFor(0.5);
        return Tap(*Ref(popup.Object().FindDescendant(name)));
    }
    static std::int64_t World(EntryName<std::int64_t> name) {
        return BingoService::WorldState->GetEntry(name, -1);
    }

    Device ThisDevice{.ScreenWidth = 960, .ScreenHeight = 640, .ScreenDpi = 240};
    BasicInventory Inventory;
    Registered<BingoScene> Size{BingoService::Scene, ThisDevice};
    Registered<Blackboard> WorldState{BingoService::WorldState};
    Registered<ScreenManager> Screens{BingoService::Screen};
    MatchStage Match{Stage};
    TestItems Items{*Match.Static};
    Registered<BingoAnalyticsManager> Analytics{BingoService::Analytics, *Match.Config, Stage.Time};
    Registered<BingoPreferences> Preferences{BingoService::Preferences};
    CollectionItems Characters{Inventory, *Items.Tools, *Match.Static};
    Registered<CharacterTeam> Team{BingoService::CharacterTeam, Inventory, Characters, *Preferences};

    // What the friends' board needs. The player isn't logged in.
    ThrowAwayFolder Folder;
    LumoSocial Networks;
    SocialSdkTest Sdk;
    BingoClient Clients{Items.Factory, Items.Time};
    CredentialStore Credentials{Folder / "credentials"};
    Registered<ClientManager> Accounts{BingoService::ClientManager, Networks, Clients, *Preferences,
                                       Credentials};
    Registered<User> Player{BingoService::User, *Accounts};
    Registered<ServiceCoppa> Coppa{BingoService::Coppa, *Match.Config, *Preferences, *Accounts, Items.Time};
    Registered<ServiceSocialUser> Friends{BingoService::SocialUser, Sdk, Items.Calls, *Coppa, *Preferences};
};

}  // namespace bingo
