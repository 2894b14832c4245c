#pragma once
#include "match/BingoCard.h"
#include "match/display/BingoCardDisplay.h"
#include "ui/CharacterAvatar.h"
#include "ui/UIScreen.h"

namespace bingo {

// What a tip shows. Only the members of its kind count.
struct GameplayTipDisplay {
    Text Type;                     // a GameplayTipType
    Text Description;              // the key of its text, or the text itself
    std::int64_t ItemDefId = 0;    // the character that one may unlock, or the item that one may find
    std::int64_t CharacterId = 0;  // whose rescue needs that item
    std::int32_t ItemCount = 0, ItemTotal = 0;  // of all that it needs, the player has so many
    std::int32_t BlockerType = 0;
    std::int64_t BingoCount = 0;  // that the room asks for
    List<std::int32_t> Pattern;   // squares; of a tip on blockers the blocker of each square
    std::string DisplayIcon;      // a sprite
};

// Something to learn while the match is made ready: a text, and a card or picture beside it.
class PopupGameplayTip : public Popup {
  public:
    void ShowTip(const GameplayTipDisplay& tip);

    Ref<Label> LabelTitle, LabelDescription, labelItemsCollected;
    Ref<SceneObject> PanelCard, panelItemDetail;
    Ref<Sprite> Picture;
    Ref<CharacterAvatar> characterAvatar;

  private:
    void ShowCard(const GameplayTipDisplay& tip);

    BingoCard _card;
    Ref<BingoCardDisplay> _cardDisplay;
};

}  // namespace bingo
