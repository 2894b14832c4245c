#pragma once
#include "platform/widgets/Widgets.h"
#include "ui/UIScreen.h"

namespace bingo {

// Announces a sale, in its style and with its time left, and leads to the store.
class PopupStoreInterstitial : public Popup {
  public:
    Ref<Label> LabelSubtitle;

    void Setup();
    void OnButtonClicked();
};

}  // namespace bingo
