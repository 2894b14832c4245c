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
    void CheckAtRest() const;  // each match and all bingos have reached him, or are paid back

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
    void ExpectStake(const Deal& deal, const Amounts& changes);
    void CheckPayBack(const Deal& deal);

    // The price of what comes only in the answer: a match, or bingos in it.
    struct Stake {
        std::int64_t UserId = 0;
        Text CallName;
        std::int64_t MatchId = 0;
        bool IsForBingos = false;
        Amounts Changes;
    };

    Cage& _cage;
    std::vector<Stake> _unreceived;
};

}  // namespace bingo
