#include "tools/tuning/BingoFlowGameplayTuning.h"

#include <fmt/format.h>

#include <algorithm>
#include <iostream>
#include <stdexcept>

#include "app/BingoService.h"
#include "foundation/fields/Convert.h"
#include "foundation/saving/Files.h"
#include "tools/tuning/BingoTuningStatistics.h"

namespace bingo {

FIELDS(BingoTuningConfigRun, RoomId, CardNumber, RunCount)
FIELDS(BingoTuningConfig, Runs)

namespace {

std::string Read(const std::filesystem::path& file) {
    if (auto text = ReadFile(file))
        return *std::move(text);
    throw std::runtime_error("There is no file " + file.string());
}

template <class Record>
std::vector<Record> LoadData(const std::filesystem::path& file) {
    return FromCsv<Record>(Read(file), {.File = file, .OffsetColumn = 1, .OffsetRow = 2});
}

template <class Record>
const Record& FindFirst(const std::vector<Record>& table, std::int64_t Record::* member, std::int64_t value,
                        const char* what) {
    const auto found = std::ranges::find(table, value, member);
    if (found == table.end())
        throw std::runtime_error(fmt::format("Room {} has no row in the table of {}", value, what));
    return *found;
}

}  // namespace

void BingoFlowGameplayTuning::Load(const std::string& runPath, const std::string& csvPath) {
    const std::string runs = Read(runPath);
    try {
        Config = FromJson<BingoTuningConfig>(runs);
    } catch (const std::exception& error) {
        throw std::runtime_error(runPath + ": " + error.what());
    }
    const std::filesystem::path folder = csvPath;
    Tables.BnSetting = LoadData<BnSettingEntityDto>(folder / "bnSetting.csv");
    Tables.BnRoom = LoadData<BnRoomEntityDto>(folder / "bnRoom.csv");
    Tables.BnRoomRequirement = LoadData<BnRoomRequirementEntityDto>(folder / "bnRoomRequirement.csv");
    Tables.BnRoomDifficultyCurve =
        LoadData<BnRoomDifficultyCurveEntityDto>(folder / "bnRoomDifficultyCurve.csv");
}

Routine<> BingoFlowGameplayTuning::Do() {
    CurrentRun = 0;
    co_await NextStep();
    for (const BingoTuningConfigRun& run : Config.Runs) {
        PlayRun(run);
        ++CurrentRun;
    }
}

void BingoFlowGameplayTuning::PlayRun(const BingoTuningConfigRun& run) {
    std::cout << fmt::format("-- run {} of {} => {}\n", CurrentRun + 1, Config.Runs.size(), ToJson(run));
    const BnMatchStartResponse match =
        CreateMatchResponse(run.RoomId, run.CardNumber, BingoDefines::BallNumber);
    BnMatchMetaDto& meta = *match.Meta;
    BingoTuningStatistics statistics(*BingoService::Game);
    SystemRandom random;

    for (int i = 1; i <= run.RunCount; ++i) {
        std::cout << fmt::format("-- run {} of {} match {} of {}\n", CurrentRun + 1, Config.Runs.size(), i,
                                 run.RunCount);
        for (std::int32_t* const seed : {&meta.CardSeed1, &meta.CardSeed2, &meta.GameSeed1, &meta.GameSeed2})
            *seed = random.Range(0, 65536);
        PlayMatch(*BingoService::Game, match.Meta, match.Tuning);
        statistics.HandleGameEnd();
        ++CurrentMatch;
    }
    statistics.Save(fmt::format("results-{}-c{}-{}.csv", run.RoomId, run.CardNumber, run.RunCount));
}

void BingoFlowGameplayTuning::PlayMatch(BingoGame& game, std::shared_ptr<const BnMatchMetaDto> meta,
                                        std::shared_ptr<const BnMatchTuningDto> tuning) {
    game.InitGameplay(std::move(meta), std::move(tuning));
    BingoService::EventBus->Send(OnGameplayInit{game});
    game.BallHopper.TimeAfterBall = game.BallHopper.TimeBetweenBalls;
    game.IsDaubing = true;
    do {
        game.PullBall();
        game.BlockerManager.Tick();
        game.BingoGameInput.Step();
        game.DaubingTool.DaubSquaresCalled();
        game.DaubingTool.BingoAllCards();
    } while (!game.ObjectivesManager.IsCompletedBingo() && game.BallHopper.HasBalls());
    game.IsDaubing = false;
}

BnMatchStartResponse BingoFlowGameplayTuning::CreateMatchResponse(std::int64_t roomId, int cardNumber,
                                                                  int ballNumber) const {
    const BnRoomEntityDto& room = FindFirst(Tables.BnRoom, &BnRoomEntityDto::id, roomId, "rooms");
    const BnRoomRequirementEntityDto& requirement =
        FindFirst(Tables.BnRoomRequirement, &BnRoomRequirementEntityDto::bnRoom_id, room.id, "requirements");

    BnMatchMetaDto meta;
    meta.RoomId = roomId;
    meta.ChapterId = room.bnChapter_id;
    meta.CardNumber = cardNumber;

    BnMatchTuningDto tuning;
    tuning.BallNumber = ballNumber;
    tuning.Requirements = {{requirement.requirement, requirement.type, requirement.quantity}};
    tuning.DistributionBingo = tuning.DistributionObjective = std::vector<std::int32_t>(ballNumber);
    tuning.StarThresholds = {0, 0, 0};
    tuning.ScoreBingo = 500;
    tuning.ScoreDaub = 50;
    tuning.PlayerNumber = 9999;
    tuning.PowerPlayMeter = std::make_shared<BnPowerPlayMeterDto>(
        BnPowerPlayMeterDto{.CurrencyMeter = 18, .CurrencyPurchase = 13});
    tuning.BonusBall = {{.ChanceBall = 1}};
    tuning.BonusCard = {{.ChanceCard = 1}};
    tuning.HopperSpeed = Clock::StepSeconds;

    return {.Result = BnMatchStartResult::SUCCESS,
            .Meta = std::make_shared<BnMatchMetaDto>(meta),
            .Tuning = std::make_shared<BnMatchTuningDto>(tuning)};
}

}  // namespace bingo
