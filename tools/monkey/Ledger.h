#pragma once
#include <map>

#include "tools/monkey/Cage.h"

namespace bingo {

// What he paid for he has, once. It looks at his items on the server before and after each request, and
// holds the difference against the price lists.
class Ledger {
  public:
    explicit Ledger(Cage& cage) : _cage(cage) {}

    WebResponse Watch(const WebRequest& request, const NetworkTest::Answerer& serve);
    void Step();

  private:
    using Amounts = std::map<std::int64_t, std::int64_t>;  // by item; none is 0
    struct Account;
    struct Deal;

    Account Read(std::int64_t userId) const;
    Amounts GetGoods(std::int64_t itemTxId, int times = 1) const;
    void Expect(const Deal& deal, const Amounts& changes) const;
    void CheckSpin(const Deal& deal) const;
    void CheckEventEntry(const Deal& deal) const;
    void CheckMatch(const Deal& deal);
    void CheckBingos(const Deal& deal);

    Cage& _cage;
    struct Stake {
        Amounts Refund;
        bool HasAsked = false;  // what he owns; until then he may be running out of the match
    };
    std::map<std::int64_t, Stake> _unreported;  // by user
    struct Bingos {
        std::int64_t MatchId = 0;
        Amounts Refund;
    } _unreceived;
};

}  // namespace bingo
