#include "analytics/adverts/PopupAd.h"

#include "app/AudioDefs.h"
#include "app/AudioManager.h"
#include "app/BingoService.h"
#include "foundation/Reply.h"
#include "ui/ScreenManager.h"

namespace bingo {
namespace {

// Mutes the game while it lives, but not in the preferences: a game killed meanwhile would stay mute.
class Silence {
  public:
    Silence() {
        for (const char* category : Categories)
            BingoService::Audio->SetVolume(category, 0);
    }
    ~Silence() {
        for (const char* category : Categories)
            BingoService::Audio->SetVolume(category, BingoAudioPreferences::GetVolume(category));
    }
    Silence(const Silence&) = delete;

  private:
    static constexpr std::array Categories{AudioDefs::CATEGORY_SFX, AudioDefs::CATEGORY_MUSIC,
                                           AudioDefs::CATEGORY_VOICE};
};

Routine<WatchAdResult> PlayInSilence(IAdProvider& service) {
    while (service.IsAdMediating())
        co_await NextStep();
    const Silence silence;
    const Reply<WatchAdResult> result;
    service.Play(result);
    co_return co_await result.Wait();
}

// Waits until a fade has ended, or can't go on because another popup hides the screen.
Routine<> WaitForFade(Ref<PopupScreen> screen) {
    while (screen && screen->IsRunning() && screen->IsFading())
        co_await NextStep();
}

}  // namespace

FIELDS(PopupAd, BASE(Popup), Screen)

void PopupAd::Init(IAdProvider& service, IAdProvider::OnResult callback) {
    _service = &service;
    _callback = std::move(callback);
}

void PopupAd::OnPush() {
    _block.emplace();
    BingoService::Async->Enqueue([popup = Ref(this)] { return PlayAd(popup); });
}

Routine<> PopupAd::PlayAd(Ref<PopupAd> popup) {
    WatchAdResult result = WatchAdResult::Failure("Warning_Ad_Failed");
    try {
        if (popup->IsBusy()) {
            popup->Screen->FadeIn();
            co_await WaitForFade(popup->Screen);
            result = co_await PlayInSilence(*popup->_service);
            popup->Screen->FadeOut();
            co_await WaitForFade(popup->Screen);
        }
    } catch (const std::exception& error) {
        LogException(error);
    }
    if (popup)
        popup->Finish(result);
}

void PopupAd::Finish(const WatchAdResult& result) {
    _service = nullptr;
    const IAdProvider::OnResult callback = std::exchange(_callback, {});
    Guard([&] { BingoService::Screen->PopScreen(*this); });
    if (callback)
        callback(result);
}

}  // namespace bingo
