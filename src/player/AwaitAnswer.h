#pragma once
#include "app/BingoService.h"
#include "player/BingoOnlineManager.h"

namespace bingo {

// Sends the request of a client, and lets a flow wait for its answer. None when it has failed.
//
//     const std::optional<ClickResponse> click = co_await AwaitAnswer(client.Click(key));
template <class Answer>
Routine<std::optional<Answer>> AwaitAnswer(ServiceRequest<Answer> request) {
    const auto kept = std::make_shared<std::optional<Answer>>();  // it may come after the flow has gone
    co_await BingoService::Online->TicketSet.Execute(std::move(request), [kept](const Answer& answer) {
        *kept = answer;
        return true;
    });
    co_return std::move(*kept);
}

}  // namespace bingo
