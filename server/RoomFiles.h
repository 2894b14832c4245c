#pragma once
#include "server/ContentFiles.h"
#include "server/ServerContent.h"

namespace bingo {

// The room files of one folder, of the story or of an event. content/tuning/README.md explains them.
class RoomFiles {
  public:
    RoomFiles(const std::filesystem::path& contentFolder, std::filesystem::path folder)
        : _allMatches(contentFolder / "tuning/match.json"), _folder(std::move(folder)) {}

    // Returns the rooms as designers state them, from room 1 on. They become the table "Rooms".
    template <std::derived_from<BnMatchTuningDto> Room>
    List<Room> Read(ContentFiles& files) const {
        Room all;
        files.Overlay(_allMatches, &all, "Match");
        List<Room> rooms;
        for (std::int64_t id = 1, last = FindLast(); id <= last; ++id)
            files.Overlay(GetFile(id, ""), &rooms.emplace_back(all), "Rooms");
        return rooms;
    }

    // Adds the matches that bingo-rooms has tuned so far. Throws std::invalid_argument if the stated room is
    // invalid, or one of its matches can't be played.
    ServerRoom MakeRoom(std::int64_t id, const BnMatchTuningDto& stated) const;

  private:
    std::filesystem::path GetFile(std::int64_t id, std::string_view ending) const;
    std::int64_t FindLast() const;

    std::filesystem::path _allMatches, _folder;
};

}  // namespace bingo
