#pragma once
#include <map>

#include "foundation/Routine.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class TicketSet;

// Stands for a call that is on its way. A flow waits for it, once, and learns whether it went well:
//
//     if (!co_await BingoService::Online->SyncUserState())
//         BingoPopup::ShowError(…);
struct Ticket {
    TicketSet& Set;
    int Id;

    struct Awaiter : Routine<bool>::Awaiter {
        Routine<bool> Wait;
    };
    Awaiter operator co_await() const;
};

// The outcomes of calls, from their answer until a flow takes them.
class TicketSet {
  public:
    // Sends the request. `apply` takes the answer in, and returns whether that is a success. The ticket is
    // submitted whatever happens: as false when the call fails or `apply` throws.
    template <class Answer, class Apply>
    Ticket Execute(ServiceRequest<Answer> request, Apply apply, FailureHandler onFailure = {}) {
        const Ticket ticket = GetCompletionTicket();
        request
            .WithSuccessHandler([this, id = ticket.Id, apply](const Answer& answer) {
                SubmitCompletionTicket(id, false);  // stands when the next line throws
                SubmitCompletionTicket(id, apply(answer));
            })
            .WithFailureHandler([this, id = ticket.Id, onFailure](const RequestInfo& failure) {
                SubmitCompletionTicket(id, false);
                return onFailure && onFailure(failure);
            })
            .Execute();
        return ticket;
    }

    Ticket GetCompletionTicket() { return {*this, _next++}; }
    void SubmitCompletionTicket(int id, bool success) { _completed[id] = success; }
    bool HasCompletionTicket(int id) const { return _completed.contains(id); }
    std::optional<bool> TakeCompletionTicket(int id);  // none while the call is on its way
    void Reset();

  private:
    int _next = 0;
    std::map<int, bool> _completed;
};

// For a failure that the caller's ticket tells well enough: the factory's global handlers don't see it.
inline bool IsToldByCaller(const RequestInfo&) {
    return true;
}

}  // namespace bingo
