#pragma once
#include <map>
#include <span>

#include "online/records/BnStaticRows.h"

namespace bingo {

class PopupGameplayTip;
struct BnEventDto;
struct GameplayTipDisplay;

// When a tip is due, and what it shows: the meta of its row.
struct BnGameplayTipMetaDto {
    Text icon;
    std::int32_t itemDef_id = 0;  // the character that its room gives
    std::int32_t blockerType = 0;
    Text requirementType;
    std::int32_t requirementQuantity = 0;
    List<std::int32_t> daubPattern;
};

// What is known of the room that is about to be played.
struct TipContext {
    std::int64_t RoomIndex = 0;  // its id; 0 in an event
    Text RequirementType;
    std::int64_t RequirementQuantity = 0;
    List<std::int32_t> BlockerPattern;  // the kind of blocker on each square
    List<std::int32_t> BingoPattern;    // squares
};

// Chooses the tip before a match: of all that there is to say about a room, the most particular.
class GameplayTipManager {
  public:
    void Init(const List<BnGameplayTipDto>& gameplayTips);  // a row with a mistake is named and left out

    PopupGameplayTip& ShowRoomTip(std::int64_t roomId) const;
    PopupGameplayTip& ShowGameEventTip(const BnEventDto& bnEvent) const;  // of its current room

    static TipContext GetRoomContext(std::int64_t roomId);  // what is not known stays empty
    GameplayTipDisplay GetTip(const TipContext& context) const;

  private:
    struct GameplayTip {
        BnGameplayTipDto Dto;
        BnGameplayTipMetaDto Meta;  // all empty where it has none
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
                                     const TipContext& context) const;  // for that room

    std::map<std::string, std::vector<GameplayTip>, std::less<>> _typeMappedData;
};

}  // namespace bingo
