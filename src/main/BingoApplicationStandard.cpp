#include "main/BingoApplicationStandard.h"

#include "analytics/BingoAnalyticsManager.h"
#include "analytics/BingoErrorReporting.h"
#include "analytics/BingoFacebookAnalytics.h"
#include "analytics/BingoFirebase.h"
#include "analytics/adverts/BingoFyber.h"
#include "app/AudioManager.h"
#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/ServiceLanguage.h"
#include "app/assets/AssetPaths.h"
#include "app/assets/SceneObjectPool.h"
#include "app/scene/BingoScene.h"
#include "app/scene/Service.h"
#include "app/settings/DeviceInfo.h"
#include "app/settings/ServiceConfig.h"
#include "app/settings/ServiceMetric.h"
#include "app/time/ServiceTick.h"
#include "app/time/ServiceTime.h"
#include "behaviour/BehaviourData.h"
#include "collection/wheel/BingoGachaManager.h"
#include "flows/BingoFlowApplicationInit.h"
#include "flows/CatchUp.h"
#include "flows/GameNavigation.h"
#include "flows/JumpToManager.h"
#include "foundation/containers/Registry.h"
#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "gameevent/map/BingoSceneMapEvent.h"
#include "gifting/news/ServiceNewsfeed.h"
#include "gifting/service/ServiceGifting.h"
#include "map/BingoSceneMapStory.h"
#include "map/board/ServiceLeaderboard.h"
#include "match/BingoGame.h"
#include "match/display/BingoSceneGameplay.h"
#include "online/LocalServer.h"
#include "online/clients/StaticData.h"
#include "platform/sdk/AdvertSdk.h"
#include "platform/sdk/GuardedSocialSdk.h"
#include "platform/sdk/PaymentStandIn.h"
#include "platform/sdk/SocialStandIn.h"
#include "platform/sdk/StandIn.h"
#include "player/BingoInventory.h"
#include "player/BingoOnlineManager.h"
#include "player/CharacterTeam.h"
#include "player/ClientManager.h"
#include "player/CollectionItems.h"
#include "player/InventoryTools.h"
#include "player/ServiceCoppa.h"
#include "player/User.h"
#include "powerplay/PowerPlayManager.h"
#include "rewards/bank/ServiceBankedReward.h"
#include "rewards/bonus/BonusRewardsController.h"
#include "rewards/challenge/ChallengeManager.h"
#include "rewards/streak/DailyRewardsController.h"
#include "social/network/ServiceSocial.h"
#include "social/network/ServiceSocialPlatform.h"
#include "social/people/ServiceSocialUser.h"
#include "store/offers/PurchaseOfferManager.h"
#include "store/purchase/ClaimFlows.h"
#include "store/purchase/IapManager.h"
#include "store/purchase/ServicePurchasing.h"
#include "store/style/ServiceStyle.h"
#include "tutorial/steps/BingoTutorialManager.h"
#include "tutorial/tips/GameplayTipManager.h"
#include "ui/FeedbackTools.h"
#include "ui/ScreenManager.h"

namespace bingo {
namespace {

std::optional<std::string> ReadResource(const std::string& path) {
    const auto asset = BingoService::ResourcePool->Load<TextAsset>(path);
    return asset ? std::optional(asset->Bytes) : std::nullopt;
}

std::int64_t GetMatchId() {
    return BingoService::Game->Meta ? BingoService::Game->Meta->MatchId : 0;
}

// The data folder, locked by this game. If another instance holds the lock, Path is a temporary folder, since
// the game must still start to report that.
struct DataFolder {
    explicit DataFolder(const std::filesystem::path& wanted) : Path(wanted) {
        try {
            Lock.emplace(wanted);
        } catch (const std::runtime_error& error) {
            Refusal = error.what();
            Path = Spare.emplace().Path();
        }
    }
    std::filesystem::path Path;
    std::optional<FolderLock> Lock;
    std::optional<ThrowAwayFolder> Spare;
    std::optional<std::string> Refusal;
};

}  // namespace

// Updates the services in each step and frame.
struct ServiceTicker : Component {
    SoundPlayer* Sounds = nullptr;

