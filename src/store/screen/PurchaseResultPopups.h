#pragma once
#include "store/screen/PackDisplay.h"
#include "ui/UIScreen.h"

namespace bingo {

struct Transaction;

// Shows what the player has got: by a purchase, or under another title as a gift.
class PopupPurchaseSuccess : public Popup {
  public:
    Ref<Label> LabelTitle, LabelSubtitle;
    Ref<GrantDisplay> Goods;
    Ref<Sprite> Picture;  // of an item that has no pile

    void Setup(std::int64_t itemDefId, std::int64_t quantity, const std::string& titleKey = "");
    void Setup(std::int64_t itemTxId);  // the first thing that it grants

  protected:
    void OnPush() override;
};

// Says that a purchase didn't go through, and leads back to the store. Without retry the player has paid, or
// may have: it says that his goods will come, or have.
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
