#include "match/OpponentsManager.h"

#include <algorithm>
#include <ranges>

namespace bingo {

void OpponentsManager::Init(const List<Text>& opponents, int playerNumber, int callPerOpponent,
                            const Text& ownFacebookUserId) {
    _callPerOpponent = callPerOpponent;
    _stranger.ZeltaUserId = -1;
    Deinit();
    _friends.reserve(opponents.size());  // _opponents points to its elements

    playerNumber = std::clamp(playerNumber, 0, PlayerNumberMax);
    for (const Text& id : std::views::take(opponents, playerNumber)) {
        const bool isKnown = std::ranges::any_of(
            _friends, [&](const SocialUser& other) { return other.FacebookUserId == id; });
        if (id.empty() || id == ownFacebookUserId || isKnown)
            continue;
        SocialUser& user = _friends.emplace_back();
        user.ZeltaUserId = -1;
        user.FacebookUserId = id;
        AddOpponent(user);
    }
    while (std::ssize(_opponents) < playerNumber)
        AddOpponent(_stranger);
}

void OpponentsManager::Deinit() {
    _callQueue.Clear();
    _opponents.clear();
    _friends.clear();
}

void OpponentsManager::AddOpponent(const ISocialUser& user) {
    _callQueue.Add(static_cast<int>(_opponents.size()), DrawPriority());
    _opponents.push_back({&user});
}

const ISocialUser& OpponentsManager::GetSocialUserForAction() {
    const auto next = _callQueue.TryExtractMin();
    if (!next)
        return _stranger;
    Opponent& opponent = _opponents[next->Value];
    if (++opponent.CallCount < _callPerOpponent)
        _callQueue.Add(next->Value, DrawPriority());
    return *opponent.User;
}

}  // namespace bingo
