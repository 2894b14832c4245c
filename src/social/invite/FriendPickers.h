#pragma once
#include "social/invite/FriendList.h"
#include "social/people/ServiceSocialUser.h"
#include "ui/UIScreen.h"

namespace bingo {

// The base of both friend pickers. Rebuilds the list whenever the popup is shown.
class FriendPicker : public Popup {
  public:
    using Callback = std::function<void(const SocialUserSelectResults&)>;

    Ref<FriendList> Friends;

  protected:
    virtual void Refresh() = 0;
    void OnPush() override { Refresh(); }
    void OnReturn(UIScreen&) override { Refresh(); }
    void OnPop() override { Request = {}; }
    void ShowInvitable();  // all selected, each with the friend's reward for joining

    struct Choice {
        Callback OnSelected;
        std::int64_t MaxSelectable = 0;  // 0: any number
        std::int64_t ContextItemDefId = 0;
    };
    Choice Request;
};

// Picks friends for an invitation, a gift or a wish. Closes before it calls the callback.
class PopupSocialFriendSelect : public FriendPicker {
  public:
    enum class Context { SelectFromNonUsers, SelectFromCurrentUsers, SelectFromProvidedUsers };
    struct SelectResults : SocialUserSelectResults {
        Context ContextSelection{};
    };
    using SelectCallback = std::function<void(const SelectResults&)>;

    void Init(std::vector<SocialUser> sourceUsers, SelectCallback onSelected, std::int64_t maxSelectable,
              std::int64_t contextItemDefId);
    void Init(bool fromNonUsers, SelectCallback onSelected, std::int64_t maxSelectable,
              std::int64_t contextItemDefId);
    void OnButtonContextClick();
    void OnFixedStep() override;

    Ref<Label> LabelTitle;

  private:
    void Refresh() override;

    Context _context{};
    std::optional<std::vector<SocialUser>> _providedUsers;
    std::optional<double> _showSeconds;  // real time at which to show the list
};

// Invites friends, and shows the progress towards the reward for inviting all. Inviting doesn't close it.
class PopupSocialFriendInvite : public FriendPicker {
  public:
    void Init(Callback onSelected, std::int64_t maxSelectable, std::int64_t contextItemDefId);
    float SetInviteRewardProgress();  // returns 1 or more when complete
    void OnButtonContextClick();
    void OnFixedStep() override;

    Ref<SceneObject> panelComplete;
    Ref<ProgressBar> progressBar;
    Ref<Label> labelProgress;
    Ref<Button> buttonContext;

  private:
    void Refresh() override;

    float _progress = 0;
    double _barStartSeconds = 0;
};

}  // namespace bingo
