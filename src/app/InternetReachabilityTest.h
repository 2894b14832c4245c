#pragma once
#include "platform/scene/Scene.h"
#include "platform/system/Sockets.h"

namespace bingo {

// A test of whether a host or URL can be reached, by default the game's server:
//
//     InternetReachabilityTest::Test(Object(), [this](bool isReachable) { … });
//
// The handler is called once, within three seconds, unless the object is hidden or destroyed first. A pause
// of the game restarts the test.
class InternetReachabilityTest : public Component {
  public:
    static constexpr auto DefaultIp = "127.0.0.1";  // if no server is configured
    static constexpr double InitTimeout = 3;        // in seconds

    using ResultHandler = std::function<void(bool isReachable)>;
    static void Test(SceneObject& object, ResultHandler onResult, const std::string& ipAddress = {});

    void OnEnabled() override;
    void OnFrame() override;

  private:
    void Start();
    void Pause(const bool& isPaused);

    ResultHandler _onResult;
    std::string _ipAddress;
    std::optional<Ping> _ping;
    double _secondsLeft = 0;
};

}  // namespace bingo
