// A run through a timed event: the player joins, and plays its rooms in their order.
#include <algorithm>

#include "server/AllServices.h"
#include "server/MatchRules.h"
#include "server/Stakes.h"
#include "server/events/Standings.h"

namespace bingo {
namespace {

std::shared_ptr<BnEventInstanceDto> GetInstance(Services& services, const Entry& entry) {
    return Standings(services, entry.Turn).GetInstance(entry);
}

// Charges for an entry. A free one takes nothing, but its output still has the diamonds: the response to an
// earlier, paid entry may have been lost.
TxOutput Charge(Services& services, const Entry& entry, bool isFree) {
    std::vector<ItemChange> price;
    for (const auto& [itemDefId, quantity] : entry.Rules().EntryCosts)
        price.push_back({itemDefId, isFree ? 0 : -quantity});
    return services.Items.Change(entry.UserId, price);
}

void Enter(Entry& entry) {
    BnEventInstanceDto& instance = entry.Instance;
    instance.IsEntered = true;
    ++instance.EntryCount;
    instance.CurrentRoom = 0;
    instance.Trophies.Clear(false);
    entry.StartTime();
    entry.RunScore = 0;
    entry.Save();
}

BnEventJoinResponse Join(Services& services, const BnEventJoinRequest& request, const Caller& user) {
    using Result = BnEventJoinResult;
    std::optional<Entry> entry = Entry::Find(services, user.Id, request.EventId);
    if (!entry || services.Items.Get(user.Id, BnItemDefId::AccessGameEvents).quantity < 1)
        return {Result::EVENT_JOIN_FAILED_UNKNOWN};
    const bool isEntered = entry->Instance.IsEntered;
    if (entry->HasExpired())
        return {Result::EVENT_JOIN_FAILED_EXPIRED};
    if (!isEntered && entry->HasReachedLimit())
        return {Result::EVENT_JOIN_FAILED_MAX_REACHED};
    // If the player has entered on another device since, the price shown may be out of date.
    if (!entry->IsActive() || (!isEntered && HasMovedOn(user, entry->Instance.EntryCount)))
        return {Result::EVENT_JOIN_FAILED_UNKNOWN};

    const TxOutput cost =
        Charge(services, *entry, isEntered || entry->Instance.EntryCount < entry->Rules().FreeEntryCount);
    if (!Succeeded(cost))
        return {Result::EVENT_JOIN_FAILED_INSUFFICIENT_FUNDS};
    if (!isEntered)
        Enter(*entry);
    return {Result::EVENT_JOIN_SUCCESS, cost, GetInstance(services, *entry)};
}

std::int64_t CountSlots(Services& services, std::int64_t userId, const BnEventTeamSetupDto& setup) {
    return setup.SlotCount < 0 ? services.Items.Get(userId, BnItemDefId::TeamSlot).quantity : setup.SlotCount;
}

// Returns whether the team has the required characters first, owned or not, and then playable ones.
bool FitsSetup(Services& services, std::int64_t userId, const BnEventTeamSetupDto& setup,
               const List<std::int64_t>& team) {
    const auto [missing, own] = std::ranges::mismatch(setup.RequiredCharacterIds, team);
    const auto canPlay = [&](std::int64_t id) {
        return id == 0 || (std::ranges::count(team, id) == 1 && IsOwnTeam(services, userId, {id}));
    };
    return missing == setup.RequiredCharacterIds.end() &&
           std::ssize(team) <= CountSlots(services, userId, setup) && std::all_of(own, team.end(), canPlay);
}

BnEventMatchStartNextResponse Start(Services& services, const BnEventMatchStartNextRequest& request,
                                    const Caller& user) {
    std::optional<Entry> entry = Entry::Find(services, user.Id, request.EventId);
    const ServerRoom* const room = entry && !entry->HasExpired() ? entry->FindCurrentRoom() : nullptr;
    if (!room || HasMovedOn(user, entry->Instance.CurrentRoom) || !room->Matches.contains(request.CardNumber))
        return {request.EventId, BnMatchStartResult::FAILURE_UNKNOWN};
    const auto& setup = entry->Rules().RoomsInfo.at(entry->Instance.CurrentRoom).TeamSetup;
    if (setup ? !FitsSetup(services, user.Id, *setup, request.CharacterIds)
              : !IsOwnTeam(services, user.Id, request.CharacterIds))
        return {request.EventId, BnMatchStartResult::FAILURE_INVALID_POWERPLAY};

    // No RoomId, or the game would count the stars of that room of the story.
    DealtMatch match{
        {.Type = BnMatchType::MatchEvent, .ChapterId = room->ChapterId, .CardNumber = request.CardNumber},
        room->Matches.at(request.CardNumber)};
    if (setup) {
        match.Tuning.PowerPlayMeter = std::make_shared<BnPowerPlayMeterDto>(*match.Tuning.PowerPlayMeter);
        match.Tuning.PowerPlayMeter->UnlockedSlotCount = CountSlots(services, user.Id, *setup);
    }
    match = OpenMatch(services, user.Id, match, request.CharacterIds);
    entry->OlderMatchIds.push_back(std::exchange(entry->MatchId, match.Meta.MatchId));
    if (std::ssize(entry->OlderMatchIds) >= MaxOpenMatches)
        entry->OlderMatchIds.erase(entry->OlderMatchIds.begin());  // no longer open
    entry->Save();
    return {request.EventId, BnMatchStartResult::SUCCESS, std::make_shared<BnMatchMetaDto>(match.Meta),
            std::make_shared<BnMatchTuningDto>(match.Tuning)};
}

void MoveOn(Services& services, Entry& entry, const BnMatchReportDto& report) {
    BnEventInstanceDto& instance = entry.Instance;
    entry.MatchId = 0;  // other matches of this room must not count for the next room
    entry.OlderMatchIds.clear();
    instance.Trophies.push_back(std::int32_t(report.StarEarned));
    entry.RunScore += report.Score;
    if (++instance.CurrentRoom < entry.Rules().TotalRooms)
        return;
    instance.IsEntered = false;
    ++instance.CompleteCount;
    instance.CompletedDate = services.Time.UtcNow();
    Standings::AddRun(services, entry.Turn, entry.UserId, entry.RunScore);
}

// Late reports are fine, as the match was started in time.
BnEventMatchReportResponse Report(Services& services, const BnEventMatchReportRequest& request,
                                  const Caller& user) {
    const DealtMatch match = CloseMatch(services, user.Id, BnMatchType::MatchEvent, request.MatchId);
    std::optional<Entry> entry = Entry::Find(services, user.Id, request.EventId);
    if (!entry || (match.Meta.MatchId != entry->MatchId &&
                   std::ranges::count(entry->OlderMatchIds, match.Meta.MatchId) == 0))
        throw Refusal(ApplicationCode::MatchesInvalidMatch, "The match isn't for the event's current room");
    const BnMatchReportDto report = JudgeReport(match, request.Report.get());
    Stakes::OnReport(services, user.Id, match.Meta.MatchId, report.Outcome == MatchOutcome::Win);

    BnEventMatchReportResponse response{.EventId = request.EventId,
                                        .RoomIndex = entry->Instance.CurrentRoom,
                                        .Result = BnMatchReportResult::SUCCESS,
                                        .MatchId = match.Meta.MatchId,
                                        .Report = std::make_shared<BnMatchReportDto>(report)};
    if (report.Outcome == MatchOutcome::Win) {
        response.TxOutputReward = PayReward(services, user.Id, entry->Turn.Event.RoomPays);
        MoveOn(services, *entry, report);
        // Not after defeats, as matches in events are free and unlimited.
        RenewAllowance(services, user.Id, match);
    }
    // Saves the entry after a defeat too, which reopens it: the next sync must list it, even if an earlier
    // one has reported its end.
    entry->Save();
    response.EventInstance = GetInstance(services, *entry);

    response.User = std::make_shared<BnUserDto>(services.Users.GetRecord(user.Id));
    ++response.User->gamesPlayed;
    services.Users.SaveRecord(*response.User);
    return response;
}

}  // namespace

void AddBnEventMatch(Services& services) {
    services.On<BnEventJoinRequest>(std::bind_front(Join, std::ref(services)));
    services.On<BnEventMatchStartNextRequest>(std::bind_front(Start, std::ref(services)));
    services.On<BnEventMatchReportRequest>(std::bind_front(Report, std::ref(services)));
}

}  // namespace bingo
