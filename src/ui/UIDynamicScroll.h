#pragma once
#include "platform/widgets/Scrolling.h"

namespace bingo {

// A list of any length that has no more rows than its window shows: one that leaves at an end comes back at
// the other, with new content. It lies in a ScrollView and has a single row in its template:
//
//     <Panel With="ScrollView" ClipSize="440,490">
//       <UIDynamicScroll Name="Friends" Cell="440,104"><Use Template="Parts/FriendRow"/></UIDynamicScroll>
//     </Panel>
//
//     Friends->OnInitializeItem = [this](SceneObject& row, int index) { … };
//     Friends->Setup(int(_friends.size()));
class UIDynamicScroll : public Widget {
  public:
    static constexpr int Endless = -1;

    Vector2 Cell{100, 100};    // the place that an item takes
    std::int32_t PerLine = 1;  // items side by side

    // Fills an item. An endless list has some below 0.
    std::function<void(SceneObject& item, int index)> OnInitializeItem;

    void Setup(int itemCount);  // fills all that is seen, from the beginning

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
