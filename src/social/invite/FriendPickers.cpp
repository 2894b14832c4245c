#include "social/invite/FriendPickers.h"

#include <cmath>
#include <numbers>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/settings/BingoPreferences.h"
#include "app/settings/ServiceConfig.h"
#include "online/records/BnCommon.h"
#include "player/IBingoInventory.h"
#include "player/InventoryTools.h"
#include "social/network/ServiceSocial.h"

namespace bingo {

FIELDS(PopupSocialFriendSelect, BASE(Popup), Friends, LabelTitle, CALL(OnButtonContextClick))
FIELDS(PopupSocialFriendInvite, BASE(Popup), Friends, panelComplete, progressBar, labelProgress,
       buttonContext, CALL(OnButtonContextClick))

void FriendPicker::ShowInvitable() {
    ServiceSocialUser& users = *BingoService::SocialUser;
    FriendList::Options options{
        .Avatars = &users.AvatarInvitable, .MaxSelectable = Request.MaxSelectable, .StartsAllSelected = true};
    for (const ItemTxParamDto& line :
         BingoService::InventoryTools->GetListOfEarnedTxParamsByTxId(BnItemTxId::RewardInviteAccept))
        if (!options.ItemQuantity && line.in_ItemDef_id != BnItemDefId::Rewarded_Invite_Accept)
            options.ItemQuantity = line.outChangeQuantity;
    Friends->Show(users.GetInvitableFriendsSubset(BingoService::Social->SentInviteSocialIds), options);
}

// --- For any purpose ---

void PopupSocialFriendSelect::Init(std::vector<SocialUser> sourceUsers, SelectCallback onSelected,
                                   std::int64_t maxSelectable, std::int64_t contextItemDefId) {
    Init(false, std::move(onSelected), maxSelectable, contextItemDefId);
    _context = Context::SelectFromProvidedUsers;
    _providedUsers = std::move(sourceUsers);
}

void PopupSocialFriendSelect::Init(bool fromNonUsers, SelectCallback onSelected, std::int64_t maxSelectable,
                                   std::int64_t contextItemDefId) {
    _context = fromNonUsers ? Context::SelectFromNonUsers : Context::SelectFromCurrentUsers;
    _providedUsers.reset();
    const auto withContext = [this, onSelected](const SocialUserSelectResults& results) {
        if (onSelected)
            onSelected({results, _context});
    };
    Request = {withContext, maxSelectable, contextItemDefId};
    LabelTitle->Caption = BingoService::Localization->Get(fromNonUsers ? "PopupTitle_SocialSendInvite"
                                                                       : "PopupTitle_SocialSendGift");
}

void PopupSocialFriendSelect::Refresh() {
    Friends->Reset();
    _showSeconds =
        Object().Owner().Time.RealTime() + BingoService::Config->QueryAsJson("Timing_Social_Refresh", 0.1);
}

void PopupSocialFriendSelect::OnFixedStep() {
    if (!_showSeconds || !IsOnTop() || Object().Owner().Time.RealTime() < *_showSeconds)
        return;
    _showSeconds.reset();
    if (_context == Context::SelectFromNonUsers)
        return ShowInvitable();
    ServiceSocialUser& users = *BingoService::SocialUser;
    Friends->Show(_providedUsers.value_or(users.GetSocialUsersVerified()),
                  {.Avatars = &users.AvatarSocial, .MaxSelectable = Request.MaxSelectable});
}

void PopupSocialFriendSelect::OnButtonContextClick() {
    CloseAndRun([request = Request, users = Friends->GetSelectedUsers()] {
        if (request.OnSelected && !users.empty())
            request.OnSelected({users, request.ContextItemDefId});
    });
}

// --- For the reward ---

void PopupSocialFriendInvite::Init(Callback onSelected, std::int64_t maxSelectable,
                                   std::int64_t contextItemDefId) {
    Request = {std::move(onSelected), maxSelectable, contextItemDefId};
}

void PopupSocialFriendInvite::Refresh() {
    const bool isComplete = SetInviteRewardProgress() >= 1;
    Friends->Reset();
    Friends->Object().SetActive(!isComplete);
    panelComplete->SetActive(isComplete);
    buttonContext->Caption = BingoService::Localization->Get(isComplete ? "Btn_OK" : "Btn_Invite");
    if (!isComplete)
        ShowInvitable();
}

float PopupSocialFriendInvite::SetInviteRewardProgress() {
    const auto invitable = int(BingoService::SocialUser->GetSocialUsersInvitable().size());
    const bool isRewarded = BingoService::Inventory->GetQuantity(BnItemDefId::Rewarded_Invite_All) > 0;
    const int invited =
        isRewarded ? invitable : BingoService::Preferences->Get<int>(ServiceSocial::InvitedCountKey);
    _progress = isRewarded ? 1 : invitable > 0 && invited > 0 ? float(invited) / float(invitable) : 0;
    labelProgress->Caption = std::to_string(invited) + "/" + std::to_string(invitable);
    progressBar->SetValue(0);
    _barStartSeconds = Object().Owner().Time.FixedTime();
    return _progress;
}

void PopupSocialFriendInvite::OnFixedStep() {
    constexpr double FillSeconds = 1.4;
    const double part = std::min(1.0, (Object().Owner().Time.FixedTime() - _barStartSeconds) / FillSeconds);
    progressBar->SetValue(std::min(1.0F, _progress * float(std::sin(part * std::numbers::pi / 2))));
}

void PopupSocialFriendInvite::OnButtonContextClick() {
    const std::vector<SocialUser> users = Friends->GetSelectedUsers();
    if (users.empty() || !Request.OnSelected)
        return Close();
    const Choice request = Request;
    request.OnSelected({users, request.ContextItemDefId});
}

}  // namespace bingo
