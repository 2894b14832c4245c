#include "map/board/LeaderboardScreen.h"

#include <cmath>

#include "app/RequirementEvent.h"
#include "app/assets/SceneObjectPool.h"
#include "app/settings/BingoPreferences.h"
#include "app/settings/ServiceConfig.h"
#include "gifting/service/ServiceGifting.h"
#include "map/board/ServiceLeaderboard.h"
#include "online/clients/StaticData.h"
#include "online/records/Match.h"
#include "online/records/UserDto.h"
#include "player/BingoOnlineManager.h"
#include "player/ServiceCoppa.h"
#include "player/User.h"
#include "social/invite/SocialPrompts.h"
#include "social/people/ServiceSocialUser.h"

namespace bingo {

FIELDS(LeaderboardScreen, grid, DragPanel, PanelScore, PanelInvite, PanelConnect, ConnectIcons, ButtonInvite,
       PanelFew, CALL(SelectLinkFacebook))

namespace {

constexpr auto MatchType = BnMatchType::MatchStandard;

int GetLimit() {
    return BingoService::Config->QueryAsJson("Leaderboard_Limit", 10);
}

std::int64_t GetUserId(const LeaderboardEntry& entry) {
    return entry.userInfo ? FromText<std::int64_t>(entry.userInfo->id).value_or(0) : 0;
}

// Limits the score, since a float can exceed the range of an integer.
std::int64_t GetScore(const LeaderboardEntry& entry) {
    return std::int64_t(std::fmin(std::fmax(entry.statValue, -1e18F), 1e18F));
}

std::optional<SocialUser> GetPlayer() {
    return BingoService::SocialUser->GetVerifiedFriend(BingoService::User->GetZeltaUserId());
}

// Returns the place of an entry. Of equal scores, the later one in the response ranks higher.
Standing GetStanding(const Leaderboard& board, const LeaderboardEntry& entry) {
    const auto above = std::ranges::count_if(board.entries, [&](const LeaderboardEntry& other) {
        return other.statValue > entry.statValue || (other.statValue == entry.statValue && &other > &entry);
    });
    return {BingoService::SocialUser->GetVerifiedFriend(GetUserId(entry)), GetScore(entry), int(above) + 1};
}

// Returns the player and the friends, best first. A stranger takes up a place, but gets no row.
std::vector<Standing> RankFriends(const Leaderboard& board) {
    std::vector<Standing> standings;
    for (const LeaderboardEntry& entry : board.entries)
        if (const Standing standing = GetStanding(board, entry); standing.User)
            standings.push_back(standing);
    std::ranges::sort(standings, {}, &Standing::Position);
    return standings;
}

// Ranks the characters by invented scores, from just above the first star to well above the last. Each room
// keeps its order.
std::vector<Standing> RankCharacters(std::int64_t roomId, const Leaderboard* board) {
    BingoService::SocialUser->LoadCharacterAvatars();
    std::vector<SocialUser> characters = BingoService::SocialUser->GetSocialUsersCharacter();
    SystemRandom random(static_cast<int>(roomId));
    Shuffle(characters, random);

    const auto* const tuning = BingoService::Data->GetRoomTuningById(roomId);
    const auto stars =
        tuning && !tuning->starThresholds.empty() ? FromJson<List<int>>(tuning->starThresholds) : List<int>();
    const int count = stars.empty() ? 0 : int(characters.size());
    const bool hasScore = board && !board->entries.empty();
    std::vector<Standing> standings;
    int above = 0;  // characters ahead of the player
    for (int i = 0; i < count; ++i) {
        const int step = (2 * stars.back() - stars.front()) / count;
        const float score = float(stars.front()) * 1.1F + float(step * (count - 1 - i));
        standings.push_back({characters[std::size_t(i)], std::int64_t(score)});
        above += hasScore && score >= board->entries.front().statValue;
    }
    if (hasScore)
        standings.insert(standings.begin() + above, {GetPlayer(), GetScore(board->entries.front())});
    for (int position = 0; Standing & standing : standings)
        standing.Position = ++position;
    return standings;
}

}  // namespace

LeaderboardScreen::FriendState LeaderboardScreen::GetFriendState() {
    return {IsLinkedWithNetwork(), BingoService::SocialUser->GetSocialUsersVerified().size()};
}

void LeaderboardScreen::Init(std::int64_t roomId, const BnMatchReportResponse* report) {
    _feat.reset();
    _roomId = roomId;
    _openedSeconds = Object().Owner().Time.RealTime();
    Load(report ? std::optional(*report) : std::nullopt);
}

void LeaderboardScreen::Deinit() {
    _roomId = 0;
    _feat.reset();
    ++_load;
    BingoService::Gifting->Controller.ExecutePendingCommands();
}

void LeaderboardScreen::RefreshItems() {
    for (const Ref<LeaderboardItem>& row : _rows)
        row->RefreshGiftingState();
}

void LeaderboardScreen::SelectLinkFacebook() {
    BingoPopup::ShowSocialConnect();
}

void LeaderboardScreen::OnFixedStep() {
    constexpr double BragSeconds = 1.5;
    if (_roomId == 0 || !Ref(Object().FindAbove<Popup>())->IsOnTop())
        return;
    if (_friendState != GetFriendState())
        Load({});
    RefreshItems();  // gifts may have been queued or sent meanwhile
    if (_feat && Object().Owner().Time.RealTime() >= _openedSeconds + BragSeconds)
        BingoPopup::Show<PopupLeaderboardBrag>(
            [feat = *std::exchange(_feat, {})](PopupLeaderboardBrag& popup) { popup.Init(feat); });
}

void LeaderboardScreen::Load(std::optional<BnMatchReportResponse> report) {
    const int load = ++_load;
    _friendState = GetFriendState();
    const auto [isLinked, friendCount] = _friendState;
    const bool isChild = BingoService::Coppa->IsAgeRestricted();
    PanelScore->SetActive(isLinked || isChild);
    PanelConnect->SetActive(!isLinked && !isChild);
    PanelInvite->SetActive(isLinked && !isChild && friendCount == 0);
    ButtonInvite->SetActive(!isChild);
    ShowRows({});
    if (!isLinked && !isChild)
        return RotateConnectIcon();

    List<Text> userIds;
    if (!isChild)
        for (const SocialUser& user : BingoService::SocialUser->GetSocialUsersVerified())
            userIds.push_back(std::to_string(user.ZeltaUserId));
    userIds.push_back(std::to_string(BingoService::User->GetZeltaUserId()));

    // The client caches a board by room and match type, whichever users were requested.
    BnLeaderboardClient& client = *BingoService::Online->Client.LeaderboardClient;
    if (!std::ranges::equal(std::exchange(_userIds, userIds), userIds))
        client.Reset();
    if (report)
        client.UnsetEntry(ToText(MatchType), _roomId);

    const auto show = [self = Ref(this), load, isChild, report](const Leaderboard* board) {
        if (!self || self->_load != load)
            return;
        if (isChild)
            return self->ShowRows(RankCharacters(self->_roomId, board));
        if (!board || board->entries.empty())
            return self->PanelInvite->SetActive(true);
        self->ShowRows(RankFriends(*board));
        if (report)
            self->CheckBrag(*board, *report);
    };
    BingoService::Leaderboard->GetLeaderboardForRoom(
        _roomId, userIds, MatchType, GetLimit(),
        [show](const LeaderboardsByMapResponse& response) {
            show(ServiceLeaderboard::GetLeaderboardForMatchType(response, MatchType));
        },
        [show, isChild] {
            if (isChild)
                show(nullptr);
        });
}

void LeaderboardScreen::RotateConnectIcon() {
    constexpr auto Key = "LeadboardScreen_ConnectLastIconIndex";
    const auto icons = ConnectIcons->Children();
    const int last = BingoService::Preferences->Get<int>(Key);
    const int shown = last >= 0 && last < std::ssize(icons) - 1 ? last + 1 : 0;
    BingoService::Preferences->Set(Key, shown);
    for (int index = 0; const auto& icon : icons)
        icon->SetActive(index++ == shown);
}

void LeaderboardScreen::ShowRows(const std::vector<Standing>& standings) {
    const std::size_t count = std::min(standings.size(), std::size_t(std::max(GetLimit(), 0)));
    if (_rows.size() < count)
        BingoService::Pool->SafeSetObjectClones(_rows, "LeaderboardItem", count, grid->Object());
    for (std::size_t i = 0; i < _rows.size(); ++i) {
        _rows[i]->Object().SetActive(i < count);
        if (i < count)
            _rows[i]->Initialize(standings[i]);
    }
    PanelFew->SetActive(AreFew(count) && !PanelInvite->IsSelfActive());
    RefreshItems();
    grid->Reposition();
    DragPanel->ResetPosition();
}

void LeaderboardScreen::CheckBrag(const Leaderboard& board, const BnMatchReportResponse& response) {
    if (!response.Report || response.Report->Outcome != MatchOutcome::Win)
        return;
    PopupLeaderboardBrag::Feat feat{.RoomId = response.RoomId,
                                    .Player = {GetPlayer(), response.Report->Score}};
    for (const LeaderboardEntry& entry : board.entries) {
        const Standing standing = GetStanding(board, entry);
        if (GetUserId(entry) == BingoService::User->GetZeltaUserId()) {
            feat.Player.Position = standing.Position;
        } else if (standing.Score >= response.ScorePrevious && standing.Score < feat.Player.Score &&
                   entry.reportInfo && entry.reportInfo->outcome == MatchOutcome::Win) {
            feat.Friend = standing;
            ++feat.FriendsOutRanked;
        }
    }
    if (feat.FriendsOutRanked == 0)
        return;
    if (feat.Player.Position == 0)  // the player isn't on the board yet
        feat.Player.Position = feat.Friend.Position++;
    RequirementEvent::Send(*BingoService::EventBus, BnRequirementType::GetHigherScore, 1);
    _feat = feat;
}

}  // namespace bingo
