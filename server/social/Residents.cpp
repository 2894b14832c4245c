// The people of the network who play the game by themselves.
#include <algorithm>

#include "online/records/ExternalIdentity.h"
#include "server/social/Friends.h"
#include "server/social/Neighbours.h"

namespace bingo {
namespace {

constexpr std::int32_t UsualCardNumber = 2;

// 1 is the first threshold, and 2.5 lies half-way from the second to the third. The last step goes on.
std::int64_t GetScore(const List<std::int32_t>& thresholds, double stars) {
    const int step = std::clamp(int(stars), 0, int(thresholds.size()) - 1);
    const double from = step > 0 ? thresholds[step - 1] : 0;
    return std::llround((from + (stars - step) * (thresholds[step] - from)) / 10) * 10;
}

void Settle(Services& services, const ServerNeighbour& person) {
    const std::int64_t userId = services.Users.Create().Id;
    services.Identities.Link(userId, ExternalIdentityProvider::Facebook, person.Id);

    BnUserDto record = services.Users.GetRecord(userId);
    for (const ServerRoom& room : services.Content->Rooms) {
        if (room.Id > person.UpToRoom.value_or(room.Id) || room.Matches.empty())
            break;
        const auto usual = room.Matches.find(UsualCardNumber);
        const BnMatchTuningDto& match = (usual != room.Matches.end() ? usual : room.Matches.begin())->second;
        EnterScore(services, userId, room.Id, GetScore(match.StarThresholds, person.Stars),
                   person.Stars >= 1 ? MatchOutcome::Win : MatchOutcome::Lose);
        record.level = room.Id;
        ++record.gamesPlayed;
    }
    services.Users.SaveRecord(record);
}

}  // namespace

void SettleResidents(Services& services) {
    services.Db.Transact([&] {
        for (const ServerNeighbour& person : services.Content->Tables.Neighbours)
            if (person.Role != NeighbourRole::Seat && Neighbours::Of(services).UsesGame(person) &&
                !services.Identities.FindUser(ExternalIdentityProvider::Facebook, person.Id))
                Settle(services, person);
    });
}

}  // namespace bingo
