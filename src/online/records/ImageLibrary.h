#pragma once
#include "online/request/Route.h"

namespace bingo {

struct ImageDto {
    Text name;
    Text hash;               // of its content
    std::int32_t width = 0;  // in pixels; 0: not known
    std::int32_t height = 0;
    Text url;
    Text thumbnailUrl;
};
struct GetImageURLsResponse {
    Map<std::string, std::shared_ptr<ImageDto>> nameToInfo;  // null: no such image
};
struct GetImageURLsRequest {
    using Route = Get<"/cms/imagelib/getimageurls", GetImageURLsResponse, Access::Open>;
    List<Text> names;
};

// Downloads an image from any address.
struct ExternalGetRequest {
    using Route = Get<"{url}", std::string, Access::Open>;
    Text url;
};

}  // namespace bingo
