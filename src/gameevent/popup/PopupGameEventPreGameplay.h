#pragma once
#include "gameevent/ServiceGameEvent.h"
#include "map/PopupBeforeMatch.h"

namespace bingo {

class GameEventProgressPanel;

// Shown before the match in the room of an event that is the player's next. It costs nothing.
class PopupGameEventPreGameplay : public PopupBeforeMatch {
  public:
    void Setup(std::int64_t eventId);  // throws for an event that the service doesn't know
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
