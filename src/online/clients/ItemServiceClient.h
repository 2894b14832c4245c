#pragma once
#include "online/clients/ItemTxClient.h"
#include "online/request/RequestFactory.h"

namespace bingo {

// The base of clients whose responses change the player's items. An operation names the outputs of its
// response:
//
//     return CallAndApply(request, &ItsResponse::TxOutputCost, &ItsResponse::TxOutputReward);
//
// Outputs that are present are applied in this order, before the caller's handlers run. This happens even
// after a refusal, since its outputs may correct what the game believes the player owns.
class ItemServiceClient {
  public:
    ItemServiceClient(RequestFactory& factory, ItemTxClient& items) : _factory(factory), _items(items) {}

  protected:
    template <class Request, class Response = Request::Route::Response>
    ServiceRequest<Response> CallAndApply(const Request& record, auto... outputs) {
        return _factory.Call(record).WithSuccessHandler(
            [this, outputs...](const Response& response) { Apply({response.*outputs...}); });
    }

    // Like CallAndApply, but also stores the response in `kept`, for flows that wait for a Ticket and then
    // read it. `kept` is empty until the response arrives.
    template <class Request, class Response>
    ServiceRequest<Response> CallAndKeep(const Request& record, std::optional<Response>& kept,
                                         auto... outputs) {
        kept.reset();
        return _factory.Call(record).WithSuccessHandler([this, &kept, outputs...](const Response& response) {
            kept = response;
            Apply({response.*outputs...});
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
