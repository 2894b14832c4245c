#include "main/Hurry.h"

#include <thread>

#include "app/BingoService.h"
#include "social/PopupSplash.h"
#include "ui/ScreenManager.h"

namespace bingo {
namespace {

constexpr int MostSteps = 16;          // before a frame
constexpr double MostSeconds = 0.015;  // so that the splash goes on moving

}  // namespace

bool Hurry::IsStarting() {
    const auto& splash = BingoService::SplashScreen;
    return !splash || (splash->Object().IsActive() && !splash->ButtonLoginGuest->IsActive() &&
                       BingoService::Screen->ScreenCount() == 0);
}

std::shared_ptr<const WebResponse> Hurry::Send(WebRequest request) {
    std::erase_if(_calls, [](const auto& call) { return call.expired(); });
    const std::shared_ptr<const WebResponse> response = _web.Send(std::move(request));
    _calls.push_back(response);
    return response;
}

bool Hurry::IsCalling() {
    return std::ranges::any_of(_calls,
                               [](const auto& call) { return !call.expired() && !call.lock()->IsDone; });
}

void Hurry::BeforeFrame(Scene& scene) {
    _web.Poll();
    const double end = scene.Time.RealTime() + MostSeconds;
    for (int steps = 0; steps < MostSteps && IsStarting() && !scene.HasQuit() && scene.Time.RealTime() < end;
         _web.Poll()) {
        if (IsCalling()) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        } else {
            scene.Routines.Step();
            ++steps;
        }
    }
}

}  // namespace bingo
