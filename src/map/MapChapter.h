#pragma once
#include "map/LevelController.h"

namespace bingo {

// A stretch of a map. Its template marks the place of each lantern with an object named "Node".
class MapChapter : public Component {
  public:
    void Init();    // puts a lantern on each mark, once; throws without the pool "node_standard"
    void Deinit();  // takes them away
    int GetWidth() const { return TextureBackground ? int(TextureBackground->Size.X) : 0; }

    std::int32_t ChapterId = 1;
    Ref<Widget> TextureBackground;                  // as wide as its land; that of an event needs none
    Ref<SceneObject> PanelLevels;                   // the marks lie below it, at any depth
    std::vector<Ref<LevelController>> MapNodeList;  // in the order of the template
};

// What covers the end of the story map.
class MapCloud : public Component {
  public:
    void Show(bool isShowing) { Object().SetActive(isShowing); }
    void ShowMessage(const std::string& key);  // none for an empty key
    void SetPosition(float position) { Object().Position = {position, 0}; }

    Ref<Label> LabelMessage;
};

}  // namespace bingo
