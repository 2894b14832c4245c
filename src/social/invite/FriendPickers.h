#pragma once
#include "social/invite/FriendList.h"
#include "social/people/ServiceSocialUser.h"
#include "ui/UIScreen.h"

namespace bingo {

// What the pickers have in common. Their list is built anew whenever they come into sight.
class FriendPicker : public Popup {
  public:
    using Callback = std::function<void(const SocialUserSelectResults&)>;

    Ref<FriendList> Friends;

  protected:
    virtual void Refresh() = 0;
    void OnPush() override { Refresh(); }
    void OnReturn(UIScreen&) override { Refresh(); }
    void OnPop() override { Request = {}; }
    void ShowInvitable();  // all ticked, each with what an invitation pays

    struct Choice {
        Callback OnSelected;
        std::int64_t MaxSelectable = 0;  // 0: any number
        std::int64_t ContextItemDefId = 0;
    };
    Choice Request;
};

// Picks friends for an invitation, a gift or a wish, and has closed when it tells whom.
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
    std::optional<double> _showSeconds;  // when the list is due
};

// Invites friends, and shows how far he is from the reward for inviting all. It stays open meanwhile.
class PopupSocialFriendInvite : public FriendPicker {
  public:
    void Init(Callback onSelected, std::int64_t maxSelectable, std::int64_t contextItemDefId);
    float SetInviteRewardProgress();  // 1 and more: complete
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
