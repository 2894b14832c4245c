#include "online/clients/StaticData.h"

#include <algorithm>
#include <ranges>

#include "online/records/BnCommon.h"
#include "online/records/BnStaticData.h"

namespace bingo {
namespace {

template <class Row, class Key>
const Row* FindLast(const std::vector<Row>& rows, Key Row::* member, const auto& key) {
    const auto found =
        std::find_if(rows.rbegin(), rows.rend(), [&](const Row& row) { return row.*member == key; });
    return found != rows.rend() ? &*found : nullptr;
}

}  // namespace

StaticData::StaticData() : _data(std::make_shared<BnStaticDataDto>()) {}

void StaticData::Update(std::shared_ptr<const BnStaticDataDto> data) {
    _data = std::move(data);
    for (const BnSettingDto& setting : _data->bnSetting)
        if (!setting.name.empty() && !setting.value.empty())
            Settings.Config[setting.name] = setting.value;
}

const List<GiftDefDto>& StaticData::GetGiftDefs() const {
    return _data->giftDefs;
}

// --- Rooms ---

const List<BnRoomDto>& StaticData::GetRooms() const {
    return _data->bnRoom;
}

std::int64_t StaticData::GetRoomIdMax() const {
    std::int64_t max = 0;
    for (const BnRoomDto& room : _data->bnRoom)
        max = std::max(max, room.id);
    return max;
}

const BnRoomDto* StaticData::GetRoomById(std::int64_t id) const {
    return FindLast(_data->bnRoom, &BnRoomDto::id, id);
}

const BnRoomTuningDto* StaticData::GetRoomTuningById(std::int64_t roomId) const {
    return FindLast(_data->bnRoomTuning, &BnRoomTuningDto::roomId, roomId);
}

const BnRoomRequirementDto* StaticData::GetRoomRequirementById(std::int64_t id) const {
    return FindLast(_data->bnRoomRequirement, &BnRoomRequirementDto::id, id);
}

const BnSquarePatternDto* StaticData::GetSquarePatternById(std::int64_t id) const {
    return FindLast(_data->bnSquarePattern, &BnSquarePatternDto::id, id);
}

std::vector<BnRoomCostDto> StaticData::GetRoomCostsByRoomId(std::int64_t roomId) const {
    std::vector<BnRoomCostDto> costs;
    std::ranges::copy_if(_data->bnRoomCost, std::back_inserter(costs),
                         [roomId](const BnRoomCostDto& cost) { return cost.roomId == roomId; });
    return costs;
}

std::int64_t StaticData::GetRoomRewardRoom(std::int64_t itemDefId) const {
    const BnRoomRewardDto* const reward =
        FindLast(_data->bnRoomReward, &BnRoomRewardDto::itemDefId, itemDefId);
    return reward ? reward->roomId : 0;
}

std::optional<std::int64_t> StaticData::TryGetRoomRewardItem(std::int64_t roomId) const {
    return FindReward(roomId, BnItemDefIdOffset::COLLECTION_OFFSET);
}

std::optional<std::int64_t> StaticData::TryGetRoomRewardCharacter(std::int64_t roomId) const {
    return FindReward(roomId, BnItemDefIdOffset::CHARACTER_OFFSET);
}

std::optional<std::int64_t> StaticData::FindReward(std::int64_t roomId, std::int64_t itemDefIdOffset) const {
    constexpr int Kinds = 1000;  // the range of item ids from each offset
    for (const BnRoomRewardDto& reward : std::views::reverse(_data->bnRoomReward))
        if (reward.roomId == roomId && reward.itemDefId >= itemDefIdOffset &&
            reward.itemDefId < itemDefIdOffset + Kinds)
            return reward.itemDefId;
    return std::nullopt;
}

// --- Power plays ---

const BnPowerPlayDto* StaticData::GetPowerPlayById(std::int64_t id) const {
    return FindLast(_data->bnPowerPlay, &BnPowerPlayDto::id, id);
}

const BnPowerPlayDto* StaticData::GetPowerPlayByCharacterId(std::int64_t characterId) const {
    return FindLast(_data->bnPowerPlay, &BnPowerPlayDto::characterId, characterId);
}

// --- Tables of the data bundle ---

void StaticData::UpdateCacheBnSceneObjectPool(const std::vector<BnSceneObjectPoolDto>& rows) {
    _pools.clear();
    for (const BnSceneObjectPoolDto& row : rows) {
        const auto same = std::ranges::find(_pools, row.Key, &BnSceneObjectPoolDto::Key);
        if (same != _pools.end())
            *same = row;
        else
            _pools.push_back(row);
    }
}

const BnStoryDto* StaticData::GetStoryByRoomId(std::int64_t roomId) const {
    return FindLast(_stories, &BnStoryDto::roomId, roomId);
}

const BnAssetConfigDto* StaticData::FindAssetConfig(std::string_view key) const {
    return FindLast(_assetConfig, &BnAssetConfigDto::key, key);
}

std::vector<BnGameplayLayoutDto> StaticData::GetGameplayLayout(int width, int height, int cardCount) const {
    constexpr float Tolerance = 0.01F;
    const auto getAspect = [](int w, int h) { return static_cast<float>(w) / static_cast<float>(h); };

    std::vector<BnGameplayLayoutDto> chosen;
    for (const BnGameplayLayoutDto& row : _layouts) {
        const float aspect = getAspect(row.Width, row.Height);
        if (row.Cards != cardCount || aspect > getAspect(width, height) + Tolerance)
            continue;
        const auto same = std::ranges::find(chosen, row.Path, &BnGameplayLayoutDto::Path);
        if (same == chosen.end())
            chosen.push_back(row);
        else if (aspect > getAspect(same->Width, same->Height))
            *same = row;
    }
    return chosen;
}

}  // namespace bingo
