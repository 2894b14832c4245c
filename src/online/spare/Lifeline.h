#pragma once
#include <memory>

#include "online/request/ServiceRequest.h"

namespace bingo {

// A member of whoever may end while his request travels. Handlers that are tied to it end with him:
//
//     request.WithSuccessHandler(_life.Tie([this](const StartNewsResponse& answer) { Start(answer); }));
class Lifeline {
  public:
    Lifeline() = default;
    Lifeline(const Lifeline&) = delete;

    template <class Handler>
    auto Tie(Handler handler) const {
        return [line = std::weak_ptr(_line), handler](const auto&... answer) -> decltype(handler(answer...)) {
            if (!line.expired())
                handler(answer...);
        };
    }

    // For a failure that is nobody else's business, also after his end.
    FailureHandler TieFailure(std::function<void(const RequestInfo& failure)> handler) const {
        return [tied = Tie(std::move(handler))](const RequestInfo& failure) {
            tied(failure);
            return true;
        };
    }

    void Cut() { _line = std::make_shared<char>(); }  // of all that were tied until now

  private:
    std::shared_ptr<char> _line = std::make_shared<char>();
};

}  // namespace bingo
