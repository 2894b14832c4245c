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

// The story map: a strip of chapters with a lantern for each room, which ends in a cloud. Whenever it is
// shown, it shows how far the player has come.
class MapSceneStory : public Component {
  public:
    static constexpr float StrengthAnimated = 6;
    static constexpr float StrengthInstant = 9999;

    void Init();  // builds it, once; throws when one of its assets is not there
    bool IsInit() const { return _isInit; }

    // A group of chapters, with 0 in its middle, goes to the right of those that are there.
    void AddMapChapterTemplate(const std::string& assetName);
    const std::vector<Ref<MapChapter>>& MapChapterList() const { return _chapters; }
    const std::vector<Ref<SceneObject>>& MapChapterSceneObjectList() const { return _groups; }

    void OnDisplay();            // as when it is shown: for another player, or after something went wrong
    void RefreshNodes();         // progress, stars and items
    bool IsShowingNews() const;  // stars are landing, or a lantern is being lit
    void GotoRoom(std::int64_t roomId);  // goes there, and opens the popup before its match
    bool TryCentreOn(std::int64_t roomId, float strength);  // false when there is no such room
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
    std::map<std::int64_t, Ref<LevelController>> _nodeByIdMap;  // of the rooms that there are
    Ref<MapCloud> _mapCloud;
    std::optional<std::int64_t> _shownUserId;  // what is new to him comes with a flourish
    bool _hasNews = false;                     // which the nodes don't show yet
    bool _isInit = false;
};

}  // namespace bingo
