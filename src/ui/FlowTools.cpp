#include "ui/FlowTools.h"

#include "app/AppStateController.h"
#include "app/WorldStateKeys.h"
#include "app/assets/ResourceFacade.h"
#include "app/log/ExceptionQueue.h"
#include "app/scene/Service.h"
#include "app/settings/BingoPreferences.h"
#include "app/settings/ServiceConfig.h"
#include "app/settings/SettingError.h"
#include "ui/BackQuitCheck.h"
#include "ui/BingoPopup.h"
#include "ui/Navigation.h"
#include "ui/PopupFader.h"
#include "ui/PopupSystem.h"

namespace bingo {

Darkness::~Darkness() {
    if (_fader)
        _fader->End();
}

Routine<> Darkness::FadeOut() {
    while (BackQuitCheck::IsAsking())
        co_await NextStep();
    _fader = BingoService::Service->FindObject<PopupFader>();
    for (_fader->Begin(); _fader->IsFading();)
        co_await NextStep();
}

Routine<> Darkness::FadeIn() {
    const Ref<PopupFader> fader = std::exchange(_fader, {});
    for (fader->End(); fader->IsFading();)
        co_await NextStep();
}

namespace BingoFlowTools {
namespace {

int CountStops = 0;

Routine<> RunUntilStopped(Routine<> routine, int countStops) {
    while (countStops == CountStops && routine.Advance())
        co_await NextStep();
}

}  // namespace

void LogAndShowException(const std::exception& error, AfterError afterError) {
    LogException(error);
    try {
        BingoService::Preferences->Unset(IErrorReporting::SurveyKey);
        if (afterError != AfterError::Stay)
            CloseScreens();
        const bool isOfSetting = dynamic_cast<const SettingError*>(&error);
        if (afterError == AfterError::Quit)
            BingoPopup::ShowErrorQuit(isOfSetting ? "Warning_Settings" : "Warning_Unknown");
        else if (afterError == AfterError::GoHome)
            BingoPopup::ShowException([] { BingoService::Navigation->GoHome(); });
        else
            BingoPopup::ShowException();
    } catch (const std::exception& next) {
        LogError(std::string("Can't show the error: ") + next.what());
        BingoService::Application->Quit();
    }
}

void StartRoutine(RoutineRunner::Flow flow, AfterError afterError) {
    BingoService::Async->Enqueue(
        [flow = std::move(flow), stops = CountStops] { return RunUntilStopped(flow(), stops); }, {},
        [afterError](const std::exception& error) { LogAndShowException(error, afterError); });
}

void StartBlocking(std::function<Routine<>(std::shared_ptr<InteractionBlock>)> flow) {
    StartRoutine([flow = std::move(flow)] { return flow(std::make_shared<InteractionBlock>()); });
}

void StopAll() {
    ++CountStops;
}

Routine<> Wait(double seconds) {
    const Clock& time = BingoService::Application->Time;
    const double end = time.RealTime() + seconds;
    while (time.RealTime() < end || BackQuitCheck::IsAsking())
        co_await NextStep();
}

Routine<> WaitBySetting(std::string key, double fallbackSeconds) {
    co_await Wait(BingoService::Config->QueryAsJson(key, fallbackSeconds));
}

Routine<> WaitWhilePushed(Ref<Popup> popup) {
    const auto count = [&] {
        return std::ranges::count(BingoService::Screen->Stack(), popup.Get(), &Ref<UIScreen>::Get);
    };
    // Waits for one entry only: the popup may also be open for another flow, which may wait for this one.
    for (const auto whole = count(); popup && popup->IsPushed() && count() >= whole;)
        co_await NextStep();
}

Routine<> WaitForPopup(Ref<Popup> popup) {
    if (!popup)
        co_return;
    co_await WaitWhilePushed(popup);
    co_await WaitBySetting("Timing_Popup_Delay", 0.5);
}

Routine<> WaitForScreens() {
    while (BingoService::Screen->ScreenCount() > 0)
        co_await NextStep();
}

Routine<bool> WaitForBareMap() {
    while (BingoService::Screen->ScreenCount() > 0 || BingoService::Popup->InteractionBlocker->IsBlocking() ||
           BingoService::WorldState->GetEntry(WorldStateKeys::TRANSITIONING_TO_EVENT, false))
        co_await NextStep();
    co_return AppStateController::IsCurrentState(AppStateName::Map);
}

void CloseScreens() {
    const std::vector<Ref<UIScreen>> screens = BingoService::Screen->Stack();
    for (const Ref<UIScreen>& screen : screens)  // from the bottom, so that no covered screen reappears
        if (screen && !dynamic_cast<AnsweringPopup*>(screen.Get()))
            BingoService::Screen->PopScreen(*screen);
}

Routine<> ClearScreens() {
    for (CloseScreens(); BingoService::Screen->ScreenCount() > 0; CloseScreens())
        co_await NextStep();
}

Routine<bool> LoadAssets(std::vector<std::string> paths) {
    ResourceFacade& resources = *BingoService::ResourceFacade;
    const auto countLoading = std::make_shared<std::size_t>(paths.size());
    for (const std::string& path : paths)
        resources.Load(path, [countLoading](bool) { --*countLoading; });
    while (*countLoading > 0)
        co_await NextStep();
    co_return std::ranges::none_of(paths, [&](const std::string& path) {
        return resources.Bundles.IsErrorAssetBundle(AssetManifest(path).BundleName);
    });
}

Routine<bool> WaitForAssets(std::vector<std::string> paths) {
    if (co_await LoadAssets(std::move(paths)))
        co_return true;
    const bool isDiskToBlame = BingoService::ResourceFacade->Bundles.HasCacheFailed();
    BingoPopup::ShowErrorQuit(isDiskToBlame ? "Warning_Storage" : "Warning_Net_Asset");
    co_return false;
}

}  // namespace BingoFlowTools
}  // namespace bingo
