#pragma once
#include "online/records/BnEvent.h"
#include "online/records/EventSchedule.h"
#include "server/ServerContent.h"

namespace bingo {

// Minutes until a resident takes the lead, counted from the last finished run, even if it was the leader's.
struct RivalMinutes {
    std::int32_t Least = 0, Most = 0;
};

// A timed event, as its folder in content/events states it.
struct ServerEvent {
    std::int64_t Id = 0;
    std::filesystem::path Folder;
    BnEventPropertiesDto Properties;  // a turn adds the times of a schedule
    std::optional<EventScheduleDto> Schedule;
    bingo::RivalMinutes RivalMinutes;
    ItemAmounts RoomPays;
    std::vector<ServerRoom> Rooms;

    bool IsTopDog() const { return Schedule && Properties.ThresholdRank == 1; }
};

// Returns the valid events, ordered by folder name. An event with a mistake is left out, and the log names
// the file and the mistake.
std::vector<std::shared_ptr<const ServerEvent>> ReadEvents(const std::filesystem::path& contentFolder,
                                                           const ServerContent& content);

}  // namespace bingo
