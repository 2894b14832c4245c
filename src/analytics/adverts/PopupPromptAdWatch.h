#pragma once
#include "foundation/Reply.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"

namespace bingo {

// Asks "watch an advert?". Each occasion has a template of its own. The back key gives no answer.
class AdWatchPrompt : public Popup {
  public:
    using OnSelection = std::function<void(bool wantsToWatch)>;

    void Setup(OnSelection callback) { _onSelection = std::move(callback); }
    void SelectWatchAd() { Select(true); }
    void SelectCloseModal() { Select(false); }

  private:
    void Select(bool wantsToWatch);
    OnSelection _onSelection;
};

// The same with any texts. An empty key stands for the usual one.
class PopupPromptAdWatch : public AdWatchPrompt {
  public:
    Ref<Label> labelTitle, labelSubtitle, labelFooter;

    void Setup(OnSelection callback, const std::string& titleKey = "", const std::string& subtitleKey = "",
               const std::string& footerKey = "");
};

// Shows that prompt, with what its Setup takes behind the callback, and tells whether he wants to watch:
//
//     if (co_await AskToWatchAd<PopupPromptAdWatch>("Title"))
//         co_await BingoService::Fyber->BeginAdWatchFlow();
template <class Prompt>
Routine<bool> AskToWatchAd(auto... details) {
    const Reply<bool> wantsToWatch;
    Prompt& shown = BingoPopup::Show<Prompt>([&](Prompt& prompt) { prompt.Setup(wantsToWatch, details...); });
    co_await BingoFlowTools::WaitWhilePushed(&shown);  // and no longer: the map below would take touches
    co_return wantsToWatch.ValueOr(false);
}

}  // namespace bingo
