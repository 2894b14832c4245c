#pragma once
#include "store/screen/PackDisplay.h"
#include "ui/UIScreen.h"

namespace bingo {

struct Transaction;

// Shows what the player has received, by a purchase or, with another title, as a reward.
class PopupPurchaseSuccess : public Popup {
  public:
    Ref<Label> LabelTitle, LabelSubtitle;
    Ref<GrantDisplay> Goods;
    Ref<Sprite> Picture;  // for items without a pile

    void Setup(std::int64_t itemDefId, std::int64_t quantity, const std::string& titleKey = "");
    void Setup(std::int64_t itemTxId);  // shows the first item granted

  protected:
    void OnPush() override;
};

// Says that a purchase failed, and leads back to the store. Without `allowRetry`, the player has paid, or may
// have, and reads what became of the items instead.
class PopupPurchaseFailure : public Popup {
  public:
    Ref<Label> LabelTitle, LabelDescription, LabelButtonContext;
    Ref<Sprite> Head, Picture;

    void Setup(const Transaction& transaction, bool allowRetry);
    void OnButtonHandle();

  private:
    bool _allowRetry = true;
};

}  // namespace bingo
