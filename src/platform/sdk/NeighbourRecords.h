#pragma once
#include "foundation/fields/Values.h"

namespace bingo {

// Records exchanged by the stand-in social network and its server. Others are in
// online/records/FacebookGraph.h.
namespace neighbours {

constexpr std::string_view Root = "/social";

struct Name {
    Text id, name;
};
struct Login {  // POST /login sends the id of a seat, and returns all three; so does /renew, later
    Text id, token;
    Date expiry;
};
struct Message {  // POST /posts and /requests; /recipients returns who would get it
    List<Text> to;
    List<Text> filters;  // used if `to` is empty
    List<Text> excludeIds;
    std::optional<std::int32_t> maxRecipients;
    Text title, text, link, picture, data;
};

}  // namespace neighbours

}  // namespace bingo
