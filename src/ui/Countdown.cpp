#include "ui/Countdown.h"

#include "app/BingoService.h"
#include "platform/scene/Scene.h"

namespace bingo {

void Countdown::Start(Date end, std::function<void(TimeSpan)> show, std::function<void()> onEnd) {
    _end = end;
    _show = std::move(show);
    _onEnd = std::move(onEnd);
    if (!std::exchange(_isActive, true))
        BingoService::EventBus->AddListener<ServiceTime::OnTimeUpdated>({this, &Countdown::Tick});
    Tick({});
}

void Countdown::Stop() {
    if (std::exchange(_isActive, false))
        BingoService::EventBus->RemoveListener<ServiceTime::OnTimeUpdated>({this, &Countdown::Tick});
}

void Countdown::Tick(const ServiceTime::OnTimeUpdated&) {
    const TimeSpan left = std::max(_end - BingoService::Application->Time.UtcNow(), TimeSpan());
    Guard([&] { _show(left); });  // the others count on
    if (left > TimeSpan())
        return;
    Stop();
    if (const std::function<void()> onEnd = std::exchange(_onEnd, {}))  // which may start it again
        Guard(onEnd);
}

}  // namespace bingo
