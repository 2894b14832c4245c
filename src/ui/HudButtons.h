#pragma once
#include "app/Events.h"
#include "platform/widgets/Controls.h"
#include "ui/UICallout.h"
#include "ui/UIScreen.h"

namespace bingo {

// Locks a button of the map until the player owns the item that opens it. Until then it is grey, and a tap
// explains how to get the item. Later a tap raises Opened, bound here to a component of the feature:
//
//     <Use Template="Parts/HudButton" With="HudButtonGate BtnOpenCharacterWheel" AccessItemDefId="603"
//          Opened="Open" callout="Callout"/>
class HudButtonGate : public Component {
  public:
    std::int64_t AccessItemDefId = 0;
    Ref<UICallout> callout;
    Vector2 calloutOffset;
    Event<> Opened;  // raised by a tap once unlocked

    bool IsUnlocked() const;
    void OnEnabled() override;
    void OnClick() override;

  private:
    void UpdateAccess(const OnInventoryUpdated&);
};

// Shows an icon in colour, or grey while its button opens nothing.
void ShowHudIcon(Sprite& icon, bool isEnabled);

// Opens the popup of the given pool when its button is clicked.
class BtnOpenPopup : public Component {
  public:
    std::string PoolKey;

    void OnClick() override;
};

// Announces the feature that an access item has unlocked.
class PopupUnlockAccess : public Popup {
  public:
    Ref<Label> LabelTitle, LabelSubtitle;
    Ref<Sprite> SpriteIcon;

    void Init(std::int64_t accessItemDefId) { _accessItemDefId = accessItemDefId; }
    void SelectContinue();

  protected:
    void OnPush() override;

  private:
    std::int64_t _accessItemDefId = 0;
};

}  // namespace bingo
