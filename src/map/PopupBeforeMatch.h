#pragma once
#include "collection/CharacterTeamPanels.h"
#include "map/ResultPanels.h"
#include "platform/widgets/Layout.h"
#include "ui/UIScreen.h"

namespace bingo {

class CardSelectButton;

// What comes before a match, of the story or of an event: what the room asks for, the team, and the choice of
// how many cards to play.
class PopupBeforeMatch : public Popup {
  public:
    virtual void OnCardSelectButton(int cardNumber) = 0;
};

}  // namespace bingo
