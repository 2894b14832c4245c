#pragma once
#include "foundation/fields/Fields.h"

namespace bingo {

ENUM(MatchOutcome, None, Drop, Win, Lose, Draw, Error)

}  // namespace bingo
