#include "platform/scene/Keyboard.h"

#include <algorithm>

namespace bingo {

void Keyboard::Press(Key key) {
    if (std::ranges::find(_held, key) == _held.end()) {
        _held.push_back(key);
        _changes.push_back({key, true});
    }
    Pressed.Raise(key);
}

void Keyboard::Release(Key key) {
    std::erase(_held, key);
    if (std::erase(_swallowed, key) == 0)
        _changes.push_back({key, false});
}

void Keyboard::Swallow(Key key) {
    _swallowed.push_back(key);
    std::erase_if(_changes, [key](const Change& change) { return change.Key == key; });
}

bool Keyboard::Has(Key key, bool isPress) const {
    return std::ranges::any_of(_changes, [&](const Change& change) {
        return change.Key == key && change.IsPress == isPress &&
               (_isInStep ? change.IsNewToStep : change.IsNewToFrame);
    });
}

void Keyboard::BeginStep() {
    _isInStep = true;
}

void Keyboard::EndStep() {
    _isInStep = false;
    for (Change& change : _changes)
        change.IsNewToStep = false;
}

void Keyboard::EndFrame() {
    for (Change& change : _changes)
        change.IsNewToFrame = false;
    std::erase_if(_changes, [](const Change& change) { return !change.IsNewToStep; });
}

}  // namespace bingo
