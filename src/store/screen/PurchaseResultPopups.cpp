#include "store/screen/PurchaseResultPopups.h"

#include "app/AudioDefs.h"
#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "foundation/text/StringFormatter.h"
#include "platform/scene/Tweens.h"
#include "player/InventoryTools.h"
#include "store/purchase/Transaction.h"
#include "store/screen/PopupStore.h"

namespace bingo {

FIELDS(PopupPurchaseSuccess, BASE(Popup), LabelTitle, LabelSubtitle, Goods, Picture)
FIELDS(PopupPurchaseFailure, BASE(Popup), CALL(OnButtonHandle), LabelTitle, LabelDescription,
       LabelButtonContext, Head, Picture)

void PopupPurchaseSuccess::Setup(std::int64_t itemDefId, std::int64_t quantity, const std::string& titleKey) {
    constexpr float CountSeconds = 0.6f;
    const BingoLocalization& texts = *BingoService::Localization;
    const PackGrant grant{itemDefId, quantity};
    const bool isCurrency = !grant.Pile().empty();

    LabelTitle->Caption = texts.Get(WithDefault(titleKey, "Store_PurchaseSuccessTitle"));
    LabelSubtitle->Caption =
        isCurrency ? texts.Get("Popup_PurchaseSuccess_Subtitle",
                               {{"[count]", Format(quantity)}, {"[type]", texts.Get(grant.NameKey())}})
                   : texts.Get("Store_PurchaseSuccessMessage");
    Goods->Show(grant);
    Picture->Image = isCurrency ? "" : Goods->Icon->Image;
    UITweenLabelValue::Begin(*Goods->Quantity, double(quantity), 0, CountSeconds);
}

void PopupPurchaseSuccess::Setup(std::int64_t itemTxId) {
    if (const auto line = BingoService::InventoryTools->GetEarnedItemTxParamByTxId(itemTxId))
        Setup(line->in_ItemDef_id, line->outChangeQuantity);
}

void PopupPurchaseSuccess::OnPush() {
    BingoService::Audio->PlaySfx(AudioDefs::STINGER_TYMPANI);
    BingoService::Audio->PlaySfx(AudioDefs::STINGER_TRILL);
    BingoService::Audio->PlaySfx(AudioDefs::GAME_RESULTS_FIREWORKS);
}

void PopupPurchaseFailure::Setup(const Transaction& transaction, bool allowRetry) {
    _allowRetry = allowRetry;
    const bool isPaid = !allowRetry && !transaction.IsInDoubt();
    const std::string outcome = transaction.IsInDoubt()             ? "Popup_PurchaseInDoubt"
                                : !isPaid                           ? "Popup_PurchaseFailure"
                                : transaction.HasArrivedBefore()    ? "Popup_PurchaseArrived"
                                : transaction.HasArrivedElsewhere() ? "Popup_PurchaseElsewhere"
                                                                    : "Popup_PurchasePending";
    const BingoLocalization& texts = *BingoService::Localization;
    LabelTitle->Caption = texts.Get(outcome + "_Title");
    LabelDescription->Caption = texts.Get(outcome + "_Text");
    LabelButtonContext->Caption = texts.Get(allowRetry ? "Try_Again" : "Btn_OK");
    Head->Image = isPaid ? "IMG_PippetHappy" : "IMG_PippetSad";
    Picture->Shade = isPaid ? Shade::Colour : Shade::Grey;
}

void PopupPurchaseFailure::OnButtonHandle() {
    CloseAndRun([this] {
        if (_allowRetry)
            BingoPopup::ShowDefaultStore();
    });
}

}  // namespace bingo
