#include "map/MapHudController.h"

#include "app/BingoService.h"
#include "app/EventBus.h"

namespace bingo {

FIELDS(MapHudController, CurrencyBar, CurrencyBarSaleButton)

void MapHudController::ShowCurrencyBar(bool show) {
    CurrencyBar->Object().SetActive(show);
    CurrencyBarSaleButton->SetActive(show);
}

void MapHudController::OnEnabled() {
    ListenTo(BingoService::EventBus->Of<OnMapShowCurrencyBar>(),
             {this, &MapHudController::HandleShowCurrencyBar});
}

}  // namespace bingo
