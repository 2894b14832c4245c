#pragma once
#include "app/assets/SceneObjectPool.h"
#include "app/settings/IConfigProvider.h"
#include "online/clients/IPowerPlayData.h"

namespace bingo {

struct BnStaticDataDto;
struct GiftDefDto;

// The tables that define the game. Most come with the start response, the others from the data bundle. If
// rows share a key, the last one counts. Queries return null, empty or 0 if nothing matches. Pointers are
// valid until their table is replaced.
class StaticData : public IPowerPlayData {
  public:
    StaticData();

    // From the start response
    void Update(std::shared_ptr<const BnStaticDataDto> data);
    ManualConfigProvider Settings;  // a layer of the configuration; settings missing from an update stay

    const List<BnRoomDto>& GetRooms() const;
    std::int64_t GetRoomIdMax() const;
    const BnRoomDto* GetRoomById(std::int64_t id) const;
    const BnRoomTuningDto* GetRoomTuningById(std::int64_t roomId) const;
    const BnRoomRequirementDto* GetRoomRequirementById(std::int64_t id) const;
    const BnSquarePatternDto* GetSquarePatternById(std::int64_t id) const;
    std::vector<BnRoomCostDto> GetRoomCostsByRoomId(std::int64_t roomId) const;

    std::int64_t GetRoomRewardRoom(std::int64_t itemDefId) const;                      // where to win an item
    std::optional<std::int64_t> TryGetRoomRewardItem(std::int64_t roomId) const;       // a collection item
    std::optional<std::int64_t> TryGetRoomRewardCharacter(std::int64_t roomId) const;  // a character

    const BnPowerPlayDto* GetPowerPlayById(std::int64_t id) const override;
    const BnPowerPlayDto* GetPowerPlayByCharacterId(std::int64_t characterId) const override;

    const List<GiftDefDto>& GetGiftDefs() const;

    // From the data bundle: data.UpdateCacheBnStory(FromTable<BnStoryDto>(text, path))
    void UpdateCacheBnStory(std::vector<BnStoryDto> rows) { _stories = std::move(rows); }
    void UpdateCacheBnAssetConfig(std::vector<BnAssetConfigDto> rows) { _assetConfig = std::move(rows); }
    void UpdateCacheBnGameplayLayout(std::vector<BnGameplayLayoutDto> rows) { _layouts = std::move(rows); }
    void UpdateCacheBnSceneObjectPool(const std::vector<BnSceneObjectPoolDto>& rows);

    const BnStoryDto* GetStoryByRoomId(std::int64_t roomId) const;
    const std::vector<BnSceneObjectPoolDto>& GetSceneObjectPools() const { return _pools; }

    // Returns where the objects of a match are placed on a screen of the given size. Each object has the row
    // for the widest shape that fits the screen; if several rows have this shape, the first.
    std::vector<BnGameplayLayoutDto> GetGameplayLayout(int width, int height, int cardCount) const;

    // Settings that belong to the assets: data.GetAssetConfig<std::int64_t>("data.room.max", 1000)
    template <class T>
    T GetAssetConfig(std::string_view key, T missing) const {
        const BnAssetConfigDto* const config = FindAssetConfig(key);
        if (!config)
            return missing;
        if (const std::optional<T> value = FromText<T>(config->value))
            return *value;
        LogWarning("asset configuration: " + config->key + " is \"" + config->value + "\", expected " +
                   DescribeExpected(TypeOf<T>()) + "; using " + ToText(missing));
        return missing;
    }

  private:
    const BnAssetConfigDto* FindAssetConfig(std::string_view key) const;
    std::optional<std::int64_t> FindReward(std::int64_t roomId, std::int64_t itemDefIdOffset) const;

    std::shared_ptr<const BnStaticDataDto> _data;  // never null
    std::vector<BnStoryDto> _stories;
    std::vector<BnAssetConfigDto> _assetConfig;
    std::vector<BnGameplayLayoutDto> _layouts;
    std::vector<BnSceneObjectPoolDto> _pools;
};

}  // namespace bingo
