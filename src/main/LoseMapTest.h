#pragma once
#include "app/assets/AssetPaths.h"
#include "app/assets/ResourceFacade.h"
#include "main/LocalGameTest.h"

namespace bingo {

// The bundle of the map is gone from memory and from the cache, and can't be fetched again.
inline void LoseMap(LocalGameTest& game) {
    ResourceFacade& resources = *BingoService::ResourceFacade;
    resources.Unload(AssetPaths::MapRoomGroup);
    while (resources.Bundles.GetLoadedAssetBundle("map"))
        resources.UnloadGroup("map");
    std::filesystem::remove_all(game.Data / "cache");
    game.Network.Refuse("/bundles/map.*").Times = NetworkTest::Always;
}

}  // namespace bingo
