#pragma once
#include "map/board/LeaderboardItem.h"
#include "online/records/BnMatch.h"
#include "platform/widgets/Layout.h"
#include "platform/widgets/Scrolling.h"

namespace bingo {

struct Leaderboard;

// The leaderboard next to the popups of a room. It ranks the player among friends, or a child among the
// characters; a guest sees an offer to connect. It updates if an account is linked while it is open.
class LeaderboardScreen : public Component {
  public:
    void Init(std::int64_t roomId, const BnMatchReportResponse* report = nullptr);
    void Deinit();  // when its popup closes: sends queued gifts, and ignores late responses
    void RefreshItems();
    void SelectLinkFacebook();
    void OnFixedStep() override;

    Ref<Grid> grid;
    Ref<ScrollView> DragPanel;
    Ref<SceneObject> PanelScore, PanelInvite, PanelConnect, ConnectIcons, ButtonInvite;
    Ref<SceneObject> PanelFew;  // shown below a few rows, to fill the board
    static constexpr bool AreFew(std::size_t rowCount) { return rowCount > 0 && rowCount <= 3; }

  private:
    // Whether the account is linked, and the number of friends.
    using FriendState = std::pair<bool, std::size_t>;
    static FriendState GetFriendState();

    void Load(std::optional<BnMatchReportResponse> report);
    void RotateConnectIcon();
    void ShowRows(const std::vector<Standing>& standings);
    void CheckBrag(const Leaderboard& board, const BnMatchReportResponse& response);

    std::int64_t _roomId = 0;  // 0 while it is closed
    int _load = 0;             // the number of the last request; only its response counts
    FriendState _friendState;  // at the last load
    List<Text> _userIds;       // of the last request
    std::vector<Ref<LeaderboardItem>> _rows;
    std::optional<PopupLeaderboardBrag::Feat> _feat;  // waits until the stars have landed
    double _openedSeconds = 0;
};

}  // namespace bingo
