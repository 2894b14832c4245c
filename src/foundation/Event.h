#pragma once
#include <algorithm>
#include <concepts>
#include <memory>
#include <vector>

#include "foundation/Ref.h"

namespace bingo {

// Who listens: an object and one of its operations, {this, &Hud::OnBall}, or a lambda in a variable, &onBall.
// Two are equal when both parts agree. That of a destroyed component does nothing.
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
    std::uint32_t _id = 0;  // of an Entity
};

// Something that others listen to, each called in the order in which they were added:
//
//     hopper.OnPulled.Add({this, &Hud::OnBall});
//     hopper.OnPulled.Remove({this, &Hud::OnBall});
//
//     const auto onBall = [&](const Ball& ball) { … };  // lives until it is removed
//     hopper.OnPulled.Add(&onBall);
//     hopper.OnPulled.Remove(&onBall);
//
// Whoever adds a handler removes it. What waits for one answer only is no listener but a std::function.
template <class... Args>
class Event {
  public:
    void Add(const Handler<Args...>& handler) {
        Handlers handlers = Living();
        handlers.push_back(handler);
        _handlers = std::make_shared<const Handlers>(std::move(handlers));
    }

    // Takes the last equal one off, if there is any.
    void Remove(const Handler<Args...>& handler) {
        Handlers handlers = Living();
        const auto last = std::find_end(handlers.begin(), handlers.end(), &handler, &handler + 1);
        if (last != handlers.end())
            handlers.erase(last);
        _handlers = std::make_shared<const Handlers>(std::move(handlers));
    }

    // Calls those that were there when the call began. What one throws ends it.
    void Raise(const Args&... args) const {
        const auto handlers = _handlers;
        if (!handlers)
            return;
        for (const Handler<Args...>& handler : *handlers)
            handler(args...);
    }

    bool IsEmpty() const { return !_handlers || _handlers->empty(); }

  private:
    using Handlers = std::vector<Handler<Args...>>;
    Handlers Living() const {
        Handlers living;
        if (_handlers)
            std::ranges::copy_if(*_handlers, std::back_inserter(living), &Handler<Args...>::IsAlive);
        return living;
    }
    std::shared_ptr<const Handlers> _handlers;  // replaced as a whole, so that a call keeps its own
};

}  // namespace bingo
