#pragma once
#include <map>

#include "app/ISocialUser.h"
#include "platform/widgets/Controls.h"
#include "social/faces/AvatarModule.h"
#include "ui/UIDynamicScroll.h"

namespace bingo {

// A row of a FriendList, reused for whichever friend scrolls into its place.
class BingoSocialFriendItem : public Component {
  public:
    struct State {
        int DataIndex = 0;
        SocialUser User;
        bool IsToggleable = true;  // has a checkbox
        bool IsSelectable = true;
        bool IsSelected = false;
        std::optional<std::int64_t> ItemQuantity;
    };

    void Reset();
    void ApplyState(State& state, AvatarCollection& avatars);
    void ShowSelection();
    void OnButtonClick();

    State* ItemState = nullptr;  // owned by the list
    int LastDataIndex = -1;      // index of the state whose texts are shown

    Ref<Label> labelName, labelItemQuantity;
    Ref<AvatarModule> Face;
    Ref<SceneObject> toggleSelected, Ticked, panelItemQuantity;
};

// The list in both friend pickers: friends with checkboxes, a search, and a checkbox for all. Friends stay
// selected while a search hides them, unless the limit is needed for another, but only those listed count.
class FriendList : public Component {
  public:
    using State = BingoSocialFriendItem::State;
    struct Options {
        AvatarCollection* Avatars = nullptr;
        std::int64_t MaxSelectable = 0;  // 0: any number
        std::optional<std::int64_t> ItemQuantity;
        bool StartsAllSelected = false;
    };

    void Reset();
    void Show(const std::vector<SocialUser>& users, const Options& options);
    std::vector<SocialUser> GetSelectedUsers() const;  // each once, in the order of the list

    void HandleClick(BingoSocialFriendItem& row);
    void SelectAll();
    void Search();

    Ref<Toggle> toggleSelectAll;
    Ref<TextInput> inputFieldSearch;
    Ref<UIDynamicScroll> dynamicScroll;
    Ref<SceneObject> NobodyFound;

  private:
    std::vector<BingoSocialFriendItem*> Rows() const;

    Options _options;
    std::map<std::int64_t, State> _states;  // by ZeltaUserId
    std::vector<State*> _source, _listed;
};

// The face of one friend, which can be hidden.
class FriendSelectController : public Component {
  public:
    void SetDisplay(bool isShown) { Object().SetActive(isShown); }
    void SetAvatar(const ISocialUser* user) { Face->SetUser(user); }

    Ref<AvatarModule> Face;
};

// Returns a name without the characters that no font has, such as many emoji; "Guest" if nothing is left.
std::string NameOrGuest(const Text& name);
std::string NameOrGuest(const ISocialUser* user);

}  // namespace bingo
