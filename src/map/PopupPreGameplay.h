#pragma once
#include "map/PopupBeforeMatch.h"
#include "map/board/LeaderboardScreen.h"
#include "match/MatchConfig.h"

namespace bingo {

// The popup before a match of the story, with the friends' leaderboard next to it.
class PopupPreGameplay : public PopupBeforeMatch {
  public:
    using PlayCallback = std::function<void(const MatchConfig&)>;
    void Init(std::int64_t roomId, PlayCallback callbackPlay, std::function<void()> callbackClose = {});

    void OnCardSelectButton(int cardNumber) override;
    void OnClickedClose();
    void OnBack() override { OnClickedClose(); }

    static constexpr std::int64_t ROOM_ID_INVALID = -1;
    std::int64_t RoomId = ROOM_ID_INVALID;  // the room shown

    Ref<LeaderboardScreen> Board;

  protected:
    void OnPush() override;
    void OnPop() override;

  private:
    std::optional<std::int64_t> GetEntryCost(int cardNumber) const override;

    std::int64_t _lastRoomId = 0;  // ROOM_ID before the popup, restored if the player closes it
    std::int64_t _progress = 0;    // rooms won when the popup was shown
    PlayCallback _callbackPlay;
    std::function<void()> _callbackClose;
};

namespace BingoPopup {

// Shows the popup from which a match starts. Without a roomId, it shows the room chosen last, otherwise the
// one played last, otherwise room 1.
PopupPreGameplay& ShowPreGameplay(std::int64_t roomId = -1);

}  // namespace BingoPopup

}  // namespace bingo
