#include "flows/BingoFlowApplicationInit.h"

#include "app/AudioDefs.h"
#include "app/IAudioManager.h"
#include "app/assets/AssetPaths.h"
#include "app/assets/SceneObjectPool.h"
#include "app/scene/BingoSceneTools.h"
#include "app/settings/ServiceConfig.h"
#include "app/time/ServiceTick.h"
#include "flows/BingoFlowHealthcheck.h"
#include "flows/BingoFlowLoadStaticData.h"
#include "flows/BingoFlowSetLocale.h"
#include "flows/BingoFlowTools.h"
#include "flows/BingoFlowVerifyAge.h"
#include "flows/OnlineLists.h"
#include "online/LocalServer.h"
#include "online/clients/StaticData.h"
#include "platform/system/Device.h"
#include "player/ClientManager.h"
#include "player/ServiceCoppa.h"
#include "social/PopupSplash.h"
#include "ui/BingoPopup.h"
#include "ui/Navigation.h"
#include "ui/PopupBackground.h"

namespace bingo {
namespace {

// For a stage after which the game can't go on.
bool GiveUp(const std::string& messageKey, const std::string& code = "") {
    BingoPopup::ShowErrorQuit(messageKey, code);
    return false;
}

Routine<> SetupScene() {
    for (const char* root : {"ServiceArt", "Roots/Root_Fader", "Roots/Root_SplashScreen", "Roots/Root_Popup"})
        BingoSceneTools::SetupSceneItem(std::string("Templates/") + root);
    co_await NextStep();
}

void ShowSplash() {
    BingoService::Background->Show("Popup_Splash");
    BingoService::SplashScreen->ShowButtons(false);
}

// Those that may be needed before anything is downloaded.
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

// A server on this machine needs no network.
bool CheckNetwork(const Device& device) {
    const ServiceConfig& config = *BingoService::Config;
    if (const std::optional<std::string> failure = config.TryQuery(LocalServer::FailureKey))
        return GiveUp("Warning_Server_Local", *failure);
    return IsOnThisMachine(config.Query("client.ServerUrl", "")) ||
           device.GetReachability() != Reachability::NotReachable || GiveUp("Warning_Network_Internet");
}

void SetupOnline() {
    static const auto tick = [](const double&) { TickOnlineFeatures(Clock::StepSeconds); };
    BingoService::Online->Init();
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
    ResourceFacade& resources = *BingoService::ResourceFacade;
    for (resources.Init(); resources.IsInitializing();)
        co_await NextStep();
    co_return resources.IsInitialized() || GiveUp("Warning_Net_Asset");
}

Routine<> CheckAge() {
    if (BingoService::Coppa->IsEnabled())
        co_await BingoFlowVerifyAge().Do();
    BingoService::Coppa->Init();
}

// The map is fetched with them, while the bar of the splash is still there.
Routine<bool> LoadPools() {
    std::vector<std::string> paths{AssetPaths::MapRoomGroup, AssetPaths::MapCloudCover};
    for (const BnSceneObjectPoolDto& pool : BingoService::Data->GetSceneObjectPools())
        paths.push_back(pool.AssetPath);
    if (!co_await BingoFlowTools::WaitForAssets(paths))
        co_return false;
    for (BingoService::Pool->DoLoadInit(BingoService::Data->GetSceneObjectPools());
         BingoService::Pool->IsPooling();)
        co_await NextStep();
    co_return true;
}

// A child has no choice of how to log in.
void BeginLogin(bool asGuest) {
    const bool hasAccount = !BingoService::ClientManager->StoredUserSecret().empty();
    if (asGuest || hasAccount || BingoService::Coppa->IsAgeRestricted())
        BingoService::Navigation->LogIn(WrapperType::Undefined);
    else
        BingoService::SplashScreen->ShowButtons(true);
}

}  // namespace

// A later fallback holds over an earlier one.
void BingoFlowApplicationInit::SetupConfiguration() {
    ServiceConfig& config = *BingoService::Config;
    config.Init();
    config.AddFallback(BingoService::Data->Settings);
    config.AddFallback(BingoService::Online->HealthcheckConfig);
}

// The stages, in their order. One that returns false has told the player why.
Routine<> BingoFlowApplicationInit::Do() {
    co_await SetupScene();
    ShowSplash();
    BingoFlowSetLocale::UseBuiltInTexts();
    co_await LoadBuiltInPopups();
    co_await SetupAudio();
    if (!CheckNetwork(Device))
        co_return;
    SetupOnline();
    if (!co_await CheckHealth() || !co_await SetupAssetBundles())
        co_return;
    co_await BingoFlowSetLocale().Do();
    if (!co_await BingoFlowLoadStaticData().Do())
        co_return;
    co_await CheckAge();
    if (!co_await LoadPools())
        co_return;
    BeginLogin(LogsInAsGuest);
}

}  // namespace bingo
