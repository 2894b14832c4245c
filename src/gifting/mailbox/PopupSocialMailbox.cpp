#include "gifting/mailbox/PopupSocialMailbox.h"

#include "app/BingoLocalization.h"
#include "app/assets/SceneObjectPool.h"
#include "app/settings/ServiceConfig.h"
#include "gifting/service/ServiceGifting.h"
#include "online/records/BnCommon.h"
#include "social/account/EmailPopups.h"
#include "social/invite/SocialPrompts.h"
#include "ui/BingoCurrencyBar.h"
#include "ui/FlowTools.h"

namespace bingo {

FIELDS(PopupSocialMailbox, BASE(Popup), panelConnect, panelInvite, panelMailbox, panelEmpty, callToActionSend,
       callToActionRequest, panelScrollView, gridCallsToAction, panelGrid, buttonGridMailbox, buttonSendAll,
       buttonAcceptAll, spinner, CALL(OnButtonAcceptAll), CALL(OnButtonSendAll),
       CALL(HandleActionSendDiamonds), CALL(HandleActionRequestDiamonds), CALL(OnButtonConnectFacebook),
       CALL(OnButtonConnectEmail), CALL(OnButtonInvite))

namespace {

bool IsSwitchedOn(const std::string& key) {
    return BingoService::Config->QueryAsJson(key, 0) > 0;
}

bool HasMailFromStrangers() {
    const auto& mail = BingoService::Gifting->Controller.AllGiftInfo->GiftItems;
    return std::ranges::any_of(mail.Values(), [](const std::shared_ptr<GiftItem>& item) {
        return !item->Gift.isGiftFromAdmin &&
               !BingoService::SocialUser->GetVerifiedFriend(item->Gift.sender_user_id);
    });
}

// Accepts gifts and requests. A request for an item shows its sender, so it stays in the mailbox until the
// friends are loaded.
void Accept(const GiftList& gifts) {
    BingoService::Gifting->QueueGiftItemCommands(gifts);
    if (BingoService::Gifting->Controller.HasPendingCommands())
        BingoService::Gifting->ExecuteAndPresentGiftingCommands();
    else if (RequireNetworkLink())
        BingoPopup::ShowError("Warning_Social_Init");
}

std::size_t CountFriends() {
    return BingoService::SocialUser->GetSocialUsersVerified().size();
}

}  // namespace

void PopupSocialMailbox::OnShow() {
    const bool isLinked = IsLinkedWithNetwork();
    _friendCount = CountFriends();
    const bool hasMailOrFriends = BingoService::Gifting->GetUnreadMailCount() > 0 || _friendCount > 0;
    BingoPopup::AddCurrencyBar(Object());
    Reset();
    panelConnect->SetActive(!isLinked);
    panelInvite->SetActive(isLinked && !hasMailOrFriends);
    panelMailbox->SetActive(isLinked && hasMailOrFriends);
    if (isLinked && hasMailOrFriends)
        BingoFlowTools::StartRoutine(std::bind_front(ShowMailbox, Ref(this), ++_load));
}

void PopupSocialMailbox::OnFixedStep() {
    if (IsOnTop() && _friendCount != CountFriends())
        OnShow();
}

void PopupSocialMailbox::Reset() {
    for (Ref<BingoSocialMailItem>& row : _scrollItems) {
        row->Reset();
        BingoService::Pool->SafeUnsetObject(row);
    }
    _scrollItems.clear();
    for (SceneObject* const part : {&callToActionSend->Object(), &callToActionRequest->Object(),
                                    &buttonSendAll->Object(), &buttonAcceptAll->Object(), panelEmpty.Get()})
        part->SetActive(false);
    spinner->Show(true);
}

// If the refresh fails, the mail is shown as last received.
Routine<> PopupSocialMailbox::ShowMailbox(Ref<PopupSocialMailbox> mailbox, int load) {
    BingoGiftingController& controller = BingoService::Gifting->Controller;
    controller.Refresh();
    while (controller.Refreshing())
        co_await NextStep();
    // The sender may have become a friend after the last load, so load the friends again.
    if (HasMailFromStrangers())
        BingoService::SocialUser->RequestFacebookUsersFriends();
    co_await BingoFlowTools::WaitBySetting("Timing_Popup_Delay", 1);
    if (!mailbox || mailbox->_load != load)
        co_return;
    mailbox->spinner->Show(false);
    mailbox->PopulateMailbox();
    mailbox->RefreshMailboxControls();
}

void PopupSocialMailbox::PopulateMailbox() {
    const std::vector<MailRow> mail = GetMailRows(BingoService::Gifting->BuildMailItemBatches());
    for (const MailRow& content : mail | std::views::take(ServiceGifting::MaxMailDisplayItems)) {
        Ref<BingoSocialMailItem> row;
        BingoService::Pool->SafeSetObject(row, "BingoSocialMailItem", panelGrid->Object());
        if (!row)
            break;
        _scrollItems.push_back(row);
        row->Object().Name = "Mail_" + std::to_string(_scrollItems.size());
        row->ApplyState({content, BingoService::Localization->Get("Btn_Accept"), "",
                         [](BingoSocialMailItem& tapped) { Accept(tapped.ItemState->Gifts); }});
    }
    panelEmpty->SetActive(_scrollItems.empty());
    panelGrid->Reposition();
    panelScrollView->ResetPosition();
}

void PopupSocialMailbox::RefreshMailboxControls() {
    const ServiceGifting& gifting = *BingoService::Gifting;
    const bool sends = IsSwitchedOn("Social_Mailbox_EnableSendCTA") && gifting.CanSendSocialDiamonds();
    const bool asks = IsSwitchedOn("Social_Mailbox_EnableRequestCTA") && gifting.CanRequestSocialDiamonds();
    const bool canSend = sends && !gifting.GetValidDiamondGiftUsers(/*isRequest=*/false).empty();
    const bool canRequest = asks && !gifting.GetValidDiamondGiftUsers(/*isRequest=*/true).empty();
    callToActionSend->Object().SetActive(sends);
    callToActionSend->SetAvailable(canSend);
    callToActionRequest->Object().SetActive(asks);
    callToActionRequest->SetAvailable(canRequest);
    gridCallsToAction->Reposition();
    buttonSendAll->Object().SetActive((canSend || canRequest) &&
                                      IsSwitchedOn("Social_Mailbox_EnableSendAll"));
    buttonAcceptAll->Object().SetActive(!_scrollItems.empty());
    buttonGridMailbox->Reposition();
}

void PopupSocialMailbox::SetMailItemsBusy(bool isBusy) {
    buttonSendAll->IsClickable = buttonAcceptAll->IsClickable = !isBusy;
    callToActionSend->SetBusy(isBusy);
    callToActionRequest->SetBusy(isBusy);
    for (const Ref<BingoSocialMailItem>& row : _scrollItems)
        row->SetBusy(isBusy);
}

// Accepts only the mail that is shown.
void PopupSocialMailbox::OnButtonAcceptAll() {
    GiftList all;
    for (const Ref<BingoSocialMailItem>& row : _scrollItems)
        std::ranges::copy(row->ItemState->Gifts, std::back_inserter(all));
    Accept(all);
}

void PopupSocialMailbox::OnButtonSendAll() {
    BingoService::Gifting->SendAllDiamondGiftMessages();
}

void PopupSocialMailbox::HandleActionSendDiamonds() {
    BingoService::Gifting->PickFriendsFor(BnItemDefId::SOFT_CURRENCY, /*isRequest=*/false);
}

void PopupSocialMailbox::HandleActionRequestDiamonds() {
    BingoService::Gifting->PickFriendsFor(BnItemDefId::SOFT_CURRENCY, /*isRequest=*/true);
}

void PopupSocialMailbox::OnButtonConnectFacebook() {
    CloseAndRun(BingoPopup::ShowSocialConnect);
}

void PopupSocialMailbox::OnButtonConnectEmail() {
    CloseAndRun([] { BingoPopup::Show<PopupAccountCreateOrLogin>(); });
}

void PopupSocialMailbox::OnButtonInvite() {
    InviteFriends();
}

}  // namespace bingo
