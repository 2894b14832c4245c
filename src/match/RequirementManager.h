#pragma once
#include <string_view>
#include <vector>

#include "foundation/fields/Values.h"
#include "online/records/BnCommon.h"

namespace bingo {

// Sums of quantities by requirement: the progress of the daily challenge.
class RequirementManager {
  public:
    bool IsEnabled = false;  // if false, nothing is added

    void Reset() { _quantities.clear(); }
    void AddQuantity(const std::string& name, std::int64_t quantity) {
        if (IsEnabled)
            _quantities[name] += quantity;
    }
    std::int64_t GetQuantity(std::string_view name) const {
        const std::int64_t* const quantity = _quantities.Find(name);
        return quantity ? *quantity : 0;
    }
    std::vector<std::string> GetRequirementKeys() const {
        std::vector<std::string> names;
        for (const auto& [name, quantity] : _quantities)
            names.push_back(name);
        return names;
    }

    // Compares by a BnRequirementCondition; LessThan includes equality. Other conditions are never met.
    static bool HasQuantity(std::string_view condition, std::int64_t required, std::int64_t checked) {
        return condition == BnRequirementCondition::LessThan ? checked <= required
               : condition == BnRequirementCondition::EqualTo
                   ? checked == required
                   : condition == BnRequirementCondition::MoreOrEqual && checked >= required;
    }

  private:
    XDictionary<std::string, std::int64_t> _quantities;
};

}  // namespace bingo
