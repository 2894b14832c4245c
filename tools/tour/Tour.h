#pragma once
#include <vector>

#include "main/Trial.h"
#include "tools/tour/Visitor.h"

namespace bingo {

// A part of the tour through every screen and popup. It begins with an empty data folder, a new server and a
// game that has just been launched with this trial.
struct Leg {
    std::string Name;
    bingo::Trial Trial;
    void (*Walk)(Visitor& visitor);
};

// Returns all legs. The first is the longest: a player in room 30, with friends, mail, an event and a sale.
// It can be walked again without a restart.
const std::vector<Leg>& GetTour();

// The visits of the first leg. Each starts and ends on the map.
void Connect(Visitor& visitor);  // to the social network, unless connected
void VisitOptions(Visitor& visitor);
void VisitStore(Visitor& visitor);
void VisitOffers(Visitor& visitor);
void VisitCollection(Visitor& visitor);
void VisitFriends(Visitor& visitor);
void VisitRewards(Visitor& visitor);
void VisitMatch(Visitor& visitor);
void VisitEvent(Visitor& visitor);
void VisitNotices(Visitor& visitor);

}  // namespace bingo