    void OnFixedStep() override {
        // A listener that throws can't stop the clock.
        Guard([] { BingoService::Tick->Tick(Clock::StepSeconds); });
        BingoService::Time->Tick();
    }
    void OnLateFrame() override { Sounds->Update(); }
};
FIELDS(ServiceTicker)

// The long-lived services, in the order of their construction: each comes after the services that its
// constructor uses. Destroyed in reverse.
struct BingoApplicationStandard::Services {
    Surroundings In;
    const DataFolder Data{In.Device.PersistentDataFolder};
    const std::filesystem::path& Folder = Data.Path;

    Registered<Scene> Application{BingoService::Application, In.Time};
    Registered<HostObjectResourcePool> ResourcePool{BingoService::ResourcePool};
    Registered<Service> Service{BingoService::Service, *Application};
    Registered<ServiceConfig> Config{BingoService::Config, ReadResource(AssetPaths::Config).value_or(""),
                                     Folder / "Config.csv"};
    Registered<BingoPreferences> Preferences{BingoService::Preferences, Folder / "preferences"};
    CredentialStore Credentials{Folder / "credentials"};
    ManualConfigProvider OwnKeys;  // keys that the game generates if no setting gives them
    Registered<DeviceInfoId> DeviceIdProvider{BingoService::DeviceIdProvider, In.Device, *Preferences};
    Registered<ServiceTick> Tick{BingoService::Tick};
    Registered<RoutineRunner&, RoutineRunner> Async{BingoService::Async, Application->Routines};
    LocalServer OwnServer{In.Web, In.Time};
    Registered<CallHelper> CallHelper{BingoService::CallHelper, *Async, OwnServer};
    Registered<EventBus> EventBus{BingoService::EventBus};
    Registered<StaticData> StaticData{BingoService::Data};
    Registered<BingoOnlineManager> Online{BingoService::Online, *CallHelper, In.Time,
                                          *DeviceIdProvider,    Credentials, Folder};
    Registered<LumoSocial> LumoSocial{BingoService::LumoSocial};
    Registered<ClientManager> ClientManager{BingoService::ClientManager, *LumoSocial, Online->Client,
                                            *Preferences, Credentials};
    Registered<ServiceCoppa> Coppa{BingoService::Coppa, *Config, *Preferences, *ClientManager, In.Time};
    Registered<User> User{BingoService::User, *ClientManager};
    Registered<InventoryTools> InventoryTools{BingoService::InventoryTools, *Online->Client.ItemTxClient,
                                              *StaticData};
    Registered<BingoInventory, IBingoInventory> Inventory{BingoService::Inventory, *InventoryTools,
                                                          *EventBus};
    Registered<CollectionItems> CollectionItems{BingoService::CollectionItems, *Inventory, *InventoryTools,
                                                *StaticData};
    Registered<CharacterTeam> CharacterTeam{BingoService::CharacterTeam, *Inventory, *CollectionItems,
                                            *Preferences};
    Registered<BingoGachaManager> BnGachaManager{BingoService::BnGachaManager, *Online->Client.BnGachaClient};
    Registered<BingoLocalization> Localization{BingoService::Localization, *EventBus};
    Registered<Blackboard> WorldState{BingoService::WorldState};
    Registered<BingoScene> Scene{BingoService::Scene, In.Device};
    Registered<ServiceLanguage> Language{BingoService::Language, In.Device, *Preferences};
    Registered<ServiceMetric> Metric{BingoService::Metric, *Preferences, In.Time, GetMatchId};
    Registered<Registry<Ref<SceneObject>>> SceneObjectRegistry{BingoService::SceneObjectRegistry};
    Registered<ServiceTime> Time{BingoService::Time, *EventBus, In.Time};
    Registered<Desktop&, Desktop> Outside{BingoService::Desktop, In.Desktop};
    Registered<ScreenManager> Screen{BingoService::Screen};

