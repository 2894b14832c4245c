#pragma once
#include <string>
#include <vector>

#include "foundation/Routine.h"
#include "match/BingoGame.h"

namespace bingo {

struct BingoTuningConfigRun {
    std::int32_t RoomId = 0;
    std::int32_t CardNumber = 0;
    std::int32_t RunCount = 0;  // number of matches
};
struct BingoTuningConfig {
    List<BingoTuningConfigRun> Runs;
};

// The tables of settings and rooms, as the services export them.
struct BnDtoEntityCache {
    std::vector<BnSettingEntityDto> BnSetting;
    std::vector<BnRoomEntityDto> BnRoom;
    std::vector<BnRoomRequirementEntityDto> BnRoomRequirement;
    std::vector<BnRoomDifficultyCurveEntityDto> BnRoomDifficultyCurve;
};

// Plays many matches without a display, and writes the statistics of each run to a file.
class BingoFlowGameplayTuning {
  public:
    void Load(const std::string& runPath, const std::string& csvPath);  // throws if a file isn't valid
    Routine<> Do();

    int CurrentRun = 0;    // finished runs
    int CurrentMatch = 0;  // finished matches, in all runs
    BingoTuningConfig Config;
    BnDtoEntityCache Tables;

    // Returns what the services would respond for a room in which only cards and balls matter.
    BnMatchStartResponse CreateMatchResponse(std::int64_t roomId, int cardNumber, int ballNumber) const;

    // Plays one match, until the objective has all its bingos or no ball is left. The player misses nothing:
    // daubs and bingos follow each ball at once.
    static void PlayMatch(BingoGame& game, std::shared_ptr<const BnMatchMetaDto> meta,
                          std::shared_ptr<const BnMatchTuningDto> tuning);

  private:
    void PlayRun(const BingoTuningConfigRun& run);
};

}  // namespace bingo
