#include "analytics/adverts/PopupPromptAdWatch.h"

#include "app/BingoLocalization.h"

namespace bingo {

FIELDS(AdWatchPrompt, BASE(Popup), CALL(SelectWatchAd), CALL(SelectCloseModal))
FIELDS(PopupPromptAdWatch, BASE(AdWatchPrompt), labelTitle, labelSubtitle, labelFooter)

void AdWatchPrompt::Select(bool wantsToWatch) {
    CloseAndRun([callback = _onSelection, wantsToWatch] {
        if (callback)
            callback(wantsToWatch);
    });
}

void PopupPromptAdWatch::Setup(OnSelection callback, const std::string& titleKey,
                               const std::string& subtitleKey, const std::string& footerKey) {
    AdWatchPrompt::Setup(std::move(callback));
    const auto text = [](const std::string& key, const std::string& line) {
        return BingoService::Localization->Get(key.empty() ? "PopupPromptAdWatch_Default_" + line : key);
    };
    labelTitle->Caption = text(titleKey, "Title");
    labelSubtitle->Caption = text(subtitleKey, "Subtitle");
    labelFooter->Caption = text(footerKey, "Footer");
}

}  // namespace bingo
