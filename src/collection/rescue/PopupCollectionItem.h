#pragma once
#include "ui/UIScreen.h"

namespace bingo {

class PopupCollectionItem : public Popup {
  public:
    void Init(std::vector<std::int64_t> itemDefIds, int startIndex, std::string subtitle = "");
};

// Opens it on that item, with arrows to the others of its character. For a tap on a tile: an empty one only
// sounds.
void BrowseCollectionItem(std::int64_t itemDefId);

}  // namespace bingo
