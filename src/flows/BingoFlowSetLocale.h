#pragma once
#include <string>

#include "foundation/Routine.h"

namespace bingo {

// Switches texts and voices to a language, and remembers it for the next start.
struct BingoFlowSetLocale {
    std::string Locale;  // such as "fr-CA"; if empty, the remembered one, or the device's
    Routine<> Do();

    static void UseBuiltInTexts();  // for messages shown before the texts are downloaded
};

}  // namespace bingo
