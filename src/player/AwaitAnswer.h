#pragma once
#include "app/BingoService.h"
#include "foundation/Reply.h"
#include "player/BingoOnlineManager.h"

namespace bingo {

// Sends a client's request, and waits for its answer; absent if the request failed.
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
