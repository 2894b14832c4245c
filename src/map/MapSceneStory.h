#pragma once
#include <map>

#include "platform/scene/Scene.h"

namespace bingo {

class LevelController;
class MapBounds;
class MapChapter;
class MapCloud;
class MapView;
struct OnInventoryUpdated;

// The story map: a strip of chapters with a node for each room, and a cloud at its end. It shows the player's
// latest progress whenever it appears.
class MapSceneStory : public Component {
  public:
    static constexpr float StrengthAnimated = 6;
    static constexpr float StrengthInstant = 9999;

    void Init();  // builds the map, once; throws if an asset is missing
    bool IsInit() const { return _isInit; }

    // Adds a group of chapters to the right of the others. The origin of the group is in its middle.
    void AddMapChapterTemplate(const std::string& assetName);
    const std::vector<Ref<MapChapter>>& MapChapterList() const { return _chapters; }
    const std::vector<Ref<SceneObject>>& MapChapterSceneObjectList() const { return _groups; }

    void OnDisplay();                    // refreshes everything, as if the map were shown again
    void RefreshNodes();                 // progress, stars and items
    bool IsShowingNews() const;          // stars are landing, or a room is lighting up
    void GotoRoom(std::int64_t roomId);  // scrolls there, and opens the popup before the match
    bool TryCentreOn(std::int64_t roomId, float strength);  // false if there is no such room
    LevelController* FindNode(std::int64_t roomId) const;

    void OnEnabled() override;
    void OnFrame() override;

    Ref<bingo::MapView> MapView;
    Ref<bingo::MapBounds> MapBounds;
    Ref<SceneObject> ChapterRoot;

  private:
    void ConfigureView();
    void AddMapChapter(MapChapter& chapter);
    void InitNodeStory(LevelController& node, std::int64_t roomId);
    void PositionCloudsAtEnd();
    void CentreOnNode(float strength);
    void HandleInventoryUpdated(const OnInventoryUpdated&) { _hasNews = true; }

    std::vector<Ref<MapChapter>> _chapters;
    std::vector<Ref<SceneObject>> _groups;
    float _mapChapterWidthCurrent = 0;                          // the right edge of the last group
    std::map<std::int64_t, Ref<LevelController>> _nodeByIdMap;  // only nodes that have a room
    Ref<MapCloud> _mapCloud;
    std::optional<std::int64_t> _shownUserId;  // only changes for this user are animated
    bool _hasNews = false;                     // something may have changed that the nodes don't show yet
    bool _isInit = false;
};

}  // namespace bingo
