#include "flows/BingoFlowApplicationInit.h"

#include "analytics/BingoAnalyticsManager.h"
#include "analytics/BingoFacebookAnalytics.h"
#include "analytics/BingoFirebase.h"
#include "app/AudioDefs.h"
#include "app/IAudioManager.h"
#include "app/assets/AssetPaths.h"
#include "app/assets/SceneObjectPool.h"
#include "app/log/ExceptionQueue.h"
#include "app/scene/BingoSceneTools.h"
#include "app/settings/ServiceConfig.h"
#include "app/settings/SettingError.h"
#include "app/time/ServiceTick.h"
#include "flows/BingoFlowHealthcheck.h"
#include "flows/BingoFlowLoadStaticData.h"
#include "flows/BingoFlowSetLocale.h"
#include "flows/BingoFlowTools.h"
#include "flows/BingoFlowVerifyAge.h"
#include "flows/JumpToManager.h"
#include "flows/OnlineLists.h"
#include "online/LocalServer.h"
#include "online/clients/StaticData.h"
#include "online/records/BnCommon.h"
#include "platform/system/Device.h"
#include "player/ClientManager.h"
#include "player/ServiceCoppa.h"
#include "social/PopupSplash.h"
#include "social/network/FacebookWrapper.h"
#include "social/network/ServiceSocial.h"
#include "social/people/ServiceSocialUser.h"
#include "ui/BingoPopup.h"
#include "ui/Navigation.h"
#include "ui/PopupBackground.h"

