#include "ui/EverySecond.h"

#include "app/BingoService.h"

namespace bingo {

FIELDS(EverySecond)

void EverySecond::Call(SceneObject& object, std::function<void()> callback) {
    EverySecond& ticker = object.FindOrAdd<EverySecond>();
    ticker._callback = std::move(callback);
    ticker.Tick();
}

void EverySecond::OnEnabled() {
    ListenTo(BingoService::EventBus->Of<ServiceTime::OnTimeUpdated>(), {this, &EverySecond::Tick});
    Tick();
}

void EverySecond::Tick(const ServiceTime::OnTimeUpdated&) {
    if (_callback)
        Guard(_callback);  // a failure mustn't stop the other countdowns
}

}  // namespace bingo
