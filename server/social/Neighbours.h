#pragma once
#include "platform/sdk/NeighbourRecords.h"
#include "platform/sdk/SocialSdk.h"
#include "server/Services.h"

namespace bingo {

// The stand-in social network, with its logins and messages. Its people are in
// content/services/neighbours.json, and are all friends with each other. It knows nothing of the game's
// accounts.
class Neighbours : public ISocialNetwork {
  public:
    using People = std::vector<const ServerNeighbour*>;
    struct Sent {
        std::int64_t Id = 0;
        bool IsRequest = false;  // otherwise a post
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

    const ServerNeighbour* Find(std::string_view id) const;  // null if unknown
    bool UsesGame(const ServerNeighbour& person);

    neighbours::Login LogIn(std::string_view seatId);   // refuses all but seats
    neighbours::Login Renew(const std::string& token);  // of somebody who is logged in
    void LogOut(std::string_view token);

    People GetRecipients(std::string_view senderId,
                         const neighbours::Message& message);  // refuses unknown people
    Sent Send(const std::string& senderId, bool isRequest, neighbours::Message message);
    std::vector<Sent> GetSent();  // the latest first

  private:
    Ids GetOthers(std::string_view id, bool usesGame);

    Database& _db;
    const Clock& _clock;
    const List<ServerNeighbour>& _people;
};

// Residents.cpp: gives an account and scores to all simulated players who have none yet. Each login at the
// social network does this; a service that needs them earlier has to call it.
void SettleResidents(Services& services);
// Converts stars to a score: 1 is the first threshold, 2.5 is halfway from the second to the third. Beyond
// the last, scores rise at the same rate.
std::int64_t GetResidentScore(const ServerRoom& room, double stars);

// Logs in at the social network as the named seat, without a dialog.
AccessToken LogInAs(Services& services, std::string_view seatName);

// NeighboursPage.cpp: everything that was sent, in HTML.
std::string DrawNeighboursPage(Neighbours& network);

}  // namespace bingo
