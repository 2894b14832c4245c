#pragma once
#include <map>

#include "tools/monkey/Cage.h"

namespace bingo {

// Checks that what is paid for is received exactly once, or refunded. Compares the changes of the player's
// items on the server, request by request, with the price lists.
class Ledger {
  public:
    explicit Ledger(Cage& cage) : _cage(cage) {}

    WebResponse Watch(const WebRequest& request, const NetworkTest::Responder& serve);
    void Step();
    void CheckAtRest() const;  // every match and all bingos paid for were received or refunded

  private:
    using Amounts = std::map<std::int64_t, std::int64_t>;  // by item; absent means 0
    struct Account;
    struct Deal;

    Account Read(std::int64_t userId) const;
    Amounts GetTradedItems(std::int64_t itemTxId, int times = 1) const;
    void Expect(const Deal& deal, const Amounts& changes) const;
    void CheckSpin(const Deal& deal) const;
    void CheckEventEntry(const Deal& deal) const;
    void CheckMatch(const Deal& deal);
    void CheckBingos(const Deal& deal);
    void ExpectStake(const Deal& deal, const Amounts& changes);
    void CheckPayBack(const Deal& deal);

    // What was paid for a match or for bingos. The game receives these only with the response.
    struct Stake {
        std::int64_t UserId = 0;
        Text CallName;
        std::int64_t MatchId = 0;
        bool IsForBingos = false;
        Amounts Changes;
        bool HasResponse = false;  // only known for bingos
    };

    Cage& _cage;
    std::vector<Stake> _unreceived;
};

}  // namespace bingo
