#pragma once
#include <string>

#include "foundation/Event.h"

namespace bingo {

// Letters bear the number of their character: Key('r').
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
constexpr Key BackKey = Key::Escape;  // what the back button of a phone reports

// The keys of the machine, fed by the window or a test.
class Keyboard {
  public:
    void Press(Key key);  // also when the machine repeats it
    void Release(Key key);
    void Swallow(Key key);  // nobody else sees this press, nor its release

    // In a frame: since the frame before. In a fixed step: since the step before. So neither misses one.
    bool WasPressed(Key key) const { return Has(key, true); }
    bool WasReleased(Key key) const { return Has(key, false); }

    Event<Key> Pressed;        // again and again while it is held
    Event<std::string> Typed;  // characters, in UTF-8, from whatever writes them
    bool IsWanted = false;     // while a text is being written: a phone shows its keys

  private:
    friend class Scene;
    // What a key did, until both a step and a frame have seen it.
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
