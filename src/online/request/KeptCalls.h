#pragma once
#include "foundation/fields/Values.h"
#include "online/request/Route.h"

namespace bingo {

class BingoPreferences;

// Refunds the cost of a lost call. If that call still arrives, the services refuse it.
struct TakeBackRequest {
    using Route = Post<"/takeBack", NoResponse>;
    Text callName;
};

struct KeptCall {
    Text Name;     // sent as X-Call-Name
    Text Awaited;  // the call that this one is about: itself, or the call to take back
    Text Account;
    Text Method, Path, Query, Body;
    Date Since;
};
// Returns a TakeBackRequest for the named call, to be kept until the services respond.
KeptCall TakeBack(Text callName, Text account, Date now);

// Calls that must not be lost, kept from before they are sent until the services accept or refuse them, but
// for 30 days at most. After a failure or a killed game they are overdue, and are retried before the next
// call of their account. After a failed retry, other calls go first for a while.
class KeptCalls {
  public:
    void KeepIn(BingoPreferences& preferences);  // loads kept calls, and saves from now on

    void Add(KeptCall call);
    // Removes the calls that the response to the named call settles.
    void Settle(std::string_view answered);
    bool Has(std::string_view name) const;
    std::vector<KeptCall> Of(std::string_view account, Date now) const;  // oldest first

  private:
    void Save() const;

    List<KeptCall> _calls;
    BingoPreferences* _preferences = nullptr;
};

}  // namespace bingo
