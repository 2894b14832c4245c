#pragma once
#include "online/records/BnMatch.h"

namespace bingo {

// Returns why no match can be played with this tuning, if there is a reason.
std::optional<std::string> FindMistake(const BnMatchTuningDto& tuning);

}  // namespace bingo
