#pragma once
#include "tools/monkey/Ledger.h"
#include "tools/monkey/Wire.h"

namespace bingo {

// The trouble that requests meet on their way.
class Weather {
  public:
    enum class Kind {
        Fair,
        Distant,   // responses take up to a second
        Slow,      // responses take up to 3 seconds
        Unsteady,  // at times a request is refused, late or lost, or the connection breaks
        Away,      // no request arrives
        Silent,    // no response arrives in time
        Spoiling   // members of responses are missing, null, huge, negative or renamed
    };

    explicit Weather(Cage& cage) : _cage(cage) { PlanNext(); }
    void Set(Kind kind);
    void Change();  // at random, but neither to Distant nor to Spoiling
    void Step();
    Ledger& GetLedger() { return _ledger; }

  private:
    void PlanNext();
    void PlanMishap();
    void ExcuseErrors();  // while trouble is planned, and for a while afterwards
    NetworkTest::Mishap& WatchByLedger(NetworkTest::Mishap& mishap);

    Cage& _cage;
    Ledger _ledger{_cage};
    std::optional<Wire> _wire;  // for Kind::Unsteady
    Kind _kind = Kind::Fair;
    std::string _planned;  // the trouble of the next request
};

// Corrupts some members of a JSON text, and returns which. Leaves any other text as it is.
std::string Spoil(std::string& json, IRandom& chance);

}  // namespace bingo
