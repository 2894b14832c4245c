#pragma once
#include "foundation/Fields.h"

namespace bingo {

ENUM(MatchOutcome, None, Drop, Win, Lose, Draw, Error)

}  // namespace bingo
