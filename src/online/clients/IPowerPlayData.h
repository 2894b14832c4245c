#pragma once
#include "online/records/BnStaticRows.h"

namespace bingo {

// The power plays in the static data. Both return null if there is none.
class IPowerPlayData {
  public:
    virtual ~IPowerPlayData() = default;
    virtual const BnPowerPlayDto* GetPowerPlayById(std::int64_t id) const = 0;
    virtual const BnPowerPlayDto* GetPowerPlayByCharacterId(std::int64_t characterId) const = 0;
};

}  // namespace bingo