    StandInHost Host{*Application, Folder, [this](const std::string& key) { return Config->Query(key, ""); },
                     [this](const std::string& key) { return Localization->Get(key); }};
    AnalyticsStandIn OwnAnalytics{Host};
    SocialStandIn OwnSocial{Host, OwnServer, Credentials};
    GuardedSocialSdk SocialSdk{GivenOr(In.Sdks.Social, OwnSocial)};
    AdvertStandIn OwnAdverts{Host};
    PaymentStandIn OwnPayment{Host, ReadResource("Data/StandInProducts").value_or("")};
    Registered<BingoErrorReporting, IErrorReporting> ErrorReporting{BingoService::ErrorReporting,
                                                                    *DeviceIdProvider, In.Time};
    Registered<BingoFirebase> Firebase{BingoService::Firebase, *Config,
                                       GivenOr(In.Sdks.Analytics, OwnAnalytics)};
    Registered<BingoAnalyticsManager> Analytics{BingoService::Analytics, *Config, In.Time};
    Registered<BingoFacebookAnalytics> FacebookAnalytics{BingoService::FacebookAnalytics, *Coppa, SocialSdk};
    Registered<BingoFyber> Fyber{BingoService::Fyber, *Config, *Async, *Coppa,
                                 GivenOr(In.Sdks.Adverts, OwnAdverts)};
    Registered<ServiceSocial> Social{BingoService::Social, SocialSdk, *Coppa, *Preferences};
    Registered<ServiceSocialUser> SocialUser{BingoService::SocialUser, Social->Sdk, *CallHelper, *Coppa,
                                             *Preferences};
    Registered<ServiceSocialPlatform> SocialPlatform{BingoService::SocialPlatform, *EventBus, *LumoSocial,
                                                     *Online->Client.BnSocialPlatformClient};
    Registered<ServiceLeaderboard> Leaderboard{BingoService::Leaderboard};
    Registered<ServiceGifting> Gifting{BingoService::Gifting, *Online, In.Time, *EventBus, *Coppa};
    Registered<IapManager> IapManager{
        BingoService::IapManager,           *Preferences, *Async, In.Time, *Online,
        GivenOr(In.Sdks.Store, OwnPayment), Folder};
    Registered<ServicePurchasing> Purchasing{BingoService::Purchasing};
    Registered<PurchaseOfferManager> OfferManager{BingoService::OfferManager, *EventBus, *Preferences,
                                                  Online->Factory.Signer, In.Time};
    Registered<ServiceStyle> Style{BingoService::Style, *EventBus};
    Registered<DailyRewardsController> Streak{BingoService::DailyRewards, *Online->Client.DailyRewardClient};
    Registered<BonusRewardsController> Bonus{BingoService::BonusRewards, *Online->Client.BnBonusRewardClient};
    Registered<ServiceBankedReward> BankedReward{BingoService::BankedReward, *Config,
                                                 *Online->Client.BnBankedRewardClient};
    Registered<ChallengeManager> ChallengeManager{BingoService::ChallengeManager, *EventBus, In.Time, Folder};
    Registered<ServiceGameEvent> GameEvent{BingoService::GameEvent, *Online, *Preferences};
    Registered<ServiceNewsfeed> Newsfeed{BingoService::Newsfeed, *Online->Client.BnNewsfeedClient, *EventBus,
                                         In.Time};

