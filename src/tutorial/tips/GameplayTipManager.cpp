#include "tutorial/tips/GameplayTipManager.h"

#include <fmt/format.h>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "match/display/BingoObjectiveTools.h"
#include "online/clients/StaticData.h"
#include "online/records/BnEvent.h"
#include "player/BingoInventory.h"
#include "player/CollectionItems.h"
#include "tutorial/tips/PopupGameplayTip.h"
#include "ui/BingoPopup.h"

namespace bingo {

FIELDS(BnGameplayTipMetaDto, icon, itemDef_id, blockerType, requirementType, requirementQuantity, daubPattern)

namespace {

// A diagonal; its centre is free.
List<std::int32_t> CardLayoutDefault() {
    return {4, 8, 16, 20};
}

GameplayTipDisplay GetFallbackTip() {
    return {.Type = GameplayTipType::ObjectiveBingos,
            .Description = BingoService::Localization->Get("Tip_ObjectiveBingos_Description"),
            .BingoCount = 1,
            .Pattern = CardLayoutDefault()};
}

BnGameplayTipMetaDto ReadMeta(const std::string& text) {
    if (text.empty())
        return {};
    auto meta = FromJson<BnGameplayTipMetaDto>(text);
    for (const std::int32_t square : meta.daubPattern)
        if (square < 0 || square >= BingoCard::NumberSquares)
            throw std::runtime_error(
                fmt::format("daubPattern names the square {}, which no card has", square));
    return meta;
}

List<std::int32_t> GetPattern(std::optional<std::int64_t> id) {
    const BnSquarePatternDto* const pattern = id ? BingoService::Data->GetSquarePatternById(*id) : nullptr;
    return pattern ? pattern->ids : List<std::int32_t>();
}

}  // namespace

void GameplayTipManager::Init(const List<BnGameplayTipDto>& gameplayTips) {
    _typeMappedData.clear();
    for (const BnGameplayTipDto& row : gameplayTips)
        try {
            GameplayTip tip{row, ReadMeta(row.meta)};
            _typeMappedData[row.tipType].push_back(std::move(tip));
        } catch (const std::exception& error) {
            LogWarning(fmt::format("bnGameplayTip {}: meta is {}: {}; the tip is left out", row.id,
                                   std::string(row.meta), error.what()));
        }
}

PopupGameplayTip& GameplayTipManager::ShowRoomTip(std::int64_t roomId) const {
    return Show(GetRoomContext(roomId));
}

PopupGameplayTip& GameplayTipManager::ShowGameEventTip(const BnEventDto& bnEvent) const {
    const std::size_t index = bnEvent.EventInstance ? bnEvent.EventInstance->CurrentRoom : 0;
    if (!bnEvent.EventProperties || index >= bnEvent.EventProperties->RoomsInfo.size())
        return Show({});
    const BnEventRoomDto& room = bnEvent.EventProperties->RoomsInfo[index];
    return Show({.RequirementType = room.RequirementType,
                 .RequirementQuantity = room.RequirementQuantity,
                 .BlockerPattern = room.BlockerPattern,
                 .BingoPattern = room.BingoPattern});
}

PopupGameplayTip& GameplayTipManager::Show(const TipContext& context) const {
    const GameplayTipDisplay tip = GetTip(context);
    return BingoPopup::Show<PopupGameplayTip>([&tip](PopupGameplayTip& popup) { popup.ShowTip(tip); });
}

TipContext GameplayTipManager::GetRoomContext(std::int64_t roomId) {
    const BnRoomDto* const room = BingoService::Data->GetRoomById(roomId);
    if (!room)
        return {};
    TipContext context{.RoomIndex = room->id,
                       .BlockerPattern = GetPattern(room->blockerPatternId),
                       .BingoPattern = GetPattern(room->bingoPatternId)};
    if (const auto* const requirement = BingoService::Data->GetRoomRequirementById(room->requirementId)) {
        context.RequirementType = requirement->requirement;
        context.RequirementQuantity = requirement->quantity;
    }
    return context;
}

GameplayTipDisplay GameplayTipManager::GetTip(const TipContext& context) const {
    static constexpr std::array Kinds{
        &GameplayTipManager::TryGetUnlockCharacterTip, &GameplayTipManager::TryGetCollectionItemTip,
        &GameplayTipManager::TryGetBlockerTip,         &GameplayTipManager::TryGetObjectivePatternTip,
        &GameplayTipManager::TryGetObjectiveBingosTip, &GameplayTipManager::TryGetRandomGamePlayTip};
    for (const auto tryGet : Kinds)
        if (MaybeTip tip = (this->*tryGet)(context))
            return std::move(*tip);
    return GetFallbackTip();
}

GameplayTipManager::MaybeTip GameplayTipManager::TryGetUnlockCharacterTip(const TipContext& context) const {
    const GameplayTip* const tip = FindTipByType(GameplayTipType::UnlockCharacter, context);
    if (!tip || tip->Meta.itemDef_id == 0 ||
        BingoService::CollectionItems->GetCharacterState(tip->Meta.itemDef_id) != CharacterState::Lost)
        return {};
    return GameplayTipDisplay{
        .Type = tip->Dto.tipType, .Description = tip->Dto.descriptionKey, .ItemDefId = tip->Meta.itemDef_id};
}

GameplayTipManager::MaybeTip GameplayTipManager::TryGetCollectionItemTip(const TipContext& context) const {
    if (context.RoomIndex == 1 || context.RoomIndex == 2)
        return {};  // the collection isn't introduced yet
    const GameplayTip* const tip = FindTipByType(GameplayTipType::CollectionItem, context);
    const std::optional<std::int64_t> item = BingoService::Data->TryGetRoomRewardItem(context.RoomIndex);
    if (!tip || !item || BingoService::Inventory->GetQuantity(*item) > 0)
        return {};

    const CollectionItems& collection = *BingoService::CollectionItems;
    const CollectionItems::Ids* const set = collection.GetMatchingCollectionItems(*item);
    if (!set)
        return {};  // no character needs it
    return GameplayTipDisplay{.Type = tip->Dto.tipType,
                              .Description = tip->Dto.descriptionKey,
                              .ItemDefId = *item,
                              .CharacterId = collection.GetCharacterIdForCollectionItem(*item),
                              .ItemCount = collection.GetCollectedCount(*set),
                              .ItemTotal = std::int32_t(set->size())};
}

GameplayTipManager::MaybeTip GameplayTipManager::TryGetBlockerTip(const TipContext& context) const {
    const std::int32_t kind = context.BlockerPattern.empty() ? 0 : std::ranges::max(context.BlockerPattern);
    for (const GameplayTip& tip : GetTipsByType(GameplayTipType::Blocker))
        if (kind > 0 && tip.Meta.blockerType == kind)
            return GameplayTipDisplay{.Type = tip.Dto.tipType,
                                      .Description = tip.Dto.descriptionKey,
                                      .BlockerType = kind,
                                      .Pattern = context.BlockerPattern};
    return {};
}

GameplayTipManager::MaybeTip GameplayTipManager::TryGetObjectivePatternTip(const TipContext& context) const {
    const GameplayTip* const tip = FindTipByType(GameplayTipType::ObjectivePattern, context);
    if (!tip || context.BingoPattern.empty())
        return {};
    return GameplayTipDisplay{
        .Type = tip->Dto.tipType, .Description = tip->Dto.descriptionKey, .Pattern = context.BingoPattern};
}

GameplayTipManager::MaybeTip GameplayTipManager::TryGetObjectiveBingosTip(const TipContext& context) const {
    const std::span<const GameplayTip> tips = GetTipsByType(GameplayTipType::ObjectiveBingos);
    if (tips.empty())
        return {};
    GameplayTipDisplay display = GetFallbackTip();
    display.BingoCount = context.RequirementQuantity;
    if (context.RequirementQuantity <= 0)
        return display;

    display.Description = BingoObjectiveTools::GetPluralizedRequirementKey(context.RequirementType,
                                                                           context.RequirementQuantity);
    const auto tip = std::ranges::find_if(tips, [&](const GameplayTip& tip) {
        return !tip.Meta.requirementType.empty() && tip.Meta.requirementType == context.RequirementType &&
               tip.Meta.requirementQuantity == context.RequirementQuantity;
    });
    if (tip != tips.end() && !tip->Meta.daubPattern.empty())
        display.Pattern = tip->Meta.daubPattern;
    return display;
}

GameplayTipManager::MaybeTip GameplayTipManager::TryGetRandomGamePlayTip(const TipContext&) const {
    const std::span<const GameplayTip> tips = GetTipsByType(GameplayTipType::GamePlayRandom);
    if (tips.empty())
        return {};
    const GameplayTip& tip = tips[GeneralRandom->Range(0, int(tips.size()))];
    return GameplayTipDisplay{
        .Type = tip.Dto.tipType,
        .Description = tip.Dto.descriptionKey,
        // Any daubPattern shows the default one.
        .Pattern = tip.Meta.daubPattern.empty() ? List<std::int32_t>() : CardLayoutDefault(),
        .DisplayIcon = tip.Meta.icon};
}

std::span<const GameplayTipManager::GameplayTip> GameplayTipManager::GetTipsByType(
    std::string_view type) const {
    const auto found = _typeMappedData.find(type);
    return found != _typeMappedData.end() ? found->second : std::span<const GameplayTip>();
}

const GameplayTipManager::GameplayTip* GameplayTipManager::FindTipByType(std::string_view type,
                                                                         const TipContext& context) const {
    for (const GameplayTip& tip : GetTipsByType(type))
        if (const std::int64_t roomId = tip.Dto.roomId.value_or(0);
            roomId == 0 || roomId == context.RoomIndex)
            return &tip;
    return nullptr;
}

}  // namespace bingo
