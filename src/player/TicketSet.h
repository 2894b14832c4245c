#pragma once
#include <map>

#include "foundation/Routine.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class TicketSet;

// A pending request. A flow can wait for it, once, and gets whether it succeeded:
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

// The results of requests, from their response until a flow takes them.
class TicketSet {
  public:
    // Sends the request. `apply` handles the response, and returns whether it is a success. The ticket is
    // always submitted: as false if the request fails or `apply` throws.
    template <class Response, class Apply>
    Ticket Execute(ServiceRequest<Response> request, Apply apply, FailureHandler onFailure = {}) {
        const Ticket ticket = GetCompletionTicket();
        request
            .WithSuccessHandler([this, id = ticket.Id, apply](const Response& response) {
                SubmitCompletionTicket(id, false);  // remains if the next line throws
                SubmitCompletionTicket(id, apply(response));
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
    std::optional<bool> TakeCompletionTicket(int id);  // absent while pending, and once taken
    void Reset();

  private:
    int _next = 0;
    std::map<int, bool> _completed;
};

// A failure handler for callers that react to the failure themselves: global handlers don't get it.
inline bool IsReportedByCaller(const RequestInfo&) {
    return true;
}

}  // namespace bingo
