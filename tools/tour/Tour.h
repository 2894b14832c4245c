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

// The first is the longest: that of a player in room 30, with friends, mail, an event and a sale. It can be
// walked again where it has ended.
const std::vector<Leg>& GetTour();

// Its parts, each from the story's map and back to it.
void Connect(Visitor& visitor);  // to the network, unless he is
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
