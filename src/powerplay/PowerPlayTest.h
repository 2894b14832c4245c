#pragma once
#include "behaviour/TreeTest.h"
#include "match/MatchTest.h"
#include "server/ServerContent.h"

namespace bingo {

// The static data that ships, with the power plays and their trees.
inline const BnStaticDataDto& StoredStaticData() {
    return *ServerContent::Shipped()->StaticData;
}

inline void AddStoredPowerPlays(TestMatch& match) {
    const BnStaticDataDto& data = StoredStaticData();
    match.PowerPlays.PowerPlays = data.bnPowerPlay;
    match.Behaviours.Init(data.bnBehaviour, data.bnBehaviourTree, "{}");
}

}  // namespace bingo
