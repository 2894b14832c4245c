#pragma once
#include <string>

#include "foundation/Routine.h"

namespace bingo {

// Speaks the player's language from now on, or another one that he chose: in texts and voices, and at the
// next start.
struct BingoFlowSetLocale {
    std::string Locale;  // such as "fr-CA"; empty: that of the last time
    Routine<> Do();

    static void UseBuiltInTexts();  // for what he must be told before any table can be fetched
};

}  // namespace bingo
