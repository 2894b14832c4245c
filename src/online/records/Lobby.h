#pragma once
#include <variant>

#include "online/request/Route.h"

namespace bingo {

// Lobbies are rows of tiles, and decorators define how a tile looks. First the records that are sent:

class FullLobbyDto {
  public:
    struct FullLayoutDto {
        struct TileDto {
            Text name;
            List<Map<std::string, Text>> decorators;  // the other keys depend on "type"
            List<Text> actions;
        };
        Text path;
        List<List<TileDto>> buttons;  // row by row
    };
    Text name;
    Text description;
    List<FullLayoutDto> layouts;

    // The server that the lobby came from. Not serialised.
    void SetServerRootUrl(Text address) { _serverRootUrl = std::move(address); }
    const Text& GetServerRootUrl() const { return _serverRootUrl; }

  private:
    Text _serverRootUrl;
};

struct GetLobbiesByNameResponse {
    Map<std::string, std::shared_ptr<FullLobbyDto>> lobbies;
};
struct GetLobbiesByNameRequest {
    using Route = Get<"/cms/lobbies", GetLobbiesByNameResponse, Access::Open>;
    List<Text> names;
};

// Parsed lobbies, as returned by ToLobby.
namespace lobby {

struct Image {
    static constexpr auto type = "image";
    Text target;
    Text source;
    Text name;
    Text path;
};
struct Label {
    static constexpr auto type = "label";
    Text target;
    Text text;
};
struct Localize {
    static constexpr auto type = "localize";
    Text target;
    Text id;
};
struct Countdown {
    static constexpr auto type = "countdown";
    Text target;
    Text expiryTime;
};
struct Winners {
    static constexpr auto type = "winners";
    Text target;
    std::int64_t contestId = 0;
};
using Decorator = std::variant<Image, Label, Localize, Countdown, Winners>;

struct Tile {
    Text name;
    std::vector<Decorator> decorators;
    List<Text> actions;
};
struct Layout {
    Text path;
    std::vector<Tile> buttons;
};
struct Lobby {
    Text name;
    Text description;
    std::vector<Layout> layouts;
};

// Both throw if a decorator is invalid.
Decorator ToDecorator(const Map<std::string, Text>& payload);
Lobby ToLobby(const FullLobbyDto& dto);

}  // namespace lobby
}  // namespace bingo
