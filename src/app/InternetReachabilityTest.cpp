#include "app/InternetReachabilityTest.h"

#include "app/BingoService.h"
#include "app/settings/ServiceConfig.h"

namespace bingo {
namespace {

std::string GetServerAddress() {
    const std::string url = BingoService::Config->Query("client.ServerUrl", "");
    return url.empty() ? InternetReachabilityTest::DefaultIp : url;
}

}  // namespace

FIELDS(InternetReachabilityTest)

void InternetReachabilityTest::Test(SceneObject& object, ResultHandler onResult,
                                    const std::string& ipAddress) {
    auto& test = object.AddChild("InternetReachabilityTest").Add<InternetReachabilityTest>();
    test._onResult = std::move(onResult);
    test._ipAddress = ipAddress.empty() ? GetServerAddress() : ipAddress;
    test.Start();
}

void InternetReachabilityTest::Start() {
    _secondsLeft = InitTimeout;
    _ping.emplace(_ipAddress);
}

void InternetReachabilityTest::OnEnabled() {
    ListenTo(Object().Owner().OnPaused, {this, &InternetReachabilityTest::Pause});
}

// Starts again after a pause: a sleeping device loses its connection.
void InternetReachabilityTest::Pause(const bool& isPaused) {
    if (isPaused)
        _ping.reset();
    else
        Start();
}

void InternetReachabilityTest::OnFrame() {
    if (!_ping)
        return;
    const Clock& time = Object().Owner().Time;
    _secondsLeft -= time.FrameSeconds;
    // If the game runs faster than real time, IsDone waits, or every response would come too late.
    const bool isDone = _ping->IsDone(time.IsRealTime() ? 0 : time.FrameSeconds);
    if (!isDone && _secondsLeft >= 0)
        return;

    const bool isReachable = isDone && _ping->Milliseconds() >= 0;
    _ping.reset();
    Object().Destroy();
    _onResult(isReachable);
}

}  // namespace bingo
