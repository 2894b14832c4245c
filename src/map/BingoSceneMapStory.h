#pragma once
#include "map/MapSceneStory.h"

namespace bingo {

class MapHudController;

// The story map and its HUD among the other scenes, of which BingoSceneTools shows one at a time:
//
//     BingoService::SceneMapStory->Load();
//     BingoSceneTools::ShowScene(BingoSceneMapStory::SceneMapStory);
class BingoSceneMapStory {
  public:
    static constexpr auto SceneMapStory = "FrontEnd_Map";

    // Once. The pools must be there, and AssetPaths::MapRoomGroup and MapCloudCover loaded: else it throws,
    // and may be tried again.
    void Load();
    void Show(bool isShowing);  // only this one, once it is loaded; the others stay as they are
    bool IsLoaded() const { return Scene && Scene->IsInit(); }

    Ref<MapSceneStory> Scene;
    Ref<MapHudController> Hud;
};

}  // namespace bingo
