#pragma once
#include "map/LevelController.h"

namespace bingo {

// A section of a map. Its template marks the place of each node with an object named "Node".
class MapChapter : public Component {
  public:
    void Init();    // creates a node at each mark, once; throws without the pool "node_standard"
    void Deinit();  // removes the nodes
    int GetWidth() const { return TextureBackground ? int(TextureBackground->Size.X) : 0; }

    std::int32_t ChapterId = 1;
    Ref<Widget> TextureBackground;                  // as wide as the chapter; not needed for an event
    Ref<SceneObject> PanelLevels;                   // contains the marks, at any depth
    std::vector<Ref<LevelController>> MapNodeList;  // in the order of the template
};

// The cloud at the end of the story map.
class MapCloud : public Component {
  public:
    void Show(bool isShowing) { Object().SetActive(isShowing); }
    void ShowMessage(const std::string& key);  // an empty key shows no message
    void SetPosition(float position) { Object().Position = {position, 0}; }

    Ref<Label> LabelMessage;
};

}  // namespace bingo
