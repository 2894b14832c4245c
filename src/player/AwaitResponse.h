#pragma once
#include "app/BingoService.h"
#include "foundation/Reply.h"
#include "player/BingoOnlineManager.h"

namespace bingo {

// Sends a client's request, and waits for its response; absent if the request failed.
//
//     const std::optional<ClickResponse> click = co_await AwaitResponse(client.Click(key));
template <class Response>
Routine<std::optional<Response>> AwaitResponse(ServiceRequest<Response> request) {
    const Reply<Response> reply;
    co_await BingoService::Online->TicketSet.Execute(std::move(request), [reply](const Response& response) {
        reply(response);
        return true;
    });
    co_return reply.Take();
}

}  // namespace bingo
