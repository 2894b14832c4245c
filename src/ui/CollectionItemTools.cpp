#include "ui/CollectionItemTools.h"

#include "app/BingoService.h"
#include "app/scene/ServiceArt.h"

namespace bingo {

void CollectionItemTools::SetContext(std::int64_t itemDefId, std::int64_t quantity, Sprite& icon,
                                     std::optional<Colour> silhouetteTint) {
    const ServiceArt& art = *BingoService::Art;
    const bool isOwned = quantity > 0;
    icon.Image = art.GetSpriteNameByItemDefId(itemDefId);
    icon.Shade = isOwned ? art.ShaderColour : art.ShaderSilhouette;
    icon.Tint =
        isOwned ? art.ColourCollectionIconSome : silhouetteTint.value_or(art.ColourCollectionIconNone);
}

}  // namespace bingo
