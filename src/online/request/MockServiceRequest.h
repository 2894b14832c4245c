#pragma once
#include <utility>

#include "foundation/Guard.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

enum class MockType { Success, Failure };

// A request whose response is known already: Execute sends nothing, and calls the handlers at once.
//
//     if (isThrottled)
//         return MockServiceRequest<SendGiftResponse>().WithMockSuccess(refusals);
//
// After WithCompletesAutomatically(false), the handlers wait for Complete. Copies share their state, so a
// test can keep one copy to Complete the others.
template <class Response>
class MockServiceRequest : public ServiceRequest<Response> {
  public:
    explicit MockServiceRequest(MockType result = MockType::Success)
        : MockServiceRequest(std::make_shared<State>(State{.Result = result})) {}

    MockServiceRequest& SetMockResult(MockType result) {
        _state->Result = result;
        return *this;
    }
    MockServiceRequest& WithMockSuccess(Response response) {
        _state->Success = std::move(response);
        return *this;
    }
    MockServiceRequest& WithMockFailure(ApplicationCode reason, std::string description) {
        _state->Failure = {reason, std::move(description)};
        return *this;
    }

    MockServiceRequest& WithCompletesAutomatically(bool completes) {
        _state->CompletesAutomatically = completes;
        return *this;
    }
    bool IsRunning() const { return !_state->Running.empty(); }
    void Complete() { _state->Complete(); }

  private:
    // Shared by all copies of a request.
    struct State {
        MockType Result;
        Response Success{};
        RequestInfo Failure;
        bool CompletesAutomatically = true;
        std::vector<ServiceCall> Running;

        void Complete() {
            for (const ServiceCall& call : std::exchange(Running, {})) {
                if (Result == MockType::Success)
                    call.Succeed(&Success, {});
                else
                    // Calls all failure handlers, even after one returns true.
                    for (const FailureHandler& handler : call.FailureHandlers)
                        Guard([&] { handler(Failure); });
            }
        }
    };

    explicit MockServiceRequest(std::shared_ptr<State> state)
        : ServiceRequest<Response>({},
                                   [state](const ServiceCall& call) {
                                       // Keeps the state alive, since a handler may destroy the request.
                                       const std::shared_ptr<State> kept = state;
                                       kept->Running.push_back(call);
                                       if (kept->CompletesAutomatically)
                                           kept->Complete();
                                   }),
          _state(state) {}

    std::shared_ptr<State> _state;
};

}  // namespace bingo
