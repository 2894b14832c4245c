#pragma once
#include "platform/widgets/Scrolling.h"

namespace bingo {

// A list of any length with hardly more rows than its window shows: a row that leaves at one end comes back
// at the other with new content. It belongs in a ScrollView, and its template has a single row:
//
//     <Panel With="ScrollView" ClipSize="440,490">
//       <UIDynamicScroll Name="Friends" Cell="440,104"><Sprite Image="slot"/></UIDynamicScroll>
//     </Panel>
//
//     Friends->OnInitializeItem = [this](SceneObject& row, int index) { … };
//     Friends->Setup(int(_friends.size()));
class UIDynamicScroll : public Widget {
  public:
    static constexpr int Endless = -1;

    Vector2 Cell{100, 100};    // size of an item
    std::int32_t PerLine = 1;  // items side by side

    // Fills an item. In an endless list, index can be negative.
    std::function<void(SceneObject& item, int index)> OnInitializeItem;

    void Setup(int itemCount);  // scrolls to the beginning and fills the visible items

    void OnCreated() override;
    void OnLateFrame() override;
    Rect Bounds() const override;  // of the whole list, so that the ScrollView knows its ends

  private:
    bool IsAcross() const;
    void Show(SceneObject& item, int index);

    std::vector<int> _indices;  // what each child shows
    int _itemCount = 0;
    bool _isNew = true;  // set up, but not shown yet
};

}  // namespace bingo
