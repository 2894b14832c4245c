#pragma once
#include "app/Events.h"
#include "gameevent/ServiceGameEvent.h"
#include "map/MapChapter.h"
#include "map/MapView.h"

namespace bingo {

class AvatarModule;

// Makes a node show a room of an event, and the player's progress in it. The first room is 0.
void ShowEventRoom(LevelController& node, const BnEventDto& event, int roomIndex,
                   LevelController::Callback onClick = {});

// The map of an event: the chapter of its theme with the rooms spread over its nodes. The player's face is on
// the next room, the leader's on the last. The view springs back after every drag.
class MapSceneEvent : public Component {
  public:
    // Returns false and logs why if the theme isn't loaded, or if its nodes don't fit the number of rooms.
    Routine<bool> LoadEventMap(GameEventPtr event);
    void RefreshEventMap();

    const GameEventPtr& CurrentEvent() const { return _event; }
    const Ref<MapChapter>& CurrentMapChapter() const { return _chapter; }
    const std::vector<Ref<LevelController>>& RoomNodes() const { return _roomNodes; }

    // Returns the node of a room. The last room gets the last node.
    static int GetNodeIndex(int roomIndex, int roomCount, int nodeCount);

    void OnEnabled() override;
    void OnStarted() override;

    Ref<bingo::MapView> MapView;
    Ref<SceneObject> ChapterRoot, AvatarRoot;
    float EmptyPadScale = 0.5f;  // of the object "Pad" at a node that has no room

  private:
    void RemoveCurrentMapChapter();
    bool LoadChapterResource(const std::string& assetName);
    void SetupMapNodes();
    void SetAvatarProgress();
    void SetAvatarEventLeader();
    void PlaceAvatar(Ref<AvatarModule>& avatar, const char* pool, int roomIndex);
    void HandleOnClick();
    void HandleOnDragFinished();
    void HandleOnGameEventJoined(const OnGameEventJoined&) { RefreshEventMap(); }
    void HandleOnGameEventsUpdated(const OnGameEventsUpdated&) { RefreshEventMap(); }

    GameEventPtr _event;
    Ref<MapChapter> _chapter;
    std::string _chapterAssetName;
    std::vector<Ref<LevelController>> _roomNodes;
    Ref<AvatarModule> _avatarModuleProgress, _avatarModuleLeader;
};

}  // namespace bingo
