#pragma once
#include <vector>

#include "platform/scene/Scene.h"
#include "platform/system/Web.h"

namespace bingo {

// Shortens the start of a game that runs in real time. Each of its stages takes a few steps, and at thirty a
// second the player would wait for the clock, not for the work. So while he sees nothing but the splash,
// routines get steps in between. They get none while a call is on the wire: its patience is counted in steps.
class Hurry : public IWebClient {
  public:
    explicit Hurry(WebClient& web) : _web(web) {}

    std::shared_ptr<const WebResponse> Send(WebRequest request) override;
    static bool IsStarting();
    void BeforeFrame(Scene& scene);  // in place of the client's Poll

  private:
    bool IsCalling();

    WebClient& _web;
    std::vector<std::weak_ptr<const WebResponse>> _calls;
};

}  // namespace bingo
