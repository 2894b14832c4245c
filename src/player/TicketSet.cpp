#include "player/TicketSet.h"

namespace bingo {
namespace {

Routine<bool> WaitFor(Ticket ticket) {
    while (!ticket.Set.HasCompletionTicket(ticket.Id))
        co_await NextStep();
    co_return *ticket.Set.TakeCompletionTicket(ticket.Id);
}

}  // namespace

Ticket::Awaiter Ticket::operator co_await() const {
    Routine<bool> wait = WaitFor(*this);
    return {wait.operator co_await(), std::move(wait)};
}

std::optional<bool> TicketSet::TakeCompletionTicket(int id) {
    const auto taken = _completed.extract(id);
    return taken ? std::optional(taken.mapped()) : std::nullopt;
}

void TicketSet::Reset() {
    _next = 0;
    _completed.clear();
}

}  // namespace bingo
