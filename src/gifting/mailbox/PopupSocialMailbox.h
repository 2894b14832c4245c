#pragma once
#include "gifting/mailbox/BingoSocialMailItem.h"
#include "platform/widgets/Scrolling.h"
#include "ui/UIScreen.h"

namespace bingo {

// The player's mail, and the ways to send some. Reloads whenever it comes into sight, as after each popup
// that shows a gift, and when the number of friends changes. Unless the account is linked with the social
// network, it only offers to connect; without friends and mail, to invite somebody.
class PopupSocialMailbox : public Popup {
  public:
    void OnButtonAcceptAll();
    void OnButtonSendAll();
    void HandleActionSendDiamonds();
    void HandleActionRequestDiamonds();
    void OnButtonConnectFacebook();
    void OnButtonConnectEmail();
    void OnButtonInvite();
    void OnFixedStep() override;

    void SetMailItemsBusy(bool isBusy);
    const std::vector<Ref<BingoSocialMailItem>>& Rows() const { return _scrollItems; }

    Ref<SceneObject> panelConnect, panelInvite, panelMailbox, panelEmpty;
    Ref<BingoSocialMailItem> callToActionSend, callToActionRequest;
    Ref<ScrollView> panelScrollView;
    Ref<Grid> gridCallsToAction, panelGrid, buttonGridMailbox;
    Ref<Button> buttonSendAll, buttonAcceptAll;
    Ref<LoadingSpinnerController> spinner;

  protected:
    void OnPush() override { OnShow(); }
    void OnReturn(UIScreen&) override { OnShow(); }
    void OnLeave(UIScreen&) override { ++_load; }
    void OnPop() override { ++_load; }

  private:
    static Routine<> ShowMailbox(Ref<PopupSocialMailbox> mailbox, int load);
    void OnShow();
    void Reset();
    void PopulateMailbox();
    void RefreshMailboxControls();

    std::vector<Ref<BingoSocialMailItem>> _scrollItems;
    int _load = 0;                 // only the latest load counts, and none while the popup is out of sight
    std::size_t _friendCount = 0;  // at the last load
};

}  // namespace bingo
