#pragma once
#include "online/records/ItemTx.h"
#include "platform/widgets/Controls.h"
#include "ui/PopupBlocker.h"
#include "ui/UIScreen.h"

namespace bingo {

struct RedeemProductKeyResponse;

// Takes a code, and has the services redeem it. A refused one stays to be looked at.
class PopupRedeemCode : public Popup {
  public:
    Ref<TextInput> CodeInput;

    void OnRedeemClicked();

    // "hello-bingo-night" becomes "HELLO-BINGO-NIGHT". Hyphens go by where a character was typed, so a code
    // typed without them comes out in other groups.
    static std::string FormatCode(std::string_view text);

  protected:
    void OnPush() override { CodeInput->SetValue(""); }

  private:
    void ShowOutcome(const RedeemProductKeyResponse& answer);

    std::optional<InteractionBlock> _block;
};

// Celebrates what a code or a token has brought.
class PopupRedeemSuccess : public Popup {
  public:
    Ref<Label> LabelTitle, LabelSubtitle;
    Ref<SceneObject> PanelVfx;

    void Setup(const std::string& title, const std::string& subtitle);  // keys, or texts

  protected:
    void OnPush() override;
    void OnReturn(UIScreen&) override { PanelVfx->SetActive(false); }
};

namespace BingoPopup {
PopupRedeemSuccess& ShowRedeemSuccess(const ItemTxResponse::TxOutputDto* txOutput);
}

}  // namespace bingo
