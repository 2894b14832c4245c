#pragma once
#include <optional>
#include <string>
#include <vector>

namespace bingo {

// The social network, as the game's services need it. They know it as the provider "Facebook". People are
// identified by their ids there. An unknown id has no name, friends or invitations.
class ISocialNetwork {
  public:
    using Ids = std::vector<std::string>;

    virtual ~ISocialNetwork() = default;
    virtual std::optional<std::string> FindOwner(std::string_view token) = 0;  // absent if forged or expired
    virtual std::string GetFirstName(std::string_view id) = 0;

    virtual Ids GetFriends(std::string_view id) = 0;    // who use the game
    virtual Ids GetInvitable(std::string_view id) = 0;  // who don't use the game yet

    virtual Ids GetInvited(std::string_view id) = 0;  // people invited by this person, once per invitation
    virtual Ids GetInviters(std::string_view id) = 0;
};

}  // namespace bingo
