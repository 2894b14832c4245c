#pragma once
#include "collection/ViewStack.h"

namespace bingo {

class BingoCurrencyBar;
class CollectionCharacterInfo;
class CollectionCharacterProgress;
class CollectionCharacterSelect;
class UserInfoDisplay;

// The base of the collection screen and the collection popup: their common views on a stack, with the
// player's info beside them and the currencies above.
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
    void Back();  // to the previous view; from the first one, closes the window

  protected:
    void ClearViews() { _views.Clear(); }
    void PushView(UIScreen& view);
    void SetTitle(const std::string& key);
    virtual void OnViewShown(const UIScreen& view) = 0;  // sets the title and all else around the view

    void OnPush() override;
    void OnReturn(UIScreen& fromScreen) override;

  private:
    ViewStack _views;
};

}  // namespace bingo
