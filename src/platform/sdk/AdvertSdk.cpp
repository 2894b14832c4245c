#include "platform/sdk/AdvertSdk.h"

#include <cmath>

#include "foundation/saving/Bytes.h"
#include "platform/sdk/StandIn.h"

namespace bingo {
namespace {

constexpr auto ModeKey = "standin.Advert";
constexpr double SearchSeconds = 0.5;
constexpr double AdvertSeconds = 5;

}  // namespace

void AdvertStandIn::Request(OnOffer onOffer) {
    const std::string mode = _host.Setting(ModeKey);
    if (mode == "none")
        _host.Later([onOffer] { onOffer(Offer::NotAvailable, ""); }, SearchSeconds);
    else if (mode != "silent")
        _host.Later([onOffer] { onOffer(Offer::Available, ToHexString(RandomBytes(16))); }, SearchSeconds);
}

void AdvertStandIn::Play(const std::string& ad, std::function<void()> onStarted, OnFinished onFinished) {
    _host.Later(std::move(onStarted));
    _host.Stage.Routines.Enqueue(
        [this, view = AdvertView{_userId, ad}, onFinished] { return Show(view, onFinished); });
}

Routine<> AdvertStandIn::Show(AdvertView view, OnFinished onFinished) {
    std::string message = Error;
    try {
        if (_host.Setting(ModeKey) != "error")
            message = co_await ShowCard();
        if (message == Finished && AnnounceView)
            co_await AnnounceView(view);
    } catch (const std::exception& error) {
        LogException(error);
    }
    onFinished(message);
}

Routine<std::string> AdvertStandIn::ShowCard() {
    const auto message = std::make_shared<std::string>(Error);
    const Ref<StandInDialog> card = &StandInDialog::Show(_host.Stage, _host.Localize("StandIn_Ad_Title"), "");
    card->SetCancel([message] { *message = Aborted; });

    const Clock& clock = _host.Stage.Time;
    const double end = clock.RealTime() + AdvertSeconds;
    while (card && clock.RealTime() < end) {
        const int secondsLeft = int(std::ceil(end - clock.RealTime()));
        card->SetText(_host.Localize("StandIn_Ad_Text") + "\n\n" + std::to_string(secondsLeft));
        co_await NextStep();
    }
    if (card && card->IsRunning()) {
        const auto finish = [message] { *message = Finished; };
        card->SetText(_host.Localize("StandIn_Ad_Done"));
        card->AddChoice("Finish", _host.Localize("StandIn_Ad_Finish"), finish);
        card->SetCancel(finish);  // the advert is over
    }
    while (card)
        co_await NextStep();
    co_return *message;
}

}  // namespace bingo
