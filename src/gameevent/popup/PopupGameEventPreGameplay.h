#pragma once
#include "gameevent/ServiceGameEvent.h"
#include "map/PopupBeforeMatch.h"

namespace bingo {

class GameEventProgressPanel;

// The popup before the player's next match in an event. The match costs nothing.
class PopupGameEventPreGameplay : public PopupBeforeMatch {
  public:
    void Setup(std::int64_t eventId);  // throws if the service doesn't know the event
    void OnCardSelectButton(int cardNumber) override;

    Ref<GameEventProgressPanel> ProgressPanel;

  protected:
    void OnPush() override;

  private:
    GameEventPtr _event;
};

namespace BingoPopup {
void ShowEventPreGameplay(std::int64_t eventId);  // unless it is shown already
}

}  // namespace bingo
