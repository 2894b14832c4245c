#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo::CollectionItemTools {

// Shows the icon of a collection item: in colour if the player has any, otherwise as a silhouette with the
// given tint, or that of ServiceArt.
void SetContext(std::int64_t itemDefId, std::int64_t quantity, Sprite& icon,
                std::optional<Colour> silhouetteTint = {});

}  // namespace bingo::CollectionItemTools
