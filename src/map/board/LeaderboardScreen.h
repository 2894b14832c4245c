#pragma once
#include "map/board/LeaderboardItem.h"
#include "online/records/BnMatch.h"
#include "platform/widgets/Layout.h"
#include "platform/widgets/Scrolling.h"

namespace bingo {

struct Leaderboard;

// The board beside the popups of a room: the player among his friends, a child among the characters, and for
// a guest the offer to connect. It follows a link that is made while it is open.
class LeaderboardScreen : public Component {
  public:
    void Init(std::int64_t roomId, const BnMatchReportResponse* report = nullptr);
    void Deinit();  // its popup closes: his gifts leave, and what is on its way counts no more
    void RefreshItems();
    void SelectLinkFacebook();
    void OnFixedStep() override;

    Ref<Grid> grid;
    Ref<ScrollView> DragPanel;
    Ref<SceneObject> PanelScore, PanelInvite, PanelConnect, ConnectIcons, ButtonInvite;
    Ref<SceneObject> PanelFew;  // below a few rows, which leave most of the board bare
    static constexpr bool AreFew(std::size_t rowCount) { return rowCount > 0 && rowCount <= 3; }

  private:
    using Circle = std::pair<bool, std::size_t>;  // whether he is linked, and how many friends he has
    static Circle GetCircle();

    void Load(std::optional<BnMatchReportResponse> report);
    void RotateConnectIcon();
    void ShowRows(const std::vector<Standing>& standings);
    void CheckBrag(const Leaderboard& board, const BnMatchReportResponse& response);

    std::int64_t _roomId = 0;  // 0 while it is closed
    int _load = 0;             // only the answer to the latest counts
    Circle _circle;            // that it shows
    List<Text> _userIds;       // that it last asked for
    std::vector<Ref<LeaderboardItem>> _rows;
    std::optional<PopupLeaderboardBrag::Feat> _feat;  // waits until the stars have landed
    double _openedSeconds = 0;
};

}  // namespace bingo
