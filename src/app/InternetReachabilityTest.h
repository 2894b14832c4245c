#pragma once
#include "platform/scene/Scene.h"
#include "platform/system/Sockets.h"

namespace bingo {

// Tries whether an address answers, which may be a host or a URL. Without one it is that of the server:
//
//     InternetReachabilityTest::Test(Object(), [this](bool isReachable) { … });
//
// The answer comes once, after three seconds at the latest, unless the object is destroyed before.
class InternetReachabilityTest : public Component {
  public:
    static constexpr auto DefaultIp = "127.0.0.1";  // when the configuration names no server
    static constexpr double InitTimeout = 3;        // in seconds

    using AnswerHandler = std::function<void(bool isReachable)>;
    static void Test(SceneObject& object, AnswerHandler onAnswer, const std::string& ipAddress = {});

    void OnEnabled() override;
    void OnFrame() override;

  private:
    void Start();
    void Pause(const bool& isPaused);

    AnswerHandler _onAnswer;
    std::string _ipAddress;
    std::optional<Ping> _ping;
    double _secondsLeft = 0;
};

}  // namespace bingo
