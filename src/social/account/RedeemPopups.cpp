#include "social/account/RedeemPopups.h"

#include "analytics/BingoAnalyticsManager.h"
#include "app/AudioDefs.h"
#include "app/BingoLocalization.h"
#include "app/IAudioManager.h"
#include "foundation/text/Utf8.h"
#include "online/records/ProductKey.h"
#include "player/BingoOnlineManager.h"
#include "player/InventoryTools.h"
#include "ui/BingoPopup.h"

namespace bingo {

FIELDS(PopupRedeemCode, BASE(Popup), CodeInput, CALL(OnRedeemClicked))
FIELDS(PopupRedeemSuccess, BASE(Popup), LabelTitle, LabelSubtitle, PanelVfx)

std::string PopupRedeemCode::FormatCode(std::string_view text) {
    constexpr int MaxCharacters = 17;
    std::string code;
    for (int position = 0; position < MaxCharacters && !text.empty(); ++position) {
        if (position == 5 || position == 11)
            code += '-';
        if (const char32_t c = TakeCharacter(text); c < 0x80 && IsLetterOrDigit(c))
            code += char(c);
    }
    return ToUpper(code);
}

void PopupRedeemCode::OnRedeemClicked() {
    _block.emplace();
    CodeInput->SetValue(FormatCode(CodeInput->GetValue()));
    BingoService::Online->RedeemCode(
        CodeInput->GetValue(), std::bind_front(&PopupRedeemCode::ShowOutcome, this), [this](ApplicationCode) {
            _block.reset();
            BingoPopup::ShowError("Warning_Network_Server");
        });
}

void PopupRedeemCode::ShowOutcome(const RedeemProductKeyResponse& response) {
    using Result = RedeemProductKeyResult;
    _block.reset();
    if (response.result == Result::Success) {
        BingoService::Analytics->OnCurrencyChanged(CurrencyChange::REDEEM_CODE);
        Close();
        BingoPopup::ShowRedeemSuccess(response.itemTxOutput.get());
    } else if (response.result == Result::Failure_KeyExpired) {
        BingoPopup::ShowError("redeem_expired_failure");
    } else if (response.result == Result::Failure_KeyInUse) {
        BingoPopup::ShowError("redeem_alreadyused_failure");
    } else {
        BingoPopup::ShowError("redeem_invalid_failure");
    }
}

void PopupRedeemSuccess::Setup(const std::string& title, const std::string& subtitle) {
    LabelTitle->Caption = BingoService::Localization->Get(title);
    LabelSubtitle->Caption = BingoService::Localization->Get(subtitle);
}

void PopupRedeemSuccess::OnPush() {
    BingoService::Audio->PlaySfx(AudioDefs::STINGER_PIZZ);
    BingoService::Audio->PlaySfx(AudioDefs::STINGER_HARP);
    PanelVfx->SetActive(true);
}

PopupRedeemSuccess& BingoPopup::ShowRedeemSuccess(const ItemTxResponse::TxOutputDto* txOutput) {
    const BingoLocalization& texts = *BingoService::Localization;
    const std::string items = BingoService::InventoryTools->GetRedeemItemDescription(texts, txOutput);
    return Show<PopupRedeemSuccess>([&](PopupRedeemSuccess& popup) {
        popup.Setup("Popup_RedeemSuccess_Title",
                    texts.Get("Popup_RedeemSuccess_Subtitle", {{"[items]", "\n" + items}}));
    });
}

}  // namespace bingo
