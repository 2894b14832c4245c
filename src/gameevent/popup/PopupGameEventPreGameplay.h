#pragma once
#include "map/PopupBeforeMatch.h"

namespace bingo {

class GameEventProgressPanel;

// Shown before the match in the room of an event that is the player's next. It costs nothing.
class PopupGameEventPreGameplay : public PopupBeforeMatch {
  public:
    void Setup(std::int64_t eventId) { _eventId = eventId; }
    void OnCardSelectButton(int cardNumber) override;

    Ref<GameEventProgressPanel> ProgressPanel;

  protected:
    void OnPush() override;

  private:
    std::int64_t _eventId = 0;
};

}  // namespace bingo
