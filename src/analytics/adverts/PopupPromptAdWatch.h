#pragma once
#include "foundation/Reply.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"

namespace bingo {

// Asks whether to watch an advert. Each occasion has its own template. The back key gives no answer.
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

// A prompt with any texts. An empty key means the default text.
class PopupPromptAdWatch : public AdWatchPrompt {
  public:
    Ref<Label> labelTitle, labelSubtitle, labelFooter;

    void Setup(OnSelection callback, const std::string& titleKey = "", const std::string& subtitleKey = "",
               const std::string& footerKey = "");
};

// Shows a prompt, and returns whether the player wants to watch. The details are further arguments of Setup:
//
//     if (co_await AskToWatchAd<PopupPromptAdWatch>("Title"))
//         co_await BingoService::Fyber->BeginAdWatchFlow();
template <class Prompt>
Routine<bool> AskToWatchAd(auto... details) {
    const Reply<bool> wantsToWatch;
    Prompt& shown = BingoPopup::Show<Prompt>([&](Prompt& prompt) { prompt.Setup(wantsToWatch, details...); });
    co_await BingoFlowTools::WaitWhilePushed(&shown);  // WaitForPopup would let touches through to the map
    co_return wantsToWatch.ValueOr(false);
}

}  // namespace bingo
