#include "flows/BingoFlowLoadStaticData.h"

#include "app/AssetPaths.h"
#include "app/BingoService.h"
#include "app/ResourceFacade.h"
#include "app/ServiceArt.h"
#include "online/clients/StaticData.h"
#include "ui/BingoPopup.h"

namespace bingo {
namespace {

std::string TakeText(const char* path) {
    const auto table = BingoService::ResourceFacade->Get<TextAsset>(path);
    BingoService::ResourceFacade->Unload(path);
    return table ? table->Bytes : "";
}

template <class Row>
std::vector<Row> TakeTable(const char* path) {
    return FromCsv<Row>(TakeText(path), {.File = path});
}

}  // namespace

Routine<bool> BingoFlowLoadStaticData::Do() {
    ResourceFacade& resources = *BingoService::ResourceFacade;
    for (const char* const path :
         {AssetPaths::SpriteNameByItemDefId, AssetPaths::ColorById, AssetPaths::BnStory,
          AssetPaths::BnAssetConfig, AssetPaths::BnGameplayLayout, AssetPaths::BnSceneObjectPool})
        resources.Load(path);
    while (resources.IsLoading())
        co_await NextStep();
    if (resources.CountErrors() > 0) {
        BingoPopup::ShowErrorQuit("Warning_Net_Asset");
        co_return false;
    }

    ServiceArt& art = *BingoService::Art;
    art.UpdateSpriteNameByItemDefId(ReadCsvRows(TakeText(AssetPaths::SpriteNameByItemDefId)));
    art.UpdateColorById(ReadCsvRows(TakeText(AssetPaths::ColorById)));

    StaticData& data = *BingoService::Data;
    data.UpdateCacheBnStory(TakeTable<BnStoryDto>(AssetPaths::BnStory));
    data.UpdateCacheBnAssetConfig(TakeTable<BnAssetConfigDto>(AssetPaths::BnAssetConfig));
    data.UpdateCacheBnGameplayLayout(TakeTable<BnGameplayLayoutDto>(AssetPaths::BnGameplayLayout));
    data.UpdateCacheBnSceneObjectPool(TakeTable<BnSceneObjectPoolDto>(AssetPaths::BnSceneObjectPool));
    co_return true;
}

}  // namespace bingo
