#pragma once
#include "main/Trial.h"
#include "platform/scene/Scene.h"
#include "platform/sdk/Sdks.h"
#include "platform/sound/Speaker.h"
#include "platform/system/Desktop.h"
#include "platform/system/Device.h"
#include "platform/system/Web.h"

namespace bingo {

class IConfigProvider;
class SoundPlayer;

// What the game is played on.
struct Surroundings {
    const bingo::Device& Device;
    Clock& Time;
    Canvas& Screen;
    IWebClient& Web;
    bingo::Desktop& Desktop;
    ISpeaker* Speaker = nullptr;                // none: it is silent
    const IConfigProvider* Settings = nullptr;  // over all but the Config.csv of the data folder
    bingo::Sdks Sdks = {};
};

// The game, as it runs in a window, in a test and without anyone who watches. As long as it lives,
// BingoService has all services.
class BingoApplicationStandard {
  public:
    explicit BingoApplicationStandard(const Surroundings& surroundings);
    ~BingoApplicationStandard();

    void Main(const Trial& trial = {});  // begins the start-up flow
    Scene& Stage();
    SoundPlayer& Sounds();

  private:
    struct Services;
    std::unique_ptr<Services> _services;
};

}  // namespace bingo