namespace bingo {
namespace {

// Shows an error after which the player can only quit. Returns false, as a failed stage does.
bool GiveUp(const std::string& messageKey, const std::string& code = "") {
    BingoPopup::ShowErrorQuit(messageKey, code);
    return false;
}

// Reports a finished stage to the funnel. Error reports name nextContext as the phase from now on.
void Pass(const char* step, const char* nextContext = nullptr) {
    BingoService::Analytics->Funnel(step);
    if (nextContext)
        BingoService::ErrorReporting->Context = nextContext;
}

Routine<> SetupScene() {
    for (const char* root : {"ServiceArt", "Roots/Root_Fader", "Roots/Root_Tutorial",
                             "Roots/Root_SplashScreen", "Roots/Root_Popup"})
        BingoSceneTools::SetupSceneItem(std::string("Templates/") + root);
    co_await NextStep();
}

// Queues the link of a notification whenever the game gains focus. The notification that launched the game
// isn't known yet: BingoFlowLoginToMap reads it.
void SetupDeeplinkingHandler() {
    static const auto takeLink = [](const bool& hasFocus) {
        if (hasFocus)
            BingoService::JumpToManager->HandleLaunchParams(BingoService::Firebase->LaunchParameters);
    };
    BingoService::Application->OnFocussed.Add(&takeLink);
}

void ShowSplash() {
    BingoService::Background->Show("Popup_Splash");
    BingoService::SplashScreen->ShowButtons(false);
}

// Loads the popups that may be needed before LoadPools.
Routine<> LoadBuiltInPopups() {
    BingoService::Pool->DoLoadInitDirect();
    while (BingoService::ResourceFacade->IsLoading())
        co_await NextStep();
}

Routine<> SetupAudio() {
    BingoService::Audio->Init(AssetPaths::AudioController);
    BingoService::Audio->PlayMusic(AudioDefs::MUSIC_THEME);
    co_await NextStep();
}

bool CheckFolder(const std::optional<std::string>& refusal) {
    if (refusal)
        LogError(*refusal);
    return !refusal || GiveUp("Warning_Already_Running");
}

// A server on this machine needs no network.
bool CheckNetwork(const Device& device) {
    const ServiceConfig& config = *BingoService::Config;
    if (const std::optional<std::string> failure = config.TryQuery(LocalServer::FailureKey))
        return device.IsDiskFull() ? GiveUp("Warning_Storage") : GiveUp("Warning_Server_Local", *failure);
    const std::string server = config.Query("client.ServerUrl", "");
    const bool isHere = IsOnThisMachine(server);
    if (!isHere && !server.starts_with("https://"))
        throw SettingError("configuration: client.ServerUrl is \"" + server + "\", expected https://…");
    const Reachability reachability = device.GetReachability();
    if (reachability == Reachability::NotReachable)
        return isHere || GiveUp("Warning_Network_Internet");
    BingoService::Analytics->Funnel("reachability", {{"connection_type", ToLower(ToText(reachability))}});
    return true;
}

void InitOnlineWithReports() {
    const ServiceConfig& config = *BingoService::Config;
    BingoService::Online->Init();
    Map<std::string, Value> meta;
    meta["vc"] = config.Query("version.Code", BnVersionDefault::Code);
    meta["vs"] = config.Query("version.Source", BnVersionDefault::Source);
    BingoService::ErrorReporting->Meta = meta;
}

void SetupOnline() {
    static const auto tick = [](const double&) { TickOnlineFeatures(Clock::StepSeconds); };
    InitOnlineWithReports();
    BingoService::Tick->OnTick.Add(&tick);
}

Routine<bool> CheckHealth() {
    BingoFlowHealthcheck check;
    co_await check.Do();
    const bool isMaintained = check.Error == ApplicationCode::HttpServerServiceUnavailable;
    co_return check.IsSuccess ||
        GiveUp(isMaintained ? "Warning_Server_Maintenance" : "Warning_Network_Server",
               AsApplicationCodeString(check.Error));
}

Routine<bool> SetupAssetBundles() {
    BingoService::ErrorReporting->LogSurvey();
    BingoService::ErrorReporting->Context = "assetbundle";
    ResourceFacade& resources = *BingoService::ResourceFacade;
    resources.IsDownloadingAllowed = resources.IsLoadingAllowed = true;
    for (resources.Init(); resources.IsInitializing();)
        co_await NextStep();
    co_return resources.IsInitialized() || GiveUp("Warning_Net_Asset");
}

Routine<> CheckAge() {
    if (BingoService::Coppa->IsEnabled())
        co_await BingoFlowVerifyAge().Do();
    BingoService::Coppa->Init();
}

// Starts the analytics, except for children. Events before this point aren't recorded. The game doesn't need
// them, so it goes on if they can't start.
void StartSdks() {
    if (BingoService::Coppa->IsAgeRestricted())
        return;
    Guard([] { BingoService::Firebase->Init(); });
    BingoService::FacebookAnalytics->Init();
    BingoService::Analytics->AddProvider(*BingoService::Firebase);
}

// Loads the pools and the map, while the splash screen still shows its progress bar.
Routine<bool> LoadPools() {
    std::vector<std::string> paths{AssetPaths::MapRoomGroup, AssetPaths::MapCloudCover,
                                   AssetPaths::AtlasNewsfeed};
    for (const BnSceneObjectPoolDto& pool : BingoService::Data->GetSceneObjectPools())
        paths.push_back(pool.AssetPath);
    Pass("object_pool");
    const bool areLoaded = co_await BingoFlowTools::WaitForAssets(paths);
    Pass("asset_bundles");
    if (!areLoaded)
        co_return false;
    BingoService::ErrorReporting->Context = "pool-load";
    for (BingoService::Pool->DoLoadInit(BingoService::Data->GetSceneObjectPools());
         BingoService::Pool->IsPooling();)
        co_await NextStep();
    co_return true;
}

void SetupSocial() {
    BingoService::LumoSocial->RegisterWrapper(std::make_unique<FacebookWrapper>(BingoService::Social->Sdk));
    BingoService::Social->Init();
    BingoService::SocialUser->Init();
}

// Children don't choose how to log in: the login begins at once.
void BeginLogin(bool asGuest) {
    const bool hasAccount = !BingoService::ClientManager->StoredUserSecret().empty();
    BingoService::Analytics->PlayButtonShown();
    if (!asGuest && !hasAccount && !BingoService::Coppa->IsAgeRestricted())
        return BingoService::SplashScreen->ShowButtons(true);
    BingoService::Analytics->PlayPressed();
    BingoService::Navigation->LogIn(WrapperType::Undefined);
}

}  // namespace

// Later fallbacks take precedence over earlier ones.
std::optional<std::string> BingoFlowApplicationInit::SetupConfiguration() {
    ServiceConfig& config = *BingoService::Config;
    std::optional<std::string> failure;
    try {
        config.Init();
    } catch (const std::exception& error) {
        failure = error.what();
    }
    config.AddFallback(BingoService::Data->Settings, "BnSetting");
    config.AddFallback(*BingoService::Firebase, "Firebase");
    config.AddFallback(BingoService::Online->HealthcheckConfig, "Healthcheck");
    return failure;
}

// A half-started game can only be quit. It still goes online, to report the error.
void BingoFlowApplicationInit::HandleException(const std::exception& error) {
    BingoFlowTools::LogAndShowException(error, BingoFlowTools::AfterError::Quit);
    InitOnlineWithReports();
}

// Runs the stages in order. A stage that returns false has already shown why.
Routine<> BingoFlowApplicationInit::Do() {
    BingoService::Analytics->Init();
    BingoFlowSetLocale::UseBuiltInTexts();
    co_await SetupScene();
    SetupDeeplinkingHandler();
    ShowSplash();
    co_await LoadBuiltInPopups();
    co_await SetupAudio();
    if (!CheckFolder(FolderRefusal))
        co_return;
    if (ConfigFailure)
        throw SettingError(*ConfigFailure);  // playing on might use the wrong server
    if (!CheckNetwork(Device))
        co_return;
    SetupOnline();
    if (!co_await CheckHealth() || !co_await SetupAssetBundles())
        co_return;
    Pass("asset_bundle_init", "locale");
    co_await BingoFlowSetLocale().Do();
    Pass("locale", "load-local-data");
    if (!co_await BingoFlowLoadStaticData().Do())
        co_return;
    Pass("local_data");
    co_await CheckAge();
    Pass("verify_age");
    StartSdks();
    Pass("plugins", "pool");
    if (!co_await LoadPools())
        co_return;
    Pass("object_pool_load");
    SetupSocial();
    Pass("social");
    BeginLogin(LogsInAsGuest);
}

}  // namespace bingo
