#pragma once
#include "ui/CharacterAvatar.h"
#include "ui/Paging.h"

namespace bingo {

// A character in a list: his portrait, his name and how far his rescue has come. The pool "CharacterStatus".
class CharacterSelectItem : public Component {
  public:
    Ref<CharacterAvatar> Avatar;
    Ref<Label> LabelName, LabelStatus;
    Ref<Sprite> ImageStatus;
    Ref<SceneObject> Glow;  // once he is rescued

    // These three by CharacterState.
    List<std::string> StatusImages;
    List<Colour> StatusInks, NameInks;

    void SetCharacter(std::int64_t characterId, bool alwaysCountsItems);
};

// By their power plays: one that the player sets off is active, all others and none are passive.
ENUM(CollectionGroup, All, Active, Passive)

// Pages with a portrait for each character of a group: Parts/CharacterPages.
class CharacterList : public Component {
  public:
    CollectionGroup Group = CollectionGroup::All;
    std::int32_t ItemsPerPage = 6;
    bool AlwaysCountsItems = false;  // else only while he is found
    Ref<PagedPanel> Pages;

    void Show(std::function<void(std::int64_t characterId)> onSelected);
    void Rewind();  // to its first page

  private:
    void Populate();

    std::vector<Ref<CharacterSelectItem>> _items;
    std::function<void(std::int64_t)> _onSelected;
};

}  // namespace bingo
