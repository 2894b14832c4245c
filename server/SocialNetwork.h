#pragma once
#include <optional>
#include <string>
#include <vector>

namespace bingo {

// All that the game's services ask of the social network, which they know as the provider "Facebook". People
// are named by their ids there; one whom it doesn't know has no name, friends or invitations.
class ISocialNetwork {
  public:
    using Ids = std::vector<std::string>;

    virtual ~ISocialNetwork() = default;
    virtual std::optional<std::string> FindOwner(std::string_view token) = 0;  // none: forged or expired
    virtual std::string GetFirstName(std::string_view id) = 0;

    virtual Ids GetFriends(std::string_view id) = 0;    // who use the game
    virtual Ids GetInvitable(std::string_view id) = 0;  // his other friends

    virtual Ids GetInvited(std::string_view id) = 0;  // by him, each as often as he was asked
    virtual Ids GetInviters(std::string_view id) = 0;
};

}  // namespace bingo
