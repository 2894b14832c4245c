#include "online/records/Lobby.h"

#include <algorithm>
#include <stdexcept>

#include "foundation/fields/Convert.h"
#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(FullLobbyDto, name, description, layouts)
FIELDS(FullLobbyDto::FullLayoutDto, path, buttons)
FIELDS(FullLobbyDto::FullLayoutDto::TileDto, name, decorators, actions)
FIELDS(GetLobbiesByNameResponse, lobbies)
FIELDS(GetLobbiesByNameRequest, names)

namespace lobby {

Decorator ToDecorator(const Map<std::string, Text>& payload) {
    const auto get = [&](const std::string& key) {
        if (const Text* value = payload.Find(key))
            return *value;
        throw std::runtime_error("'" + key + "' not found, corrupted decorator payload?");
    };
    const Text type = get("type");
    if (type == Image::type)
        return Image{get("target"), get("source"), get("name"),
                     payload.ContainsKey("path") ? get("path") : Text()};
    if (type == Label::type)
        return Label{get("target"), get("text")};
    if (type == Localize::type)
        return Localize{get("target"), get("id")};
    if (type == Countdown::type)
        return Countdown{get("target"), get("expiryTime")};
    if (type != Winners::type)
        throw std::runtime_error("Unrecognized 'type' - " + type);

    const Text contestId = get("contestId");
    const auto number = FromText<std::int64_t>(contestId);
    if (!number)
        throw std::runtime_error("'contestId' is \"" + contestId + "\", expected a number");
    return Winners{get("target"), *number};
}

Lobby ToLobby(const FullLobbyDto& dto) {
    Lobby lobby{.name = dto.name, .description = dto.description};
    for (const FullLobbyDto::FullLayoutDto& layoutDto : dto.layouts) {
        Layout& layout = lobby.layouts.emplace_back(Layout{.path = layoutDto.path});
        for (const auto& row : layoutDto.buttons) {
            for (const auto& tileDto : row) {
                Tile& tile =
                    layout.buttons.emplace_back(Tile{.name = tileDto.name, .actions = tileDto.actions});
                std::ranges::transform(tileDto.decorators, std::back_inserter(tile.decorators), ToDecorator);
            }
        }
    }
    return lobby;
}

}  // namespace lobby

}  // namespace bingo
