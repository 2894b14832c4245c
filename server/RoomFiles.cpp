#include "server/RoomFiles.h"

#include <fmt/format.h>

#include "foundation/fields/Convert.h"
#include "foundation/saving/Files.h"
#include "online/records/BnMatchCheck.h"

namespace bingo {

static void RequirePlayable(const BnMatchTuningDto& match, const std::string& place) {
    const std::optional<std::string> mistake = FindMistake(match);
    Require(!mistake, place + mistake.value_or(""));
}

ServerRoom RoomFiles::MakeRoom(std::int64_t id, const BnMatchTuningDto& stated) const {
    constexpr std::size_t SquareCount = 25;
    constexpr std::int32_t BallCount = 75;
    Require(stated.Requirements.size() == 1, "expected one of Requirements");
    Require(stated.PowerPlayMeter != nullptr, "PowerPlayMeter is missing");
    Require(stated.BlockerPattern.empty() || stated.BlockerPattern.size() == SquareCount,
            "expected 25 entries in BlockerPattern");
    Require(stated.BallNumber >= 1 && stated.BallNumber <= BallCount,
            fmt::format("BallNumber is {}, expected 1 to {}", stated.BallNumber, BallCount));

    // Finds mistakes before the room is tuned. What bingo-rooms will add doesn't matter here.
    BnMatchTuningDto draft = stated;
    if (draft.StarThresholds.empty())
        draft.StarThresholds = {0, 0, 0};
    draft.DistributionBingo = draft.DistributionObjective = std::vector<std::int32_t>(stated.BallNumber);
    RequirePlayable(draft, "");

    ServerRoom room{.Id = id, .Untuned = stated};
    for (const std::int32_t cardNumber : ServerRoom::CardNumbers) {
        const std::filesystem::path file = GetFile(id, fmt::format("-cards-{}", cardNumber));
        if (!std::filesystem::exists(file))
            continue;
        BnMatchTuningDto& match = room.Matches[cardNumber] = stated;
        ContentFiles::OverlayUnchecked(file, &match);
        RequirePlayable(match, fmt::format("with {}, ", file.filename().string()));
    }
    return room;
}

std::filesystem::path RoomFiles::GetFile(std::int64_t id, std::string_view ending) const {
    return _folder / fmt::format("room-{}{}.json", id, ending);
}

std::int64_t RoomFiles::FindLast() const {
    std::int64_t last = 0;
    for (const std::filesystem::path& file : ListFiles(_folder))
        if (const std::string name = file.stem(); name.starts_with("room-"))
            last = std::max(last, FromText<std::int64_t>(name.substr(5)).value_or(0));
    return last;
}

}  // namespace bingo
