#include "server/events/EventContent.h"

#include <fmt/format.h>

#include <algorithm>

#include "foundation/Log.h"
#include "foundation/fields/Convert.h"
#include "online/records/BnCommon.h"
#include "server/RoomFiles.h"

namespace bingo {
namespace stated {

struct EventTurns {
    Date First;
    std::int32_t Hours = 0;
    std::int32_t EveryHours = 0;
};
struct Event : BnEventPropertiesDto {
    std::int64_t Id = 0;
    Text Note;  // for the next designer
    std::optional<EventTurns> Turns;
    bingo::RivalMinutes RivalMinutes;
    ItemAmounts RoomPays;
};
struct EventRoom : BnMatchTuningDto {
    Text Note;
    std::shared_ptr<BnEventTeamSetupDto> TeamSetup;
};

}  // namespace stated

FIELDS(RivalMinutes, Least, Most)
FIELDS(stated::EventTurns, First, Hours, EveryHours)
FIELDS(stated::Event, BASE(BnEventPropertiesDto), Id, Note, Turns, RivalMinutes, RoomPays)
FIELDS(stated::EventRoom, BASE(BnMatchTuningDto), Note, TeamSetup)

namespace {

using Events = std::vector<std::shared_ptr<const ServerEvent>>;

constexpr std::int64_t LastId = 9999;
constexpr std::size_t MaxRooms = 10;  // the event's map has only ten nodes
constexpr std::int64_t MaxSlots = CharacterTeamDefines::TeamSlotQuantityMax;
constexpr std::int64_t ChapterId = 1;

void CheckAmount(const ServerContent& content, std::int64_t itemDefId, std::int64_t quantity) {
    Require(content.FindItem(itemDefId), fmt::format("there is no item {}", itemDefId));
    Require(quantity > 0,
            fmt::format("the amount of item {} is {}, expected 1 or more", itemDefId, quantity));
}

void CheckItems(const ServerContent& content, const stated::Event& event) {
    for (const auto* const items :
         {&event.EntryCosts, &event.RewardItems, &event.RewardItemsRanked, &event.RewardItemsBonus})
        for (const auto& [itemDefId, quantity] : *items)
            CheckAmount(content, itemDefId, quantity);
    for (const auto& [itemDefId, quantity] : event.RoomPays)
        CheckAmount(content, itemDefId, quantity);
    for (const BnItemQuantityDto& cost : event.EntryCosts)
        Require(cost.ItemDefId == BnItemDefId::SOFT_CURRENCY,
                fmt::format("an entry costs item {}, but the game shows only diamonds", cost.ItemDefId));
}

void CheckTimes(const stated::Event& event) {
    Require(!event.StartTime && !event.EndTime, "StartTime and EndTime follow from Turns");
    const bool isTopDog = event.Turns && event.ThresholdRank == 1;
    Require(event.RewardItemsBonus.empty() || (isTopDog && event.BonusRewardInterval > 0),
            fmt::format("RewardItemsBonus needs Turns, ThresholdRank 1 (it is {}) and a BonusRewardInterval "
                        "(it is {})",
                        event.ThresholdRank, event.BonusRewardInterval));
    const auto [least, most] = event.RivalMinutes;
    Require(!isTopDog || (least > 0 && least <= most),
            fmt::format("RivalMinutes are {} to {}, expected 1 or more", least, most));

    if (!event.Turns) {
        Require(event.RewardItemsRanked.empty(), "RewardItemsRanked needs Turns: ranks are paid at the end");
        Require(event.DurationInSeconds.value_or(1) > 0,
                fmt::format("DurationInSeconds is {}", event.DurationInSeconds.value_or(0)));
        return;
    }
    Require(!event.DurationInSeconds && event.MaxLevel == 0,
            "with Turns it ends for all at once: it has no DurationInSeconds and no MaxLevel");
    Require(event.Turns->Hours > 0 && event.Turns->Hours < event.Turns->EveryHours,
            fmt::format("Hours is {}, expected 1 or more and less than EveryHours, {}", event.Turns->Hours,
                        event.Turns->EveryHours));
}

void CheckEvent(const ServerContent& content, const stated::Event& event, const Events& others) {
    Require(
        event.Id >= 1 && event.Id <= LastId && std::ranges::count(others, event.Id, &ServerEvent::Id) == 0,
        fmt::format("Id is {}, expected one from 1 to {} that no other event has", event.Id, LastId));
    Require(!event.Name.empty() && !event.LocKey.empty(), "expected a Name and a LocKey");
    Require(event.TotalRooms == 0 && event.RoomsInfo.empty(),
            "TotalRooms and RoomsInfo follow from its rooms");
    CheckItems(content, event);
    CheckTimes(event);
}

void CheckTeam(const ServerContent& content, const BnEventTeamSetupDto& team) {
    const List<BnPowerPlayDto>& powerPlays = content.StaticData->bnPowerPlay;
    for (const std::int64_t id : team.RequiredCharacterIds) {
        const BnPowerPlayDto* const found = FindBy(powerPlays, &BnPowerPlayDto::characterId, id);
        Require(found && !found->isPassive, fmt::format("character {} can't be in a team", id));
    }
    const std::int64_t surely = team.SlotCount < 0 ? 1 : team.SlotCount;
    Require(surely >= std::ssize(team.RequiredCharacterIds) && surely <= MaxSlots,
            fmt::format("SlotCount is {}, expected a slot for each required character, and at most {}",
                        team.SlotCount, MaxSlots));
}

// Returns what popups and tips show before the match starts.
BnEventRoomDto Describe(const ServerRoom& room, std::shared_ptr<BnEventTeamSetupDto> team) {
    const BnRequirementDto& requirement = room.Untuned.Requirements[0];
    BnEventRoomDto info{.ChapterId = room.ChapterId,
                        .RequirementType = requirement.Type,
                        .RequirementQuantity = requirement.Quantity,
                        .BlockerPattern = room.Untuned.BlockerPattern,
                        .BingoPattern = room.Untuned.BingoPattern,
                        .TeamSetup = std::move(team)};
    for (const auto& [cardNumber, match] : room.Matches)
        info.StarThresholds.push_back({match.StarThresholds});
    return info;
}

EventScheduleDto ToSchedule(const stated::EventTurns& turns) {
    return {.startTime = turns.First,
            .endTime = turns.First + std::chrono::hours(turns.Hours),
            .useServerTime = true,
            .isRecurring = true,
            .recurrenceUnit = ScheduleRecurringUnit::Seconds,
            .recurrenceInterval = std::chrono::seconds(std::chrono::hours(turns.EveryHours)).count(),
            .recurrencesMax = -1};
}

ServerEvent ReadEvent(const std::filesystem::path& contentFolder, const std::filesystem::path& folder,
                      const ServerContent& content, const Events& others) {
    ContentFiles files;
    stated::Event stated;
    files.Overlay(folder / "event.json", &stated, "Event");
    const RoomFiles roomFiles(contentFolder, folder);
    const List<stated::EventRoom> rooms = roomFiles.Read<stated::EventRoom>(files);
    files.CheckRow("Event", 0, [&] {
        CheckEvent(content, stated, others);
        Require(!rooms.empty() && rooms.size() <= MaxRooms,
                fmt::format("it has {} rooms, expected 1 to {}", rooms.size(), MaxRooms));
    });

    ServerEvent event{stated.Id, folder, stated, std::nullopt, stated.RivalMinutes, stated.RoomPays};
    if (stated.Turns)
        event.Schedule = ToSchedule(*stated.Turns);
    event.Properties.TotalRooms = int(rooms.size());
    for (std::size_t i = 0; i < rooms.size(); ++i)
        files.CheckRow("Rooms", i, [&] {
            if (rooms[i].TeamSetup)
                CheckTeam(content, *rooms[i].TeamSetup);
            ServerRoom& room = event.Rooms.emplace_back(roomFiles.MakeRoom(std::int64_t(i) + 1, rooms[i]));
            room.ChapterId = ChapterId;
            event.Properties.RoomsInfo.push_back(Describe(room, rooms[i].TeamSetup));
        });
    return event;
}

}  // namespace

Events ReadEvents(const std::filesystem::path& contentFolder, const ServerContent& content) {
    std::set<std::filesystem::path> folders;
    std::error_code noSuchFolder;
    for (const auto& entry : std::filesystem::directory_iterator(contentFolder / "events", noSuchFolder))
        if (entry.is_directory())
            folders.insert(entry.path());

    Events events;
    for (const std::filesystem::path& folder : folders)
        try {
            events.push_back(
                std::make_shared<ServerEvent>(ReadEvent(contentFolder, folder, content, events)));
        } catch (const std::runtime_error& mistake) {
            LogWarning(fmt::format("{}; the event is left out", mistake.what()));
        }
    return events;
}

}  // namespace bingo
