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
template <class Response>
class AwaitedCall {
  public:
    std::function<void(const Response&)> OnSuccess() const { return _response; }
    std::function<void(ApplicationCode)> OnFailure() const {
        return [response = _response, error = _error](ApplicationCode code) {
            error(code);
            response(std::nullopt);
        };
    }

    Routine<std::optional<Response>> Wait() const { return _response.Wait(); }  // absent if it failed
    ApplicationCode Error() const { return _error.ValueOr(ApplicationCode::None); }

  private:
    Reply<std::optional<Response>> _response;
    Reply<ApplicationCode> _error;
};

}  // namespace bingo
