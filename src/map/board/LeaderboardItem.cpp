#include "map/board/LeaderboardItem.h"

#include "analytics/BingoAnalyticsManager.h"
#include "app/AudioDefs.h"
#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/WorldStateKeys.h"
#include "app/assets/SceneObjectPool.h"
#include "foundation/text/StringFormatter.h"
#include "gifting/service/ServiceGifting.h"
#include "online/records/BnCommon.h"
#include "player/LumoSocial.h"
#include "player/User.h"
#include "social/SharePopups.h"
#include "social/invite/FriendList.h"
#include "ui/Placement.h"

namespace bingo {

FIELDS(LeaderboardItem, Face, nameLabel, positionLabel, scoreLabel, NameWidth, OwnNameWidth, Medal, OwnRow,
       buttonGift, panelGiftAvailable, panelGiftSent, panelGifting, animGiftSelect, CALL(HandleButtonClick))
FIELDS(PopupLeaderboardBrag, BASE(Popup), userLeaderboardItem, friendLeaderboardItem, labelSubtitle,
       CALL(PublishBrag))

void LeaderboardItem::Initialize(const Standing& standing) {
    constexpr int Medals = 3;
    const SocialUser* const user = standing.User ? &*standing.User : nullptr;
    const bool isOwn = user && user->ZeltaUserId == BingoService::User->GetZeltaUserId() &&
                       user->FacebookUserId == BingoService::User->GetFacebookUserId();
    const bool isUnnamedSelf = isOwn && user->FacebookUserName.empty() && !user->FacebookUserId.empty();
    nameLabel->Caption =
        isUnnamedSelf ? BingoService::Localization->Get("Account_UserNameMe") : NameOrGuest(user);
    nameLabel->Size.X = isOwn ? OwnNameWidth : NameWidth;
    scoreLabel->Caption = Format(standing.Score);
    Face->SetUser(user);
    OwnRow->SetActive(isOwn);
    _friendId = user && !isOwn ? std::optional(user->ZeltaUserId) : std::nullopt;
    ShowGift(false, false);

    const int position = standing.Position;
    const bool hasMedal = position >= 1 && position <= Medals;
    Object().Name = "Item_" + FormatRank(position);
    positionLabel->Caption = FormatPlacement(position);
    positionLabel->Object().SetActive(!hasMedal);
    Medal->Object().SetActive(hasMedal);
    if (hasMedal)
        Medal->Image = "medal-" + std::to_string(position);
}

void LeaderboardItem::RefreshGiftingState() {
    if (animGiftSelect->IsPlaying())
        return;
    const ServiceGifting& gifting = *BingoService::Gifting;
    if (!_friendId || !gifting.IsAvailable() || !gifting.CanSendSocialDiamonds() || gifting.IsWorking() ||
        gifting.Controller.IsWorking())
        return ShowGift(false, false);
    const bool isSent = !gifting.CanSendDiamondGift(*_friendId) || gifting.HasQueuedDiamondGift(*_friendId);
    ShowGift(!isSent, isSent);
}

void LeaderboardItem::ShowGift(bool isAvailable, bool isSent) {
    if (isAvailable && !panelGiftAvailable->IsActive())
        animGiftSelect->Rewind();
    buttonGift->IsClickable = isAvailable;
    panelGiftAvailable->SetActive(isAvailable);
    panelGiftSent->SetActive(isSent);
}

void LeaderboardItem::HandleButtonClick() {
    if (!_friendId)
        return;
    buttonGift->IsClickable = false;
    BingoService::Gifting->QueueSendDiamondGift({*_friendId}, false);
    BingoService::Audio->PlaySfx(AudioDefs::STINGER_PIZZ);
    BingoService::Audio->PlaySfx(AudioDefs::STINGER_HARP);
    BingoService::Pool->SetObject("vfx_gift_diamond", *panelGifting);
    animGiftSelect->Play();
}

void PopupLeaderboardBrag::OnPush() {
    BingoService::WorldState->InsertEntry(WorldStateKeys::HAS_MOVED_UP, true);
    userLeaderboardItem->Initialize(_feat.Player);
    friendLeaderboardItem->Initialize(_feat.Friend);
    const int others = _feat.FriendsOutRanked - 1;
    // The text differs for no other friend, one, and several.
    const std::string ending = others == 0 ? "_S" : others == 1 ? "" : "_P";
    labelSubtitle->Caption = BingoService::Localization->Get(
        "Popup_LeaderboardBrag_Subtitle" + ending,
        {{"[count]", others}, {"[name]", friendLeaderboardItem->nameLabel->Caption}});
}

void PopupLeaderboardBrag::PublishBrag() {
    if (!_feat.Friend.User)
        return Close();
    const std::string message = BingoService::Localization->Get(
        "Social_Post_Score_Message", {{"[score]", Format(_feat.Player.Score)}, {"[level]", _feat.RoomId}});
    BingoService::LumoSocial->PostToWall(
        WrapperType::Facebook,
        MakePost(message, BnItemDefId::CharacterDefault, _feat.Friend.User->FacebookUserId),
        [popup = Ref(this), showing = _showing](WrapperType, bool) {
            BingoService::Analytics->SocialSharedToWall();
            if (popup && popup->_showing == showing)
                popup->Close();
        });
}

}  // namespace bingo
