#include "collection/CharacterList.h"

#include <fmt/format.h>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/assets/SceneObjectPool.h"
#include "collection/CharacterProgress.h"
#include "player/CollectionItems.h"

namespace bingo {

FIELDS(CharacterSelectItem, Avatar, LabelName, LabelStatus, ImageStatus, Glow, StatusImages, StatusInks,
       NameInks)
FIELDS(CharacterList, Group, ItemsPerPage, AlwaysCountsItems, Pages)

namespace {

std::string GetStatus(const CharacterProgress& character, bool alwaysCountsItems) {
    const BingoLocalization& texts = *BingoService::Localization;
    if (alwaysCountsItems)
        return fmt::format("{} / {} {}", character.OwnedCount, character.Items.size(), texts.Get("Items"));
    if (character.State == CharacterState::Found)
        return fmt::format("{}/{}", character.OwnedCount, character.Items.size());
    return texts.Get(character.State == CharacterState::Lost ? "CharacterStatus_Lost"
                                                             : "CharacterStatus_Rescued");
}

}  // namespace

void CharacterSelectItem::SetCharacter(std::int64_t characterId, bool alwaysCountsItems) {
    const CharacterProgress character = CharacterProgress::Of(characterId);
    CharacterAvatarTools::SetContextInfo(characterId, character.State, *Avatar,
                                         CharacterAvatar::Facing::Left);
    LabelName->Caption = character.Name;
    LabelName->Tint = NameInks.at(int(character.State));
    LabelStatus->Caption = GetStatus(character, alwaysCountsItems);
    LabelStatus->Tint = StatusInks.at(int(character.State));
    ImageStatus->Image = StatusImages.at(int(character.State));
    Glow->SetActive(character.State == CharacterState::Rescued);
}

void CharacterList::Show(std::function<void(std::int64_t)> onSelected) {
    _onSelected = std::move(onSelected);
    if (_items.empty())
        Populate();
    for (const Ref<CharacterSelectItem>& item : _items)
        item->SetCharacter(item->Avatar->ItemDefId, AlwaysCountsItems);
}

void CharacterList::Populate() {
    const CollectionItems& characters = *BingoService::CollectionItems;
    for (const ItemDefDto& character : characters.GetCharacterList()) {
        const bool isActive = characters.HasActivePowerPlay(character.id);
        if (Group != CollectionGroup::All && isActive != (Group == CollectionGroup::Active))
            continue;
        Ref<CharacterSelectItem> item;
        SceneObject& page = Pages->GetOrAddPage(int(_items.size()) / ItemsPerPage).Object();
        if (!BingoService::Pool->TrySafeSetObjectClone(item, "CharacterStatus", page))
            return;
        item->Object().Name = fmt::format("Character{}", character.id);
        item->Avatar->ItemDefId = character.id;
        item->Avatar->SetOnSelected([this, id = character.id] { _onSelected(id); });
        _items.push_back(item);
    }

    // Pages are centred: without gaps that fill up its row, the last page would not begin at the left.
    Grid& last = *Pages->GridPages.back();
    while (Pages->GridPages.size() > 1 && std::ssize(last.Items()) < last.PerLine)
        last.Object().AddChild("Gap");
    Pages->RepositionPageItems(false);
}

void CharacterList::Rewind() {
    Pages->Object().Find<CentreOnChild>()->CentreOn(Pages->GridPages.front()->Object());
}

}  // namespace bingo
