#pragma once
#include "collection/CollectionWindow.h"

namespace bingo {

// The collection as a popup, with a tab for each kind of power play. Its wheel is a popup of its own.
class PopupCharacterCollection : public CollectionWindow {
  public:
    Ref<SceneObject> ButtonClose;  // only with the list: the other views have a back button

    void Init();  // call at each opening
    void ShowSpin(std::int64_t characterId) override;

  private:
    void OnViewShown(const UIScreen& view) override;
};

}  // namespace bingo
