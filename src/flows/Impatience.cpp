#include "flows/Impatience.h"

#include "app/BingoService.h"
#include "app/CallHelper.h"
#include "app/EventBus.h"

namespace bingo {

Impatience::Impatience() {
    BingoService::EventBus->AddListener<OnCallTimedOut>({this, &Impatience::OnTimeOut});
}

Impatience::~Impatience() {
    BingoService::EventBus->RemoveListener<OnCallTimedOut>({this, &Impatience::OnTimeOut});
}

void Impatience::OnTimeOut(const OnCallTimedOut&) {
    if (!std::exchange(_isHurrying, true))
        BingoService::Async->Enqueue([this] { return Hurry(); });
}

Routine<> Impatience::Hurry() {
    double& timeoutSeconds = BingoService::CallHelper->TimeoutSeconds;
    const double usual = std::exchange(timeoutSeconds, timeoutSeconds / 4);
    for (int steps = 0; steps < 2 * usual * Clock::StepsPerSecond; ++steps)
        co_await NextStep();
    timeoutSeconds = usual;
    _isHurrying = false;
}

}  // namespace bingo