    Registered<ResourceFacade> ResourceFacade{
        BingoService::ResourceFacade, *Config, *ResourcePool, *Async, *CallHelper, In.Time, Folder / "cache"};
    Registered<SceneObjectPool> Pool{BingoService::Pool, *Application, *ResourceFacade};
    SoundPlayer Sounds{In.Time, In.Speaker};
    Registered<AudioManager, IAudioManager> Audio{BingoService::Audio, *Config, *ResourcePool, Sounds};
    Registered<BehaviourData> BehaviourData{BingoService::BehaviourData, ReadResource};
    Registered<BingoGame> Game{BingoService::Game, MatchServices{In.Time, *EventBus, *Config, *Inventory,
                                                                 *BehaviourData, *StaticData, &*User}};
    Registered<PowerPlayManager> PowerPlayManager{BingoService::PowerPlayManager, *BehaviourData,
                                                  *StaticData};
    Registered<GameplayTipManager> GameplayTip{BingoService::GameplayTip};
    Registered<BingoTutorialManager> Tutorial{BingoService::Tutorial};
    Registered<BingoSceneGameplay> SceneGameplay{BingoService::SceneGameplay};
    Registered<BingoSceneMapStory> SceneMapStory{BingoService::SceneMapStory};
    Registered<JumpToManager> JumpToManager{BingoService::JumpToManager};
    Registered<BingoSceneMapEvent> SceneMapEvent{BingoService::SceneMapEvent};
    Registered<GameNavigation, bingo::Navigation> Navigation{BingoService::Navigation};
    bingo::CatchUp CatchUp;
};

BingoApplicationStandard::BingoApplicationStandard(const Surroundings& surroundings)
    : _services(new Services{surroundings}) {
    Stage().Screen = &surroundings.Screen;
    Template::SetLibrary(
        [this](const std::string& name) { return _services->ResourceFacade->FindTemplate(name); });
    SceneObject& ticker = Stage().Root.AddChild("ServiceTicker");
    ticker.SurvivesSceneChange = true;
    ticker.Add<ServiceTicker>().Sounds = &_services->Sounds;
}

BingoApplicationStandard::~BingoApplicationStandard() {
    Stage().Close();  // its objects use the services until they are destroyed
    Template::SetLibrary({});
}

void BingoApplicationStandard::Main(const Trial& trial) {
    auto& config = *_services->Config;
    config.AddFallback(_services->OwnKeys, "OwnKeys");  // first, so that all other fallbacks override them
    const std::optional<std::string> configFailure = BingoFlowApplicationInit::SetupConfiguration();
    if (trial.NeedsOwnServer() && !config.Query("client.ServerUrl", "").empty())
        throw std::runtime_error(
            "--match, --progress, --seed and --streak need the game's own server, but Config.csv "
            "has a client.ServerUrl");
    if (_services->In.Settings)
        config.AddFallback(*_services->In.Settings, "Given");
    double& timeoutSeconds = _services->CallHelper->TimeoutSeconds;
    timeoutSeconds = config.QueryAsJson("client.CallTimeoutSeconds", timeoutSeconds);
    _services->OwnKeys.Config[FeedbackTools::KeySetting] =
        GetOrMakeSecret(config, FeedbackTools::KeySetting, _services->Credentials, "feedback.key");
    trial.Prepare();
    _services->OwnAnalytics.LaunchNotification = trial.Notification;

    _services->OwnPayment.Secret = GetReceiptSecret(config, _services->Credentials);
    _services->OwnAdverts.AnnounceView = AnnounceAdvertView;
    const std::string service = config.Query("client.ServerUrl", "");
    _services->Online->Factory.ServiceName = service;
    if (service.empty()) {
        ServerOptions options = trial.ForServer(_services->Folder / LocalServer::FileName);
        options.ReceiptSecret = _services->OwnPayment.Secret;
        options.ClientSecret = GetClientSecret(config, _services->Credentials);
        _services->OwnServer.Start(GetChecksumSecret(config, _services->Credentials), options);
        config.AddFallback(_services->OwnServer, "OwnServer");
    }
    if (trial.LogsOut)
        _services->OwnSocial.LogOut();
    BingoFlowApplicationInit start{_services->In.Device, trial.HasThrowAwayPlayer(), _services->Data.Refusal,
                                   configFailure};
    _services->Async->Enqueue([start]() mutable { return start.Do(); }, {},
                              BingoFlowApplicationInit::HandleException);
}

SoundPlayer& BingoApplicationStandard::Sounds() {
    return _services->Sounds;
}

Scene& BingoApplicationStandard::Stage() {
    return *_services->Application;
}

}  // namespace bingo
