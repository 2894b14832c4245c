#include "main/GiftScreenTrial.h"

#include "app/BingoLocalization.h"
#include "flows/BingoFlowTools.h"
#include "gifting/screen/GiftMailboxScreen.h"
#include "gifting/service/ServiceGifting.h"
#include "online/records/BnCommon.h"
#include "ui/BingoPopup.h"

namespace bingo {

Routine<> OpenGiftScreenOnMap() {
    while (!BingoFlowTools::IsAtRestOn(AppStateName::Map))
        co_await NextStep();
    if (!BingoService::Gifting->IsAvailable())
        co_return;

    BingoGiftingController& controller = BingoService::Gifting->Controller;
    for (controller.Refresh(); controller.Refreshing();)
        co_await NextStep();
    const Text thanks = BingoService::Localization->Get("GiftScreen_Thanks");
    BingoPopup::Show<GiftMailboxScreen>().InitData(
        controller, {.Messages = {{BnGiftDefId::GiftSendCurrencyDiamond, thanks},
                                  {BnGiftDefId::GiftRequestCurrencyDiamond,
                                   ServiceGifting::CreateMessageSendDiamonds(false)}}});
}

}  // namespace bingo
