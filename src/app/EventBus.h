#pragma once
#include <memory>
#include <vector>

#include "foundation/Event.h"

namespace bingo {

// Carries notifications between parts that don't know each other, one record type for each kind:
//
//     Hear(bus.Of<OnBallPulled>(), {this, &Hud::ShowBall});  // in a component; others have a Listening
//     bus.Send(OnBallPulled{.BallSequence = 1, .BallValue = 42});
//
// Send calls the listeners of exactly that type before it returns. They keep nothing of the record.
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

    // For those that end by themselves: Component::Hear, and Listening.
    template <class Record>
    Event<Record>& Of() {
        const std::size_t place = PlaceOf<Record>();
        if (place >= _events.size())
            _events.resize(place + 1);
        if (!_events[place])
            _events[place] = std::make_shared<Event<Record>>();
        return *Find<Record>();
    }

  private:
    // Each type has a place of its own: a match sends hundreds of records that nobody listens to.
    template <class Record>
    static std::size_t PlaceOf() {
        static const std::size_t place = _placeCount++;
        return place;
    }
    template <class Record>
    Event<Record>* Find() const {
        const std::size_t place = PlaceOf<Record>();
        return place < _events.size() ? static_cast<Event<Record>*>(_events[place].get()) : nullptr;
    }

    static inline std::size_t _placeCount = 0;
    std::vector<std::shared_ptr<void>> _events;  // an Event of the type that has the place, or none yet
};

}  // namespace bingo
