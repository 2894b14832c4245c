#pragma once
#include "app/BingoService.h"
#include "foundation/Reply.h"
#include "player/BingoOnlineManager.h"

namespace bingo {

// Sends the request of a client, and lets a flow wait for its answer. None when it has failed.
//
//     const std::optional<ClickResponse> click = co_await AwaitAnswer(client.Click(key));
template <class Answer>
Routine<std::optional<Answer>> AwaitAnswer(ServiceRequest<Answer> request) {
    const Reply<Answer> reply;
    co_await BingoService::Online->TicketSet.Execute(std::move(request), [reply](const Answer& answer) {
        reply(answer);
        return true;
    });
    co_return reply.Take();
}

}  // namespace bingo
