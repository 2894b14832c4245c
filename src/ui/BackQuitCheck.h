#pragma once
#include "ui/UIScreen.h"

namespace bingo {

// The back key, while no screen is open. What has slid over the map takes it, and goes.
struct OnBackKeyOverScene {
    bool& IsTaken;
};

// Takes the back key to the popup on top. When nothing is open it asks whether to leave the game.
//
// The key counts when it comes up, and only if nothing has come or gone since it went down. So a press never
// closes two popups, nor the one that it has opened.
//
// The waits of flows last until the question is answered. When the game goes on all the same, with another
// screen or by keeping touches out, the question is taken back.
class BackQuitCheck : public Component {
  public:
    static bool IsAsking();

    void OnCreated() override;
    void OnLateFrame() override;

  private:
    // What the player had before him.
    struct Moment {
        Ref<UIScreen> Top;
        std::int64_t Steps = 0;
    };
    void Answer();
    void TakeBack(const UIScreen&);
    void OnPopped(const UIScreen&) { _question = {}; }

    Ref<UIScreen> _question;  // while it is open, and then it is the only screen
    Moment _lastFrame;
    Moment _press;
    bool _isReleased = false;
};

}  // namespace bingo
