#pragma once
#include <memory>
#include <vector>

#include "foundation/Event.h"

namespace bingo {

// Notifications between parts that don't know each other, with one record type for each kind:
//
//     ListenTo(bus.Of<OnBallPulled>(), {this, &Hud::ShowBall});  // in a component; others have a Listening
//     bus.Send(OnBallPulled{.BallSequence = 1, .BallValue = 42});
//
// Send calls the listeners for exactly this type before it returns. They mustn't keep the record.
class EventBus {
  public:
    template <class Record>
    void AddListener(const Handler<Record>& handler) {
        Of<Record>().Add(handler);
    }

    template <class Record>
    void RemoveListener(const Handler<Record>& handler) {
        if (Event<Record>* const event = Find<Record>())
            event->Remove(handler);
    }

    template <class Record>
    void Send(const Record& record) const {
        if (const Event<Record>* const event = Find<Record>())
            event->Raise(record);
    }

    // Returns the event of a type, for Component::ListenTo and Listening: they remove listeners by
    // themselves.
    template <class Record>
    Event<Record>& Of() {
        const std::size_t index = IndexOf<Record>();
        if (index >= _events.size())
            _events.resize(index + 1);
        if (!_events[index])
            _events[index] = std::make_shared<Event<Record>>();
        return *Find<Record>();
    }

  private:
    // Returns the index of a type in _events. It must be fast: a match sends many unheard records.
    template <class Record>
    static std::size_t IndexOf() {
        static const std::size_t index = _typeCount++;
        return index;
    }
    template <class Record>
    Event<Record>* Find() const {
        const std::size_t index = IndexOf<Record>();
        return index < _events.size() ? static_cast<Event<Record>*>(_events[index].get()) : nullptr;
    }

    static inline std::size_t _typeCount = 0;
    std::vector<std::shared_ptr<void>> _events;  // one Event per record type; null until it is used
};

}  // namespace bingo
