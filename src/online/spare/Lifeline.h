#pragma once
#include <memory>

#include "online/request/ServiceRequest.h"

namespace bingo {

// A member of objects that may be destroyed during a request. Handlers tied to it are then no longer called:
//
//     request.WithSuccessHandler(_life.Tie([this](const StartNewsResponse& response) { Start(response); }));
class Lifeline {
  public:
    Lifeline() = default;
    Lifeline(const Lifeline&) = delete;

    template <class Handler>
    auto Tie(Handler handler) const {
        return [line = std::weak_ptr(_line),
                handler](const auto&... response) -> decltype(handler(response...)) {
            if (!line.expired())
                handler(response...);
        };
    }

    // Ties a handler for failures that concern nobody else: they count as handled, even after the owner is
    // destroyed.
    FailureHandler TieFailure(std::function<void(const RequestInfo& failure)> handler) const {
        return [tied = Tie(std::move(handler))](const RequestInfo& failure) {
            tied(failure);
            return true;
        };
    }

    void Cut() { _line = std::make_shared<char>(); }  // disables all handlers tied until now

  private:
    std::shared_ptr<char> _line = std::make_shared<char>();
};

}  // namespace bingo
