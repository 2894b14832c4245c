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

// The platform that the game runs on.
struct Surroundings {
    const bingo::Device& Device;
    Clock& Time;
    Canvas& Screen;
    IWebClient& Web;
    bingo::Desktop& Desktop;
    ISpeaker* Speaker = nullptr;                // optional: without it the game is silent
    const IConfigProvider* Settings = nullptr;  // override the built-in ones; Config.csv overrides both
    bingo::Sdks Sdks = {};
};

// The game, whether it runs in a window, in a test or headless. While it exists, BingoService has the
// long-lived services. Those that are scene objects, such as Popup and Art, follow during the start.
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
