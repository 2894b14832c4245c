#include "app/assets/ProgressProviders.h"

#include <cmath>

#include "app/CallHelper.h"

namespace bingo {

double CallStatusProgressProvider::Progress() {
    double sum = 0;
    for (const auto& call : CallStatusList)
        sum += call->IsDone ? 1 : call->ProgressDownload;  // a failed one is done as well
    return CallStatusList.empty() ? 0 : sum / static_cast<double>(CallStatusList.size());
}

double SmoothedProgressProvider::Progress() {
    const double gap = _provider.Progress() - _shown;
    _shown += gap * (gap < 0 ? StrengthNegative : StrengthPositive);
    return _shown;
}

double LaggingProgressProvider::Progress() {
    return std::pow(_provider.Progress(), Strength);
}

}  // namespace bingo
