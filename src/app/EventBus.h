#pragma once
#include <memory>
#include <typeindex>
#include <unordered_map>

#include "foundation/Event.h"

namespace bingo {

// Carries notifications between parts that don't know each other, one record type for each kind:
//
//     bus.AddListener<OnBallPulled>({this, &Hud::ShowBall});
//     bus.Send(OnBallPulled{.BallSequence = 1, .BallValue = 42});
//
// Send calls the listeners of exactly that type before it returns. They keep nothing of the record.
class EventBus {
  public:
    template <class Record>
    void AddListener(const Handler<Record>& handler) {
        std::shared_ptr<void>& event = _events[typeid(Record)];
        if (!event)
            event = std::make_shared<Event<Record>>();
        static_cast<Event<Record>*>(event.get())->Add(handler);
    }

    template <class Record>
    void RemoveListener(const Handler<Record>& handler) {
        if (const auto event = _events.find(typeid(Record)); event != _events.end())
            static_cast<Event<Record>*>(event->second.get())->Remove(handler);
    }

    template <class Record>
    void Send(const Record& record) const {
        if (const auto event = _events.find(typeid(Record)); event != _events.end())
            static_cast<const Event<Record>*>(event->second.get())->Raise(record);
    }

  private:
    std::unordered_map<std::type_index, std::shared_ptr<void>> _events;  // to each type its Event
};

}  // namespace bingo
