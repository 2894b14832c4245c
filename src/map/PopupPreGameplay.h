#pragma once
#include "map/PopupBeforeMatch.h"
#include "map/board/LeaderboardScreen.h"
#include "match/MatchConfig.h"

namespace bingo {

// Shown before a match of the story, with the friends' board beside it.
class PopupPreGameplay : public PopupBeforeMatch {
  public:
    using PlayCallback = std::function<void(const MatchConfig&)>;
    void Init(std::int64_t roomId, PlayCallback callbackPlay, std::function<void()> callbackClose = {});

    void OnCardSelectButton(int cardNumber) override;
    void OnClickedClose();
    void OnBack() override { OnClickedClose(); }

    static constexpr std::int64_t ROOM_ID_INVALID = -1;
    std::int64_t RoomId = ROOM_ID_INVALID;  // that it shows

    Ref<LeaderboardScreen> Board;

  protected:
    void OnPush() override;
    void OnPop() override;

  private:
    std::optional<std::int64_t> GetEntryCost(int cardNumber) const override;

    std::int64_t _lastRoomId = 0;  // before it was shown
    std::int64_t _progress = 0;    // when it was shown
    PlayCallback _callbackPlay;
    std::function<void()> _callbackClose;
};

namespace BingoPopup {

// The popup before a match, from which it begins. Without a room it is the one that the player chose after
// the last match, else the same again.
PopupPreGameplay& ShowPreGameplay(std::int64_t roomId = -1);

}  // namespace BingoPopup

}  // namespace bingo
