#pragma once
#include <map>
#include <span>

#include "online/records/BnStaticRows.h"

namespace bingo {

class PopupGameplayTip;
struct BnEventDto;
struct GameplayTipDisplay;

// The meta of a tip's row: when the tip is due, and what it shows.
struct BnGameplayTipMetaDto {
    Text icon;
    std::int32_t itemDef_id = 0;  // the character that the room gives
    std::int32_t blockerType = 0;
    Text requirementType;
    std::int32_t requirementQuantity = 0;
    List<std::int32_t> daubPattern;
};

// What tips depend on in the room that is about to be played.
struct TipContext {
    std::int64_t RoomIndex = 0;  // the room's id; 0 in an event
    Text RequirementType;
    std::int64_t RequirementQuantity = 0;
    List<std::int32_t> BlockerPattern;  // the kind of blocker on each square
    List<std::int32_t> BingoPattern;    // squares
};

// The tips before matches. Of those that fit the room, the most specific is shown.
class GameplayTipManager {
  public:
    void Init(const List<BnGameplayTipDto>& gameplayTips);  // logs and skips rows with an invalid meta

    PopupGameplayTip& ShowRoomTip(std::int64_t roomId) const;
    PopupGameplayTip& ShowGameEventTip(const BnEventDto& bnEvent) const;  // for the event's current room

    static TipContext GetRoomContext(std::int64_t roomId);  // unknown values stay empty
    GameplayTipDisplay GetTip(const TipContext& context) const;

  private:
    struct GameplayTip {
        BnGameplayTipDto Dto;
        BnGameplayTipMetaDto Meta;  // empty if the row has none
    };
    using MaybeTip = std::optional<GameplayTipDisplay>;

    PopupGameplayTip& Show(const TipContext& context) const;
    MaybeTip TryGetUnlockCharacterTip(const TipContext& context) const;
    MaybeTip TryGetCollectionItemTip(const TipContext& context) const;
    MaybeTip TryGetBlockerTip(const TipContext& context) const;
    MaybeTip TryGetObjectivePatternTip(const TipContext& context) const;
    MaybeTip TryGetObjectiveBingosTip(const TipContext& context) const;
    MaybeTip TryGetRandomGamePlayTip(const TipContext& context) const;
    std::span<const GameplayTip> GetTipsByType(std::string_view type) const;
    const GameplayTip* FindTipByType(std::string_view type,
                                     const TipContext& context) const;  // for this room, or for any room

    std::map<std::string, std::vector<GameplayTip>, std::less<>> _typeMappedData;
};

}  // namespace bingo
