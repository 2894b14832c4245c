#include "server/MatchRules.h"

#include <algorithm>
#include <set>

#include "online/records/BnCommon.h"
#include "server/social/Friends.h"

namespace bingo {
namespace {

constexpr std::int64_t MaxSlots = CharacterTeamDefines::TeamSlotQuantityMax;

const BnPowerPlayDto* FindPowerPlay(const Services& services, std::int64_t characterId) {
    return FindBy(services.Content->StaticData->bnPowerPlay, &BnPowerPlayDto::characterId, characterId);
}

// The team's power plays come first, then those that the room lends.
BnPowerPlayMeterDto FillMeter(Services& services, std::int64_t userId, BnPowerPlayMeterDto meter,
                              const List<std::int64_t>& characterIds) {
    const std::int64_t ownSlots = services.Items.Get(userId, BnItemDefId::TeamSlot).quantity;
    meter.UnlockedSlotCount = std::min(std::max(meter.UnlockedSlotCount, ownSlots), MaxSlots);

    std::vector<std::int64_t> ids;
    const auto add = [&](std::int64_t id) {
        if (std::ssize(ids) < meter.UnlockedSlotCount && std::ranges::count(ids, id) == 0)
            ids.push_back(id);
    };
    for (const std::int64_t characterId : characterIds)
        if (const BnPowerPlayDto* const powerPlay = FindPowerPlay(services, characterId))
            add(powerPlay->id);
    std::ranges::for_each(meter.PowerPlayIds, add);
    meter.PowerPlayIds = ids;
    return meter;
}

void DrawSeeds(Services& services, BnMatchMetaDto& meta) {
    const std::optional<int>& fixed = services.Options.MatchSeed;
    std::int64_t offset = 0;
    for (std::int32_t* const seed : {&meta.CardSeed1, &meta.CardSeed2, &meta.GameSeed1, &meta.GameSeed2}) {
        // Not 0: that half of a SyncRandom would stay 0.
        *seed = fixed ? static_cast<std::int32_t>(*fixed + offset) : services.Chance.Range(1, INT32_MAX);
        offset += 1000;
    }
}

constexpr int Squares = 25;

// Returns a score that no match can exceed. Counts every square with the best bonus and every bingo in the
// best place, as bingos can be bought, and multiplies this for combos and power plays.
double GetScoreCeiling(const DealtMatch& match) {
    constexpr int Bingos = 13, CombosAndPowerPlays = 10;
    const BnMatchTuningDto& tuning = match.Tuning;
    double bonus = 0, place = 1;
    for (const BnRoomBonusBallDto& row : tuning.BonusBall)
        bonus = std::max<double>(bonus, row.Quantity);
    for (const BnRoomBonusCardDto& row : tuning.BonusCard)
        bonus = std::max<double>(bonus, row.Quantity);
    for (const double factor : tuning.ScoreBingoPositions)
        place = std::max(place, factor);
    const double card = Squares * (tuning.ScoreDaub + bonus) + Bingos * place * tuning.ScoreBingo;
    return card * match.Meta.CardNumber * CombosAndPowerPlays;
}

// Returns how many of the item the game grants for a bonus. The other bonuses only help in the match.
double CountInBonus(std::int32_t bonus, std::int32_t quantity, std::int64_t itemDefId) {
    constexpr int Spins = 4, Treats = 10, Diamonds = 13, DiamondBag = 15, Gift = 2048;
    switch (bonus) {
        case Spins:
            return itemDefId == BnItemDefId::SPIN ? quantity : 0;
        case Treats:
            return itemDefId == BnItemDefId::TREATS ? quantity : 0;
        case Diamonds:
        case DiamondBag:
            return itemDefId == BnItemDefId::SOFT_CURRENCY ? quantity : 0;
        case Gift:
            return 1.0 / 3;  // a spin, treat or diamond
        default:
            return 0;
    }
}

}  // namespace

void DefineMatchTables(Database& db) {
    // AUTOINCREMENT, or a new match could get the id of a reported one.
    db.DefineTables("openMatches", {R"(
        CREATE TABLE openMatches (id INTEGER PRIMARY KEY AUTOINCREMENT, user INTEGER UNIQUE, meta TEXT,
                                  tuning TEXT))",
                                    // Players used to have one match. This table continues the old ids.
                                    R"(
        ALTER TABLE openMatches RENAME TO singleMatches;
        CREATE TABLE openMatches (id INTEGER PRIMARY KEY AUTOINCREMENT, user INTEGER, meta TEXT, tuning TEXT);
        CREATE INDEX openMatchesOfUser ON openMatches (user, id);
        INSERT INTO openMatches SELECT * FROM singleMatches;
        DELETE FROM sqlite_sequence WHERE name = 'openMatches';
        UPDATE sqlite_sequence SET name = 'openMatches' WHERE name = 'singleMatches';
        DROP TABLE singleMatches)"});
}

bool HasMovedOn(const Caller& user, std::int64_t progress) {
    return !user.Progress.empty() && user.Progress != std::to_string(progress);
}

bool IsOwnTeam(Services& services, std::int64_t userId, const List<std::int64_t>& characterIds) {
    const auto canPlay = [&](std::int64_t characterId) {
        const BnPowerPlayDto* const powerPlay = FindPowerPlay(services, characterId);
        const ItemInstanceDto character = services.Items.Get(userId, characterId);
        return powerPlay && !powerPlay->isPassive && character.quantity > 0 && character.level > 0;
    };
    std::vector<std::int64_t> members(characterIds.begin(), characterIds.end());
    std::erase(members, 0);  // an empty slot
    return std::ssize(characterIds) <= services.Items.Get(userId, BnItemDefId::TeamSlot).quantity &&
           std::set(members.begin(), members.end()).size() == members.size() &&
           std::ranges::all_of(members, canPlay);
}

DealtMatch OpenMatch(Services& services, std::int64_t userId, DealtMatch match,
                     const List<std::int64_t>& characterIds) {
    auto& [meta, tuning] = match;
    meta.Opponents = GetFriendIds(services, userId);
    DrawSeeds(services, meta);
    tuning.PowerPlayMeter = std::make_shared<BnPowerPlayMeterDto>(
        FillMeter(services, userId, *tuning.PowerPlayMeter, characterIds));
    meta.MatchId = *services.Db.One<std::int64_t>(
        "INSERT INTO openMatches (user, meta, tuning) VALUES (?, ?, ?) RETURNING id", userId, meta, tuning);
    services.Db.Run(
        "DELETE FROM openMatches WHERE id IN (SELECT id FROM openMatches WHERE user = ? ORDER BY id DESC "
        "LIMIT -1 OFFSET ?)",
        userId, MaxOpenMatches);
    return match;
}

std::optional<DealtMatch> FindMatch(Services& services, std::int64_t userId, std::int64_t matchId) {
    const auto open = services.Db.One<BnMatchMetaDto, BnMatchTuningDto>(
        "SELECT meta, tuning FROM openMatches WHERE user = ? AND id = ?", userId, matchId);
    if (!open)
        return std::nullopt;
    auto [meta, tuning] = *open;
    meta.MatchId = matchId;
    return DealtMatch{meta, tuning};
}

std::optional<DealtMatch> FindLastMatch(Services& services, std::int64_t userId) {
    return FindMatch(
        services, userId,
        services.Db
            .One<std::int64_t>("SELECT id FROM openMatches WHERE user = ? ORDER BY id DESC LIMIT 1", userId)
            .value_or(0));
}

DealtMatch CloseMatch(Services& services, std::int64_t userId, BnMatchType type, std::int64_t matchId) {
    const std::optional<DealtMatch> match = FindMatch(services, userId, matchId);
    if (!match || match->Meta.Type != type)
        throw Refusal(ApplicationCode::MatchesInvalidMatch, "No such match is open");
    services.Db.Run("DELETE FROM openMatches WHERE id = ?", matchId);
    return *match;
}

BnMatchReportDto JudgeReport(const DealtMatch& match, const BnMatchReportDto* report) {
    const auto isSame = [](const BnReportRequirementDto& reported, const BnRequirementDto& asked) {
        return reported.Type == asked.Type && reported.Quantity == asked.Quantity;
    };
    if (!report || !std::ranges::equal(report->Requirements, match.Tuning.Requirements, isSame))
        throw Refusal(ApplicationCode::MatchesInvalidReport, "These are not the requirements of the match");
    if (report->Score < 0 || static_cast<double>(report->Score) > GetScoreCeiling(match))
        throw Refusal(ApplicationCode::MatchesInvalidReport, "The match has no such score");

    const std::int64_t stars =
        std::ranges::count_if(match.Tuning.StarThresholds, [&](int score) { return score <= report->Score; });
    const bool isWon = stars > 0 && std::ranges::all_of(report->Requirements, &BnReportRequirementDto::IsMet);
    return {.Outcome = isWon ? MatchOutcome::Win : MatchOutcome::Lose,
            .Score = report->Score,
            .StarEarned = stars,
            .Requirements = report->Requirements};
}

double CountFinds(const DealtMatch& match, std::int64_t itemDefId) {
    const auto average = [&](const auto& rows, auto chance) {
        double all = 0, finds = 0;
        for (const auto& row : rows) {
            all += row.*chance;
            finds += row.*chance * CountInBonus(row.Bonus, row.Quantity, itemDefId);
        }
        return all > 0 ? finds / all : 0;
    };
    const BnMatchTuningDto& tuning = match.Tuning;
    const double card = Squares * average(tuning.BonusCard, &BnRoomBonusCardDto::ChanceCard) +
                        tuning.BallNumber * average(tuning.BonusBall, &BnRoomBonusBallDto::ChanceBall);
    return card * match.Meta.CardNumber;  // a mystery ball gives its bonus on each card
}

TxOutput PayReward(Services& services, std::int64_t userId, const ItemAmounts& reward) {
    std::vector<ItemChange> gains;
    for (const auto& [itemDefId, quantity] : reward)
        if (quantity > 0 && services.Items.Get(userId, itemDefId).quantity <
                                services.Content->FindItem(itemDefId)->maxQuantity)
            gains.push_back({itemDefId, quantity});
    return services.Items.Change(userId, gains);
}

}  // namespace bingo
