#pragma once
#include "online/records/ItemTx.h"
#include "platform/widgets/Controls.h"
#include "ui/PopupBlocker.h"
#include "ui/UIScreen.h"

namespace bingo {

struct RedeemProductKeyResponse;

// Asks for a code, and redeems it at the services. A rejected code stays visible.
class PopupRedeemCode : public Popup {
  public:
    Ref<TextInput> CodeInput;

    void OnRedeemClicked();

    // Puts hyphens at the sixth and the twelfth character typed: "hello-bingo-night" becomes
    // "HELLO-BINGO-NIGHT", but "hellobingonight" becomes "HELLO-BINGON-IGHT". The services ignore hyphens.
    static std::string FormatCode(std::string_view text);

  protected:
    void OnPush() override { CodeInput->SetValue(""); }

  private:
    void ShowOutcome(const RedeemProductKeyResponse& response);

    std::optional<InteractionBlock> _block;
};

// Celebrates the items granted by a code or a token.
class PopupRedeemSuccess : public Popup {
  public:
    Ref<Label> LabelTitle, LabelSubtitle;
    Ref<SceneObject> PanelVfx;

    void Setup(const std::string& title, const std::string& subtitle);  // localization keys, or plain texts

  protected:
    void OnPush() override;
    void OnReturn(UIScreen&) override { PanelVfx->SetActive(false); }
};

namespace BingoPopup {
PopupRedeemSuccess& ShowRedeemSuccess(const ItemTxResponse::TxOutputDto* txOutput);
}

}  // namespace bingo
