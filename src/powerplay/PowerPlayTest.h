#pragma once
#include "behaviour/TreeTest.h"
#include "match/MatchTest.h"
#include "online/records/BnStart.h"
#include "online/records/BnStaticData.h"

namespace bingo {

// What ships: the power plays and their trees.
inline const BnStaticDataDto& StoredStaticData() {
    static const auto answer =
        FromJson<BnStartResponse>(ReadFile(SOURCE_DIR "/server/answers/BnStartResponse.json").value());
    return *answer.staticDataResponse->StaticData;
}

inline void AddStoredPowerPlays(TestMatch& match) {
    const BnStaticDataDto& data = StoredStaticData();
    match.PowerPlays.PowerPlays = data.bnPowerPlay;
    match.Behaviours.Init(data.bnBehaviour, data.bnBehaviourTree, "{}");
}

}  // namespace bingo
