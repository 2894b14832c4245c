#pragma once
#include <string>

#include "foundation/Event.h"

namespace bingo {

// Letter keys have the code of their character: Key('r').
enum class Key {
    Backspace = 8,
    Tab = 9,
    Enter = 13,
    Escape = 27,
    Delete = 127,
    Left = 1000,
    Right,
    Home,
    End
};
constexpr Key BackKey = Key::Escape;  // also the back button of a phone

// The state of the keyboard, fed by the window, scripts and tests.
class Keyboard {
  public:
    void Press(Key key);  // also for repeats while it is held
    void Release(Key key);
    void Swallow(Key key);  // hides this press and its release from WasPressed and WasReleased

    // Report changes since the last frame or, in a fixed step, the last step: neither misses a key.
    bool WasPressed(Key key) const { return Has(key, true); }
    bool WasReleased(Key key) const { return Has(key, false); }

    Event<Key> Pressed;        // raised repeatedly while the key is held
    Event<std::string> Typed;  // text in UTF-8, typed or pasted
    bool IsTyping = false;     // true while a text is edited: phones then show their keyboard

  private:
    friend class Scene;
    // A press or release, kept until both a step and a frame have seen it.
    struct Change {
        bingo::Key Key;
        bool IsPress;
        bool IsNewToStep = true;
        bool IsNewToFrame = true;
    };
    bool Has(Key key, bool isPress) const;
    void BeginStep();
    void EndStep();
    void EndFrame();

    std::vector<Key> _held;
    std::vector<Key> _swallowed;
    std::vector<Change> _changes;
    bool _isInStep = false;
};

}  // namespace bingo
