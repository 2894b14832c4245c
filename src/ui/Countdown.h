#pragma once
#include <functional>

#include "app/time/ServiceTime.h"

namespace bingo {

// Counts down to a date, once a second, whether anything of it is in sight or not.
//
//     _countdown.Start(due, [this](TimeSpan left) { LabelTimer->Caption = FormatCountdown(left); },
//                      [this] { ShowReady(); });
class Countdown {
  public:
    Countdown() = default;
    Countdown(const Countdown&) = delete;
    ~Countdown() { Stop(); }

    // In place of the one before. It shows at once, and 0 at last; a date that has passed ends it at once.
    void Start(Date end, std::function<void(TimeSpan left)> show, std::function<void()> onEnd = {});
    void Stop();
    bool IsActive() const { return _isActive; }

  private:
    void Tick(const ServiceTime::OnTimeUpdated&);

    Date _end;
    std::function<void(TimeSpan)> _show;
    std::function<void()> _onEnd;
    bool _isActive = false;
};

}  // namespace bingo
