#pragma once
#include "collection/wheel/CollectionWheelController.h"

namespace bingo {

// The wheel in a window of its own.
class PopupCharacterWheel : public Popup {
  public:
    Ref<CollectionWheelController> Wheel;

    void Show(std::int64_t characterItemDefId);
    void OnButtonSwitchCharacter();

  protected:
    void OnReturn(UIScreen& fromScreen) override;
};

}  // namespace bingo
