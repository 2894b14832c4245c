#include "flows/BingoFlowVerifyAge.h"

#include "app/settings/BingoPreferences.h"
#include "player/ServiceCoppa.h"
#include "social/PopupAccountVerifyAge.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"

namespace bingo {

Routine<> BingoFlowVerifyAge::Do() {
    while (!BingoService::Preferences->Has(ServiceCoppa::BirthYearKey))  // an error may have closed the popup
        co_await BingoFlowTools::WaitForPopup(&BingoPopup::Show<PopupAccountVerifyAge>());
}

}  // namespace bingo
