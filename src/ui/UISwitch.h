#pragma once
#include "platform/widgets/Controls.h"

namespace bingo {

// A toggle that the player slides: it changes when he lets go of the handle beyond the middle, and by a tap
// only if it is told so.
class UISwitch : public Toggle {
  public:
    UISwitch() { Sink = 0; }

    Ref<Widget> Handle;
    Side OnPosition = Side::Right;  // where the handle lies while it is on
    bool FlipsOnTap = false;

    void OnEnabled() override;
    void OnPress(bool isDown) override;
    void OnDrag(Vector2 distance) override;
    void OnClick() override;
    void OnFrame() override;

  private:
    float End(bool isRight) const;  // how far the handle goes
    float Home() const { return End(Value == (OnPosition == Side::Right)); }

    bool _isDragged = false;
};

}  // namespace bingo
