#pragma once
#include <algorithm>
#include <atomic>
#include <concepts>
#include <memory>
#include <vector>

#include "foundation/Ref.h"

namespace bingo {

// A listener: an object and its member function, {this, &Hud::OnBall}, or a pointer to a lambda, &onBall. Two
// handlers are equal if both parts are. The handler of a component does nothing once that is gone.
template <class... Args>
class Handler {
  public:
    template <class Object, class Base, class Operation>
        requires std::invocable<Operation Base::*, Object*, const Args&...>
    Handler(Object* object, Operation Base::* operation)
        : _object(static_cast<const Base*>(object)),
          _operation(reinterpret_cast<AnyOperation>(operation)),
          _call(&Call<Base, Operation>) {
        if constexpr (std::derived_from<Object, Entity>)
            _id = object->Id;
    }
    template <class Lambda>
    Handler(Lambda* lambda) : Handler(lambda, &Lambda::operator()) {}

    void operator()(const Args&... args) const {
        if (IsAlive())
            _call(*this, args...);
    }
    bool IsAlive() const { return _id == 0 || Entity::IsAlive(_id); }
    bool IsOfEntity() const { return _id != 0; }
    friend bool operator==(const Handler& a, const Handler& b) {
        return a._object == b._object && a._operation == b._operation;
    }

  private:
    using AnyOperation = void (Handler::*)();

    template <class Base, class Operation>
    static void Call(const Handler& self, const Args&... args) {
        auto* const object = static_cast<Base*>(const_cast<void*>(self._object));
        (object->*reinterpret_cast<Operation Base::*>(self._operation))(args...);
    }

    const void* _object;
    AnyOperation _operation;
    void (*_call)(const Handler& self, const Args&... args);
    std::uint32_t _id = 0;  // the id if the object is an Entity, otherwise 0
};

// A count of the listeners of all events, to find those that are never removed.
struct ListenerTally {
    ListenerTally() { ++Count; }
    ListenerTally(const ListenerTally&) : ListenerTally() {}
    ~ListenerTally() { --Count; }
    static inline std::atomic<int> Count = 0;
};

// A list of listeners, called in the order in which they were added:
//
//     hopper.OnPulled.Add({this, &Hud::OnBall});
//     hopper.OnPulled.Remove({this, &Hud::OnBall});
//
//     const auto onBall = [&](const Ball& ball) { … };  // must live until it is removed
//     hopper.OnPulled.Add(&onBall);
//     hopper.OnPulled.Remove(&onBall);
//
// A component's handler ends with the component. Remove any other before its object is gone, or add it
// through a Listening. To get a single reply, use a std::function instead; a routine can pass a Reply as one.
template <class... Args>
class Event {
  public:
    void Add(const Handler<Args...>& handler) {
        Listeners listeners = AliveListeners();
        listeners.push_back(std::make_shared<Listener>(Listener{handler}));
        _listeners = std::make_shared<const Listeners>(std::move(listeners));
    }

    // Removes the last equal handler, if any.
    void Remove(const Handler<Args...>& handler) {
        Listeners listeners = AliveListeners();
        const auto last = std::find_if(listeners.rbegin(), listeners.rend(),
                                       [&](const auto& listener) { return listener->Call == handler; });
        if (last != listeners.rend()) {
            (*last)->MayBeDestroyed = !handler.IsOfEntity();
            listeners.erase(std::next(last).base());
        }
        _listeners = std::make_shared<const Listeners>(std::move(listeners));
    }

    // Calls the listeners present at the start. Of those removed meanwhile it still calls components, but no
    // others, since they may be gone. An exception from a listener ends the call.
    void Raise(const Args&... args) const {
        const auto listeners = _listeners;
        if (!listeners)
            return;
        for (const auto& listener : *listeners)
            if (!listener->MayBeDestroyed)
                listener->Call(args...);
    }

    bool IsEmpty() const { return !_listeners || _listeners->empty(); }

  private:
    // An entry of the list, shared with running calls of Raise.
    struct Listener {
        Handler<Args...> Call;
        // Set on removal, except for components: their handlers know when they end.
        bool MayBeDestroyed = false;
        ListenerTally Tally{};
    };
    using Listeners = std::vector<std::shared_ptr<Listener>>;
    Listeners AliveListeners() const {
        Listeners alive;
        if (_listeners)
            for (const auto& listener : *_listeners)
                if (listener->Call.IsAlive())
                    alive.push_back(listener);
        return alive;
    }
    // Replaced as a whole, so that a running Raise keeps its own list.
    std::shared_ptr<const Listeners> _listeners;
};

}  // namespace bingo
