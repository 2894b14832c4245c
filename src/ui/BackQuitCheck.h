#pragma once
#include "ui/UIScreen.h"

namespace bingo {

// Sent for the back key while no screen is open. A panel over the map that handles the key sets IsTaken.
struct OnBackKeyOverScene {
    bool& IsTaken;
};

// Passes the back key to the popup on top. If nothing is open, asks whether to quit the game.
//
// The key takes effect when released, and only if the top screen is still the one of the press. So one press
// never closes two popups, nor the popup that it has opened.
//
// Timed waits of BingoFlowTools don't end while the question is open. If the game goes on anyway, with
// another screen or by blocking touches, the question is withdrawn.
class BackQuitCheck : public Component {
  public:
    static bool IsAsking();

    void OnCreated() override;
    void OnLateFrame() override;

  private:
    // The top screen at a certain step.
    struct Moment {
        Ref<UIScreen> Top;
        std::int64_t Steps = 0;
    };
    void Answer();
    void Withdraw(const UIScreen&);
    void OnPopped(const UIScreen&) { _question = {}; }

    Ref<UIScreen> _question;  // null unless open; then it is the only screen
    Moment _lastFrame;
    Moment _press;
    bool _isReleased = false;
};

}  // namespace bingo
