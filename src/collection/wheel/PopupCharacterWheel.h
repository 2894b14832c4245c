#pragma once
#include "collection/wheel/CollectionWheelController.h"
#include "ui/CharacterDisplay.h"

namespace bingo {

// The wheel in a window of its own, with the character standing beside it.
class PopupCharacterWheel : public Popup {
  public:
    Ref<CollectionWheelController> Wheel;
    Ref<SceneObject> PanelCharacterFull;

    void Show(std::int64_t characterItemDefId);
    void OnButtonSwitchCharacter();

  protected:
    void OnReturn(UIScreen& fromScreen) override;

  private:
    Ref<CharacterDisplayMaster> _figure;
};

// The map's wheel button. The HudButtonGate of the same object calls Open.
class BtnOpenCharacterWheel : public Component {
  public:
    void Open();
};

}  // namespace bingo
