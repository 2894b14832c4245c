#pragma once
#include "tools/monkey/Ledger.h"
#include "tools/monkey/Wire.h"

namespace bingo {

// What befalls the requests on their way.
class Weather {
  public:
    enum class Kind {
        Fair,
        Slow,      // each answer takes up to some seconds
        Unsteady,  // now and then it refuses, is late, loses a request or an answer, or the line breaks
        Away,      // nothing gets there
        Silent,    // nothing comes back
        Spoiling   // answers have members that are missing, null, huge, negative or of unknown names
    };

    explicit Weather(Cage& cage) : _cage(cage) { PlanNext(); }
    void Set(Kind kind);
    void Change();  // to any but the last
    void Step();
    Ledger& Books() { return _ledger; }

  private:
    void PlanNext();
    void PlanMishap();
    NetworkTest::Mishap& Book(NetworkTest::Mishap& mishap);

    Cage& _cage;
    Ledger _ledger{_cage};
    std::optional<Wire> _wire;  // in unsteady weather
    Kind _kind = Kind::Fair;
    std::string _planned;  // for the next request
};

// Changes a member or two of a JSON text, and tells which. Any other text stays as it is.
std::string Spoil(std::string& json, IRandom& chance);

}  // namespace bingo
