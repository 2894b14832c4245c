#pragma once
#include <string>
#include <vector>

#include "foundation/Routine.h"
#include "match/BingoGame.h"

namespace bingo {

struct BingoTuningConfigRun {
    std::int32_t RoomId = 0;
    std::int32_t CardNumber = 0;
    std::int32_t RunCount = 0;  // matches
};
struct BingoTuningConfig {
    List<BingoTuningConfigRun> Runs;
};

// The tables of rooms, as the services store them.
struct BnDtoEntityCache {
    std::vector<BnSettingEntityDto> BnSetting;
    std::vector<BnRoomEntityDto> BnRoom;
    std::vector<BnRoomRequirementEntityDto> BnRoomRequirement;
    std::vector<BnRoomDifficultyCurveEntityDto> BnRoomDifficultyCurve;
};

// Plays many matches of a room without anybody who watches, and writes what happened in them to a file for
// each run.
class BingoFlowGameplayTuning {
  public:
    void Load(const std::string& runPath, const std::string& csvPath);  // throws when there is a mistake
    Routine<> Do();

    int CurrentRun = 0;    // runs and matches that are done
    int CurrentMatch = 0;  // in all runs
    BingoTuningConfig Config;
    BnDtoEntityCache Tables;

    // What the services would answer for a room in which nothing but cards and balls decides.
    BnMatchStartResponse CreateMatchResponse(std::int64_t roomId, int cardNumber, int ballNumber) const;

    // One match from its first ball until the objectives are met or no ball is left, by a player who misses
    // nothing: each ball brings his daubs and bingos at once.
    static void PlayMatch(BingoGame& game, std::shared_ptr<const BnMatchMetaDto> meta,
                          std::shared_ptr<const BnMatchTuningDto> tuning);

  private:
    void PlayRun(const BingoTuningConfigRun& run);
};

}  // namespace bingo
