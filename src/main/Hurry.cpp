#include "main/Hurry.h"

#include "app/BingoService.h"
#include "social/PopupSplash.h"
#include "ui/ScreenManager.h"

namespace bingo {

bool IsStarting() {
    const auto& splash = BingoService::SplashScreen;
    return !splash || (splash->Object().IsActive() && !splash->ButtonLoginGuest->IsActive() &&
                       BingoService::Screen->ScreenCount() == 0);
}

void HurryStart(Scene& scene, const std::function<bool(double)>& waitForCalls) {
    constexpr int MaxSteps = 16;
    constexpr double MaxSeconds = 0.015;  // so that the splash goes on moving
    const double end = scene.Time.RealTime() + MaxSeconds;
    for (int steps = 0; steps < MaxSteps && IsStarting() && !scene.HasQuit(); ++steps) {
        const double left = end - scene.Time.RealTime();
        if (left <= 0 || !waitForCalls(left))
            return;
        scene.Routines.Step();
    }
}

}  // namespace bingo
