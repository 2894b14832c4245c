#include "online/MatchTuning.h"

#include <fmt/format.h>

#include <stdexcept>

#include "foundation/fields/Convert.h"
#include "foundation/saving/Files.h"
#include "online/records/BnStaticData.h"

namespace bingo {

static std::optional<BnMatchTuningDto> Overlay(std::optional<BnMatchTuningDto> tuning,
                                               const std::filesystem::path& file) {
    const std::optional<std::string> text = ReadFile(file);
    if (!tuning || !text)
        return std::nullopt;
    try {
        ReadJson(TypeOf<BnMatchTuningDto>(), &*tuning, *text);
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("{}: {}", file.string(), error.what()));
    }
    return tuning;
}

std::optional<BnMatchTuningDto> ReadRoomTuning(const std::filesystem::path& folder, std::int64_t roomId) {
    return Overlay(Overlay(BnMatchTuningDto(), folder / "match.json"),
                   folder / fmt::format("room-{}.json", roomId));
}

std::optional<BnMatchTuningDto> ReadMatchTuning(const std::filesystem::path& folder, std::int64_t roomId,
                                                int cardNumber) {
    return Overlay(ReadRoomTuning(folder, roomId),
                   folder / fmt::format("room-{}-cards-{}.json", roomId, cardNumber));
}

void FillStarThresholds(BnStaticDataDto& data) {
    for (BnRoomTuningDto& room : data.bnRoomTuning)
        if (const auto tuning = ReadMatchTuning(MatchTuningFolder(), room.roomId, room.cardNumber))
            room.starThresholds = ToJson(tuning->StarThresholds);
}

}  // namespace bingo
