#pragma once
#include "map/MapSceneStory.h"

namespace bingo {

class MapHudController;

// The scene of the story map and its HUD. BingoSceneTools shows one scene at a time:
//
//     BingoService::SceneMapStory->Load();
//     BingoSceneTools::ShowScene(BingoSceneMapStory::SceneMapStory);
class BingoSceneMapStory {
  public:
    static constexpr auto SceneMapStory = "FrontEnd_Map";

    // Builds the map, once. Throws unless the pools exist and AssetPaths::MapRoomGroup and MapCloudCover are
    // loaded; after a failure, it can be called again.
    void Load();
    void Show(bool isShowing);  // needs Load first; doesn't hide other scenes
    bool IsLoaded() const { return Scene && Scene->IsInit(); }

    Ref<MapSceneStory> Scene;
    Ref<MapHudController> Hud;
};

}  // namespace bingo
