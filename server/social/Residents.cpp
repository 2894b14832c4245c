// The accounts and scores of simulated players.
#include <algorithm>

#include "online/records/ExternalIdentity.h"
#include "server/gifts/Gifts.h"
#include "server/social/Friends.h"
#include "server/social/Neighbours.h"

namespace bingo {
namespace {

void Settle(Services& services, const ServerNeighbour& person) {
    const std::int64_t userId = services.Users.Create().Id;
    services.Identities.Link(userId, ExternalIdentityProvider::Facebook, person.Id);

    BnUserDto record = services.Users.GetRecord(userId);
    for (const ServerRoom& room : services.Content->Rooms) {
        if (room.Id > person.UpToRoom.value_or(room.Id) || room.Matches.empty())
            break;
        EnterScore(services, userId, room.Id, GetResidentScore(room, person.Stars),
                   person.Stars >= 1 ? MatchOutcome::Win : MatchOutcome::Lose);
        record.level = room.Id;
        ++record.gamesPlayed;
    }
    services.Users.SaveRecord(record);
    GiveInvitationGifts(services, userId);
}

}  // namespace

std::int64_t GetResidentScore(const ServerRoom& room, double stars) {
    constexpr std::int32_t UsualCardNumber = 2;
    if (room.Matches.empty())
        return 0;
    const auto usual = room.Matches.find(UsualCardNumber);
    const List<std::int32_t>& thresholds =
        (usual != room.Matches.end() ? usual : room.Matches.begin())->second.StarThresholds;

    const int step = std::clamp(int(stars), 0, int(thresholds.size()) - 1);
    const double from = step > 0 ? thresholds[step - 1] : 0;
    return std::llround((from + (stars - step) * (thresholds[step] - from)) / 10) * 10;
}

void SettleResidents(Services& services) {
    services.Db.Transact([&] {
        for (const ServerNeighbour& person : services.Content->Tables.Neighbours)
            if (person.Role != NeighbourRole::Seat && Neighbours::Of(services).UsesGame(person) &&
                !services.Identities.FindUser(ExternalIdentityProvider::Facebook, person.Id))
                Settle(services, person);
    });
}

}  // namespace bingo
