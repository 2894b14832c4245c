#pragma once
#include "ui/UIScreen.h"

namespace bingo {

// Takes the back key to the popup on top. When nothing is open it asks whether to leave the game.
//
// It counts when it comes up, and only for what was there when it went down: a popup that the key opens or
// closes on its way is not answered by the next one.
class BackQuitCheck : public Component {
  public:
    void OnLateFrame() override;

  private:
    // What the player had before him.
    struct Moment {
        Ref<UIScreen> Top;
        std::int64_t Steps = 0;
    };
    void Answer();

    Moment _lastFrame;
    Moment _press;
    bool _isReleased = false;
};

}  // namespace bingo
