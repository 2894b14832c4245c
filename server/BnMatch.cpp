// The matches of the story: what a room costs, and what a win there brings. Also the batches that report
// matches.
#include <algorithm>

#include "online/records/BnBatch.h"
#include "online/records/BnEvent.h"
#include "online/records/BnStart.h"
#include "server/AllServices.h"
#include "server/MatchRules.h"
#include "server/Stakes.h"
#include "server/social/Friends.h"

namespace bingo {
namespace {

std::int64_t GetStarItem(std::int64_t roomId) {
    return BnItemDefIdOffset::STAR_OFFSET + roomId;
}

BnMatchStartResponse Start(Services& services, const BnMatchStartRequest& request, const Caller& user) {
    const ServerRoom* const room = services.Content->FindRoom(request.RoomId);
    const std::int64_t progress = services.Users.GetRecord(user.Id).level;
    const bool isOpen = services.Options.MatchSeed || request.RoomId <= progress + 1;
    if (!room || !isOpen || HasMovedOn(user, progress) || !room->Matches.contains(request.CardNumber))
        return {.Result = BnMatchStartResult::FAILURE_UNKNOWN};
    if (!IsOwnTeam(services, user.Id, request.CharacterIds))
        return {.Result = BnMatchStartResult::FAILURE_INVALID_POWERPLAY};

    // Uses only the changes of these lines, as BnTxProgramParser sets no usable bounds.
    std::vector<ItemChange> price;
    for (const ItemTxParamDto& line : room->Costs.at(request.CardNumber))
        price.push_back({line.in_ItemDef_id, line.outChangeQuantity});
    const TxOutput cost = services.Items.Change(user.Id, price);
    if (!Succeeded(cost))
        return {.Result = BnMatchStartResult::FAILURE_CANNOT_AFFORD};

    const BnMatchMetaDto meta{
        .RoomId = room->Id, .ChapterId = room->ChapterId, .CardNumber = request.CardNumber};
    const DealtMatch match =
        OpenMatch(services, user.Id, {meta, room->Matches.at(request.CardNumber)}, request.CharacterIds);
    Stakes::Keep(services, user, cost, match.Meta.MatchId);
    return {BnMatchStartResult::SUCCESS, std::make_shared<BnMatchMetaDto>(match.Meta),
            std::make_shared<BnMatchTuningDto>(match.Tuning), cost};
}

// Records a judged match, and pays its reward.
BnMatchReportResponse Book(Services& services, std::int64_t userId, const ServerRoom& room,
                           BnMatchReportDto report) {
    BnMatchReportResponse response{.Result = BnMatchReportResult::SUCCESS, .RoomId = room.Id};
    response.ScorePrevious =
        services.Db
            .One<std::int64_t>("SELECT score FROM bestScores WHERE user = ? AND room = ?", userId, room.Id)
            .value_or(0);
    report.StarStart = services.Items.Get(userId, GetStarItem(room.Id)).quantity;
    BnUserDto record = services.Users.GetRecord(userId);
    ++record.gamesPlayed;
    EnterScore(services, userId, room.Id, report.Score, report.Outcome);

    if (report.Outcome == MatchOutcome::Win) {
        const ItemAmounts& reward = room.Id > record.level ? room.FirstWin : room.LaterWin;
        record.level = std::max(record.level, room.Id);
        services.Db.Run("REPLACE INTO bestScores VALUES (?, ?, ?)", userId, room.Id,
                        std::max(report.Score, response.ScorePrevious));
        const std::int64_t newStars = std::max<std::int64_t>(report.StarEarned - report.StarStart, 0);
        response.TxOutputStar = services.Items.Change(userId, {{GetStarItem(room.Id), newStars}});
        response.TxOutputReward = PayReward(services, userId, reward);

        // This character comes with all the items for its rescue, so it is rescued at once.
        constexpr std::int64_t First = BnItemDefId::CharacterAutoRescue;
        if (reward.Find(First) && services.Items.Get(userId, First).level == 0)
            response.TxOutputRescue = services.Items.Run(userId, First);
    }
    services.Users.SaveRecord(record);
    response.Report = std::make_shared<BnMatchReportDto>(report);
    response.User = std::make_shared<BnUserDto>(record);
    return response;
}

BnMatchReportResponse Report(Services& services, const BnMatchReportRequest& request, const Caller& user) {
    const DealtMatch match = CloseMatch(services, user.Id, BnMatchType::MatchStandard, request.MatchId);
    const ServerRoom* const room = services.Content->FindRoom(match.Meta.RoomId);
    if (!room)
        throw Refusal(ApplicationCode::MatchesInvalidMatch, "The room of the match is gone");
    BnMatchReportResponse response = Book(services, user.Id, *room, JudgeReport(match, request.Report.get()));
    Stakes::OnReport(services, user.Id, match.Meta.MatchId, response.Report->Outcome == MatchOutcome::Win);
    RenewAllowance(services, user.Id, match);
    response.MatchId = request.MatchId;
    return response;
}

// Handles the parts that follow the report in both batches. A new part needs a line here.
void HandleOtherParts(Services& services, const auto& request, const Caller& user, auto& response) {
    response.NewsfeedSyncResponse = services.AskPart(request.NewsfeedSyncRequest, user);
    response.EventSyncResponse = services.AskPart(request.EventSyncRequest, user);
    response.SocialPlatformStatUpdateResponse =
        UpdatePlatformStats(services, request.SocialPlatformStatUpdateRequest.get(), user);
}

// Handles all parts in one transaction: if one is refused, none takes effect.
BnBatchMatchReportResponse ReportAll(Services& services, const BnBatchMatchReportRequest& request,
                                     const Caller& user) {
    BnBatchMatchReportResponse response;
    response.ApplyItemInstanceDeltaResponse = services.AskPart(request.ApplyItemInstanceDeltaRequest, user);
    const auto& report = request.MatchReportRequest;
    const auto match = report ? FindMatch(services, user.Id, report->MatchId) : std::nullopt;
    response.MatchReportResponse = services.AskPart(report, user);
    // The request's content is ignored, as the server knows the match.
    if (match && request.BankedRewardAddFromMatchRequest)
        response.BankedRewardAddResponse = AddMatchToBank(services, user.Id, match->Meta);
    HandleOtherParts(services, request, user, response);
    return response;
}

BnBatchEventMatchReportResponse ReportAllOfEvent(Services& services,
                                                 const BnBatchEventMatchReportRequest& request,
                                                 const Caller& user) {
    BnBatchEventMatchReportResponse response;
    response.ApplyItemInstanceDeltaResponse = services.AskPart(request.ApplyItemInstanceDeltaRequest, user);
    response.EventMatchReportResponse = services.AskPart(request.EventMatchReportRequest, user);
    HandleOtherParts(services, request, user, response);
    return response;
}

}  // namespace

void AddBnMatch(Services& services) {
    DefineMatchTables(services.Db);
    services.Db.DefineTables("bnMatch", {R"(
        CREATE TABLE bestScores (user INTEGER, room INTEGER, score INTEGER, PRIMARY KEY (user, room))
            WITHOUT ROWID)"});

    services.On<BnMatchStartRequest>(std::bind_front(Start, std::ref(services)));
    services.On<BnMatchReportRequest>(std::bind_front(Report, std::ref(services)));
    services.On<BnBatchMatchReportRequest>(std::bind_front(ReportAll, std::ref(services)));
    services.On<BnBatchEventMatchReportRequest>(std::bind_front(ReportAllOfEvent, std::ref(services)));
}

void WinRoomsUpTo(Services& services, std::int64_t userId, std::int64_t roomId) {
    for (const ServerRoom& room : services.Content->Rooms) {
        if (room.Id > roomId || room.Matches.empty())
            return;
        const std::int64_t score = room.Matches.begin()->second.StarThresholds.at(0);
        Book(services, userId, room, {.Outcome = MatchOutcome::Win, .Score = score, .StarEarned = 1});
    }
}

}  // namespace bingo
