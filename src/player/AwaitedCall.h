#pragma once
#include <functional>

#include "foundation/Reply.h"
#include "online/request/ApplicationCode.h"

namespace bingo {

// Lets a flow wait for a call that ends in one of two callbacks.
//
//     const AwaitedCall<ItemTxResponse> call;
//     BingoService::Online->RunItemTx(id, 1, call.OnSuccess(), call.OnFailure());
//     if (!co_await call.Wait())
//         BingoPopup::ShowErrorApplicationCode(call.Error());
template <class Answer>
class AwaitedCall {
  public:
    std::function<void(const Answer&)> OnSuccess() const { return _answer; }
    std::function<void(ApplicationCode)> OnFailure() const {
        return [answer = _answer, error = _error](ApplicationCode code) {
            error(code);
            answer(std::nullopt);
        };
    }

    Routine<std::optional<Answer>> Wait() const { return _answer.Wait(); }  // absent if it failed
    ApplicationCode Error() const { return _error.ValueOr(ApplicationCode::None); }

  private:
    Reply<std::optional<Answer>> _answer;
    Reply<ApplicationCode> _error;
};

}  // namespace bingo
