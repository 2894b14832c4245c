#pragma once
#include "ui/CharacterAvatar.h"
#include "ui/Paging.h"

namespace bingo {

// A character in a list: portrait, name and progress of the rescue. Cloned from the pool "CharacterStatus".
class CharacterSelectItem : public Component {
  public:
    Ref<CharacterAvatar> Avatar;
    Ref<Label> LabelName, LabelStatus;
    Ref<Sprite> ImageStatus;
    Ref<SceneObject> Glow;  // shown once rescued

    // Indexed by CharacterState.
    List<std::string> StatusImages;
    List<Colour> StatusInks, NameInks;

    void SetCharacter(std::int64_t characterId, bool alwaysCountsItems);
};

// Characters by power play: Active if the player triggers it, Passive if it works by itself or is absent.
ENUM(CollectionGroup, All, Active, Passive)

// Pages with a portrait for each character of a group: Parts/CharacterPages.
class CharacterList : public Component {
  public:
    CollectionGroup Group = CollectionGroup::All;
    std::int32_t ItemsPerPage = 6;
    bool AlwaysCountsItems = false;  // if false, only for characters in state Found
    Ref<PagedPanel> Pages;

    void Show(std::function<void(std::int64_t characterId)> onSelected);
    void Rewind();  // scrolls to the first page

  private:
    void Populate();

    std::vector<Ref<CharacterSelectItem>> _items;
    std::function<void(std::int64_t)> _onSelected;
};

}  // namespace bingo
