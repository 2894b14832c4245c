#pragma once
#include "foundation/fields/Values.h"
#include "online/request/Route.h"

namespace bingo {

class BingoPreferences;

// What a call has cost comes back, and it is refused should it still arrive.
struct TakeBackRequest {
    using Route = Post<"/takeBack", NoResponse>;
    Text callName;
};

struct KeptCall {
    Text Name;     // under which it is sent
    Text Awaited;  // whose answer makes it needless: its own, or that of the call which it takes back
    Text Account;
    Text Method, Path, Query, Body;
    Date Since;
};
KeptCall TakeBack(Text callName, Text account, Date now);

// The calls that must not be lost, from before they are sent until they are answered. Those that are overdue
// after a failure, or after a game that was killed, are sent ahead of the next call of their account.
class KeptCalls {
  public:
    void KeepIn(BingoPreferences& preferences);  // with what lies there; till then they are in memory only

    void Add(KeptCall call);
    void StrikeOff(std::string_view answered);
    bool Has(std::string_view name) const;
    std::vector<KeptCall> Of(std::string_view account, Date now) const;  // in their order

  private:
    void Save() const;

    List<KeptCall> _calls;
    BingoPreferences* _preferences = nullptr;
};

}  // namespace bingo
