#pragma once
#include "platform/sdk/NeighbourRecords.h"
#include "platform/sdk/SocialSdk.h"
#include "server/Services.h"

namespace bingo {

// The stand-in social network: who is there, who is logged in, and what they have sent. Its people are in
// content/services/neighbours.json, and all are friends of each other. It knows nothing of the game's
// accounts.
class Neighbours : public ISocialNetwork {
  public:
    using People = std::vector<const ServerNeighbour*>;
    struct Sent {
        std::int64_t Id = 0;
        bool IsRequest = false;  // or a post
        std::string From;
        Date Time;
        neighbours::Message Message;
    };

    explicit Neighbours(Services& services);
    static Neighbours& Of(Services& services) { return dynamic_cast<Neighbours&>(*services.Network); }

    std::optional<std::string> FindOwner(std::string_view token) override;
    std::string GetFirstName(std::string_view id) override;
    Ids GetFriends(std::string_view id) override { return GetOthers(id, true); }
    Ids GetInvitable(std::string_view id) override { return GetOthers(id, false); }
    Ids GetInvited(std::string_view id) override;
    Ids GetInviters(std::string_view id) override;

    const ServerNeighbour* Find(std::string_view id) const;  // null for a stranger
    bool UsesGame(const ServerNeighbour& person);

    neighbours::Login LogIn(std::string_view seatId);  // refuses all others
    void LogOut(std::string_view token);

    People GetRecipients(std::string_view senderId,
                         const neighbours::Message& message);  // refuses a stranger
    Sent Send(const std::string& senderId, bool isRequest, neighbours::Message message);
    std::vector<Sent> GetSent();  // the latest first

  private:
    Ids GetOthers(std::string_view id, bool usesGame);

    Database& _db;
    const Clock& _clock;
    const List<ServerNeighbour>& _people;
};

// Residents.cpp: gives an account and scores to those who play by themselves and have none yet. Until
// somebody has logged in at the network nobody needs them.
void SettleResidents(Services& services);
// 1 is the first threshold, and 2.5 is halfway from the second to the third. The last step goes on.
std::int64_t GetResidentScore(const ServerRoom& room, double stars);

// What a login at the network comes to, for a seat by its name. Tests need no dialog with it.
AccessToken SignIn(Services& services, std::string_view seatName);

// NeighboursPage.cpp: all that was sent, in HTML.
std::string DrawNeighboursPage(Neighbours& network);

}  // namespace bingo
