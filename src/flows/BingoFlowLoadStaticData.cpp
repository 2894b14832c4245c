#include "flows/BingoFlowLoadStaticData.h"

#include "app/assets/AssetPaths.h"
#include "app/assets/ResourceFacade.h"
#include "app/scene/ServiceArt.h"
#include "flows/BingoFlowTools.h"
#include "online/clients/StaticData.h"
#include "ui/BingoPopup.h"

namespace bingo {
namespace {

template <auto Update>
void ToArt(const char* /*path*/, const std::string& table) {
    std::invoke(Update, *BingoService::Art, CsvReader::Read(table));
}

template <class Row, auto Update>
void ToData(const char* path, const std::string& table) {
    std::invoke(Update, *BingoService::Data, FromTable<Row>(table, path));
}

// Each table and its receiver.
constexpr std::pair<const char*, void (*)(const char* path, const std::string& table)> LoadMap[] = {
    {AssetPaths::SpriteNameByItemDefId, ToArt<&ServiceArt::UpdateSpriteNameByItemDefId>},
    {AssetPaths::ColorById, ToArt<&ServiceArt::UpdateColorById>},
    {AssetPaths::BnStory, ToData<BnStoryDto, &StaticData::UpdateCacheBnStory>},
    {AssetPaths::BnAssetConfig, ToData<BnAssetConfigDto, &StaticData::UpdateCacheBnAssetConfig>},
    {AssetPaths::BnGameplayLayout, ToData<BnGameplayLayoutDto, &StaticData::UpdateCacheBnGameplayLayout>},
    {AssetPaths::BnSceneObjectPool, ToData<BnSceneObjectPoolDto, &StaticData::UpdateCacheBnSceneObjectPool>},
};

}  // namespace

Routine<bool> BingoFlowLoadStaticData::Do() {
    ResourceFacade& resources = *BingoService::ResourceFacade;
    std::vector<std::string> paths;
    for (const auto& [path, receiver] : LoadMap)
        paths.push_back(path);
    if (!co_await BingoFlowTools::WaitForAssets(paths))
        co_return false;

    try {
        for (const auto& [path, receiver] : LoadMap)
            if (const auto table = resources.Get<TextAsset>(path)) {
                receiver(path, table->Bytes);
                resources.Unload(path);
            }
    } catch (const std::runtime_error& error) {
        LogError(error.what());
        BingoPopup::ShowErrorQuit("Warning_Content_Damaged");
        co_return false;
    }
    co_return true;
}

}  // namespace bingo
