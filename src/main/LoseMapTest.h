#pragma once
#include "app/assets/AssetPaths.h"
#include "app/assets/ResourceFacade.h"
#include "main/LocalGameTest.h"

namespace bingo {

// Removes the map's bundle from memory and all bundles from the cache, and makes the map's download fail.
inline void LoseMap(LocalGameTest& game) {
    ResourceFacade& resources = *BingoService::ResourceFacade;
    resources.Unload(AssetPaths::MapRoomGroup);
    while (resources.Bundles.GetLoadedAssetBundle("map"))
        resources.UnloadGroup("map");
    std::filesystem::remove_all(game.Data / "cache");
    game.Network.Refuse("/bundles/map.*").Times = NetworkTest::Always;
}

}  // namespace bingo
