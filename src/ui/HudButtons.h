#pragma once
#include "app/Events.h"
#include "platform/widgets/Controls.h"
#include "ui/UICallout.h"
#include "ui/UIScreen.h"

namespace bingo {

// Keeps a button of the map shut until the player has won the item that opens it. Till then it is grey, and a
// tap tells how to get there. What lies behind it is a component of its feature, with a CALL(Open):
//
//     <Use Template="Parts/HudButton" With="HudButtonGate BtnOpenCharacterWheel" AccessItemDefId="603"
//          Opened="Open"/>
class HudButtonGate : public Component {
  public:
    std::int64_t AccessItemDefId = 0;
    Ref<UICallout> callout;
    Vector2 calloutOffset;
    Event<> Opened;  // by a tap, once it is unlocked

    bool IsUnlocked() const;
    void OnEnabled() override;
    void OnClick() override;

  private:
    void UpdateAccess(const OnInventoryUpdated&);
};

// In its colours, or grey and dim: for the picture of a button that has nothing to open yet.
void ShowHudIcon(Sprite& icon, bool isEnabled);

// Shows the popup of that pool.
class BtnOpenPopup : public Component {
  public:
    std::string PoolKey;

    void OnClick() override;
};

// Announces what an unlock item has opened.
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
