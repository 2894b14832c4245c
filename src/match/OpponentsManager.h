#pragma once
#include <vector>

#include "app/ISocialUser.h"
#include "foundation/Random.h"
#include "foundation/containers/PriorityQueue.h"

namespace bingo {

// The player's opponents: friends named by the services, and strangers.
class OpponentsManager {
  public:
    static constexpr int PlayerNumberMax = 128;

    void Init(const List<Text>& opponents, int playerNumber, int callPerOpponent,
              const Text& ownFacebookUserId);
    void Deinit();  // clear pending calls, too: they point to opponents

    // Returns who calls next. Each opponent calls at most callPerOpponent times; then only strangers do.
    const ISocialUser& GetSocialUserForAction();

  private:
    void AddOpponent(const ISocialUser& user);
    int DrawPriority() { return _random.Range(1'000'000); }

    struct Opponent {
        const ISocialUser* User;
        int CallCount = 0;
    };
    int _callPerOpponent = 0;
    SocialUser _stranger;  // stands for all strangers
    std::vector<SocialUser> _friends;
    std::vector<Opponent> _opponents;
    PriorityQueue<int> _callQueue{PlayerNumberMax};  // indices into _opponents
    SystemRandom _random;  // who calls is the only thing in a match that needn't repeat
};

}  // namespace bingo
