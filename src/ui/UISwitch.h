#pragma once
#include "platform/widgets/Controls.h"

namespace bingo {

// A toggle with a handle to slide. It changes when the handle is released beyond the middle, and on a tap
// only with FlipsOnTap.
class UISwitch : public Toggle {
  public:
    UISwitch() { Sink = 0; }

    Ref<Widget> Handle;
    Side OnPosition = Side::Right;  // side of the handle while the switch is on
    bool FlipsOnTap = false;

    void OnEnabled() override;
    void OnPress(bool isDown) override;
    void OnDrag(Vector2 distance) override;
    void OnClick() override;
    void OnFrame() override;

  private:
    float End(bool isRight) const;  // x of the handle at an end of the track
    float Home() const { return End(Value == (OnPosition == Side::Right)); }

    bool _isDragged = false;
};

}  // namespace bingo
