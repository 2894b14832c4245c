#pragma once
#include "collection/ViewStack.h"

namespace bingo {

class BingoCurrencyBar;
class CollectionCharacterInfo;
class CollectionCharacterProgress;
class CollectionCharacterSelect;
class UserInfoDisplay;

// What the collection screen and the collection popup share: three views on a stack, with the player beside
// them and his currency above.
class CollectionWindow : public Popup {
  public:
    Ref<Label> LabelTitle;
    Ref<CollectionCharacterSelect> CharacterSelect;
    Ref<CollectionCharacterProgress> CharacterProgress;
    Ref<CollectionCharacterInfo> CharacterInfo;
    Ref<UserInfoDisplay> UserInfo;

    virtual void ShowCharacterSelect();
    void ShowCharacterProgress(std::int64_t characterId);
    void ShowCharacterInfo(std::int64_t characterId);
    virtual void ShowSpin(std::int64_t characterId) = 0;
    void Back();  // to the view before, and from the first one out

  protected:
    void ClearViews() { _views.Clear(); }
    void PushView(UIScreen& view);
    void SetTitle(const std::string& key);
    virtual void OnViewShown(const UIScreen& view) = 0;  // the place for the title and all else around it

    void OnPush() override;
    void OnReturn(UIScreen& fromScreen) override;

  private:
    ViewStack _views;
};

}  // namespace bingo
