#include "gameevent/panel/GameEventLeaderboardPanel.h"

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/scene/SceneObjectTools.h"
#include "gameevent/GameEventHelper.h"
#include "map/board/LeaderboardScreen.h"
#include "player/User.h"
#include "social/people/ServiceSocialUser.h"

namespace bingo {

using namespace GameEventHelper;

FIELDS(GameEventLeaderboardItem, ImageAvatar, LabelName, OwnRow)
FIELDS(GameEventLeaderboardPanel, LabelTitle, ImageBadge, PanelDrag, Rows, PanelEmpty, PanelFew)

namespace {

GameEventLeaderboardItem::State MakeState(const BnEventLeaderboardEntryDto& entry, int index) {
    const User& user = *BingoService::User;
    const bool isOwn = entry.UserId == std::to_string(user.GetZeltaUserId());
    return {.DataIndex = index,
            .Id = entry.UserId,
            .AvatarId = isOwn ? user.GetFacebookUserId() : entry.SocialId,
            .PictureUrl = BingoService::SocialUser->GetProfileAvatarUrlForUser(entry.SocialId),
            .IsOwn = isOwn};
}

}  // namespace

void GameEventLeaderboardItem::OnEnabled() {
    ListenTo(BingoService::EventBus->Of<OnLeaderboardNamed>(), {this, &GameEventLeaderboardItem::UpdateName});
    if (LastDataIndex >= 0)
        UpdateName({});  // its name may have arrived while another popup covered it
}

void GameEventLeaderboardItem::UpdateName(const OnLeaderboardNamed&) {
    LabelName->Caption = ItemState.IsOwn ? BingoService::Localization->Get("Account_UserNameMe")
                                         : GetEventLeaderboardUserName(ItemState.AvatarId);
}

void GameEventLeaderboardItem::ApplyState(const State& state) {
    ItemState = state;
    UpdateName({});
    OwnRow->SetActive(state.IsOwn);
    UpdateProfilePicture();
    LastDataIndex = state.DataIndex;
}

void GameEventLeaderboardItem::UpdateProfilePicture() {
    if (ItemState.IsOwn)
        return BingoService::SocialUser->ShowOwnFace(*ImageAvatar);
    ServiceSocialUser::RequestFacebookUserAvatar(BingoService::SocialUser->AvatarEventLeaderboard,
                                                 ItemState.AvatarId, *ImageAvatar, ItemState.PictureUrl);
}

void GameEventLeaderboardPanel::Setup(const GameEventPtr& event) {
    constexpr double SettlingSeconds = 0.4;
    if (std::exchange(_isInitialized, IsRunning()))
        return;
    LabelTitle->Caption = GetEventText(*event, "GE_Leaderboard_{}_Title");
    ImageBadge->Image = GetBadgeImage(*event);

    _stateList.clear();
    for (const BnEventLeaderboardEntryDto& entry : GetLeaderboardEntries(*event))
        _stateList.push_back(MakeState(entry, int(_stateList.size())));
    PanelEmpty->SetActive(_stateList.empty());
    PanelFew->SetActive(LeaderboardScreen::AreFew(_stateList.size()));
    Rows->OnInitializeItem = [this](SceneObject& row, int index) {
        row.Find<GameEventLeaderboardItem>()->ApplyState(_stateList.at(std::size_t(index)));
    };
    Rows->Setup(int(_stateList.size()));

    PanelDrag->MovementOverride = false;
    SceneObjectTools::Reinvoke(Object().Owner(), {this, &GameEventLeaderboardPanel::EnableDrag},
                               SettlingSeconds);
}

}  // namespace bingo
