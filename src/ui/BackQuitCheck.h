#pragma once
#include "ui/UIScreen.h"

namespace bingo {

// Takes the back key to the popup on top. When nothing is open it asks whether to leave the game.
//
// The key counts when it comes up, and only if nothing has come or gone since it went down. So a press never
// closes two popups, nor the one that it has opened.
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
