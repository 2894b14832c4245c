#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo::CollectionItemTools {

// Makes the sprite the icon of a collection item: in its colours when the player has some, else a silhouette,
// for which the art service has a tint unless one is given.
void SetContext(std::int64_t itemDefId, std::int64_t quantity, Sprite& icon,
                std::optional<Colour> silhouetteTint = {});

}  // namespace bingo::CollectionItemTools
