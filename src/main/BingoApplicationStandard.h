#pragma once
#include "platform/scene/Scene.h"
#include "platform/sound/Speaker.h"
#include "platform/system/Desktop.h"
#include "platform/system/Device.h"
#include "platform/system/Web.h"

namespace bingo {

// What the game is played on.
struct Surroundings {
    const bingo::Device& Device;
    Clock& Time;
    Canvas& Screen;
    IWebClient& Web;
    bingo::Desktop& Desktop;
    ISpeaker* Speaker = nullptr;  // none: it is silent
};

// The game, as it runs in a window, in a test and without anyone who watches. As long as it lives,
// BingoService has all services.
class BingoApplicationStandard {
  public:
    explicit BingoApplicationStandard(const Surroundings& surroundings);
    ~BingoApplicationStandard();

    void Main();  // begins the start-up flow
    Scene& Stage();

  private:
    struct Services;
    std::unique_ptr<Services> _services;
};

}  // namespace bingo
