#pragma once
#include "online/clients/ItemTxClient.h"
#include "online/request/RequestFactory.h"

namespace bingo {

// The base of clients whose answers change what the player owns. An operation names the outputs of its
// answer:
//
//     return CallAndApply(request, &ItsAnswer::TxOutputCost, &ItsAnswer::TxOutputReward);
//
// Those that are present are applied in that order, before any handler of the caller runs, and whatever the
// result says: the services may have charged before they refused.
class ItemServiceClient {
  public:
    ItemServiceClient(RequestFactory& factory, ItemTxClient& items) : _factory(factory), _items(items) {}

  protected:
    template <class Request, class Answer = Request::Route::Answer>
    ServiceRequest<Answer> CallAndApply(const Request& record, auto... outputs) {
        return _factory.Call(record).WithSuccessHandler(
            [this, outputs...](const Answer& answer) { Apply({answer.*outputs...}); });
    }

    // For callers that wait for a ticket and look at the answer afterwards. Until it comes there is none.
    template <class Request, class Answer>
    ServiceRequest<Answer> CallAndKeep(const Request& record, std::optional<Answer>& kept, auto... outputs) {
        kept.reset();
        return _factory.Call(record).WithSuccessHandler([this, &kept, outputs...](const Answer& answer) {
            kept = answer;
            Apply({answer.*outputs...});
        });
    }

    void Apply(std::initializer_list<std::shared_ptr<ItemTxResponse::TxOutputDto>> outputs) {
        for (const auto& output : outputs)
            if (output)
                _items.UpdateUserCache(*output);
    }

    RequestFactory& _factory;

  private:
    ItemTxClient& _items;
};

}  // namespace bingo
