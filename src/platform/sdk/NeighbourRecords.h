#pragma once
#include "foundation/fields/Values.h"

namespace bingo {

// What travels between the stand-in social network and its server, beside the answers of the graph.
namespace neighbours {

constexpr std::string_view Root = "/social";

struct Name {
    Text id, name;
};
struct Login {  // POST /login takes the id of a seat, and gives all three
    Text id, token;
    Date expiry;
};
struct Message {  // POST /posts and /requests; /recipients tells whom it would reach
    List<Text> to;
    List<Text> filters;  // count where nobody is named
    List<Text> excludeIds;
    std::optional<std::int32_t> maxRecipients;
    Text title, text, link, picture, data;
};

}  // namespace neighbours

}  // namespace bingo
