#pragma once
#include "match/BingoCard.h"
#include "match/display/BingoCardDisplay.h"
#include "ui/CharacterAvatar.h"
#include "ui/UIScreen.h"

namespace bingo {

// What a tip shows. Each type uses only some of the members.
struct GameplayTipDisplay {
    Text Type;                                  // a GameplayTipType
    Text Description;                           // text key; for ObjectiveBingos, the text itself
    std::int64_t ItemDefId = 0;                 // the character to unlock, or the item to find
    std::int64_t CharacterId = 0;               // whose rescue needs the item
    std::int32_t ItemCount = 0, ItemTotal = 0;  // items for this rescue: collected, and in total
    std::int32_t BlockerType = 0;
    std::int64_t BingoCount = 0;  // required by the room
    List<std::int32_t> Pattern;   // squares; for a Blocker tip, the kind of blocker on each square
    std::string DisplayIcon;      // a sprite
};

// A tip shown while the match is being prepared: a text, with a card or a picture.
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
