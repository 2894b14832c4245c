#pragma once
#include <functional>
#include <memory>

#include "foundation/Routine.h"
#include "online/request/ApplicationCode.h"

namespace bingo {

// Lets a flow wait for a call that ends in one of two callbacks. They may come after the flow has gone.
//
//     const AwaitedCall<ItemTxResponse> call;
//     BingoService::Online->RunItemTx(id, 1, call.OnSuccess(), call.OnFailure());
//     if (!co_await call.Wait())
//         BingoPopup::ShowErrorApplicationCode(call.Error());
template <class Answer>
class AwaitedCall {
  public:
    std::function<void(const Answer&)> OnSuccess() const {
        return [outcome = _outcome](const Answer& answer) { *outcome = {true, answer}; };
    }
    std::function<void(ApplicationCode)> OnFailure() const {
        return [outcome = _outcome](ApplicationCode code) { *outcome = {true, std::nullopt, code}; };
    }

    Routine<std::optional<Answer>> Wait() const {  // none when it has failed
        while (!_outcome->IsComplete)
            co_await NextStep();
        co_return std::move(_outcome->Response);
    }
    ApplicationCode Error() const { return _outcome->Error; }

  private:
    struct Outcome {
        bool IsComplete = false;
        std::optional<Answer> Response;
        ApplicationCode Error = ApplicationCode::None;
    };
    const std::shared_ptr<Outcome> _outcome = std::make_shared<Outcome>();
};

}  // namespace bingo
