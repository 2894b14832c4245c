#pragma once
#include <vector>

#include "app/ISocialUser.h"
#include "foundation/Random.h"
#include "foundation/containers/PriorityQueue.h"

namespace bingo {

// Who plays against the player: friends whom the service names, and strangers.
class OpponentsManager {
  public:
    static constexpr int PlayerNumberMax = 128;

    void Init(const List<Text>& opponents, int playerNumber, int callPerOpponent,
              const Text& ownFacebookUserId);
    void Deinit();  // no call of theirs may be pending

    // Who calls next. Each does so at most callPerOpponent times; then there are only strangers.
    const ISocialUser& GetSocialUserForAction();

  private:
    void AddOpponent(const ISocialUser& user);
    int DrawPriority() { return _random.Range(1'000'000); }

    struct Opponent {
        const ISocialUser* User;
        int CallCount = 0;
    };
    int _callPerOpponent = 0;
    SocialUser _stranger;  // stands for all of them
    std::vector<SocialUser> _friends;
    std::vector<Opponent> _opponents;
    PriorityQueue<int> _callQueue{PlayerNumberMax};  // of indices
    SystemRandom _random;  // unlike all else in a match: who calls need not be the same again
};

}  // namespace bingo
