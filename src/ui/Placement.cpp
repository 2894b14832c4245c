#include "ui/Placement.h"

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "foundation/text/StringFormatter.h"

namespace bingo {

// French has a special word for the first, but not for the 21st.
std::string FormatPlacement(int placement) {
    const std::string key = placement == 1 ? "First" : std::string(FormatPlacementSuffix(placement));
    return BingoService::Localization->Get("Placement_" + key, {{"[number]", placement}});
}

}  // namespace bingo
