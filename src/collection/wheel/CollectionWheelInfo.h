#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// Stands beside the wheel, in both of its windows: the character, and the things that he misses.
class CollectionWheelInfo : public Component {
  public:
    Event<std::int64_t> Selected;  // a tap on the character, once the player has the collection

    void Init(std::int64_t characterItemDefId);
    void ShowCharacter(std::int64_t characterItemDefId);  // leaves the items as they are
    void UpdateItemCount(std::int64_t itemDefId);         // one more of it has been won
};

}  // namespace bingo
