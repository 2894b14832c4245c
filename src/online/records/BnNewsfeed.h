#pragma once
#include "online/records/TextConstants.h"
#include "online/request/Route.h"

namespace bingo {

// News within the game. Dates are in seconds since 1970.

struct BnNewsfeedDto {
    std::int64_t Id = 0;
    std::int32_t Priority = 0;  // the highest comes first
    Text Tag;
    Text Segment;
    std::int32_t DateBegin = 0;
    std::int32_t DateEnd = 0;  // 0: never
    bool IsDismissable = false;
    Text MetaJson;  // a BnNewsfeedMetaPublicDto
};
struct BnNewsfeedMetaPublicDto {
    Text Image;
    Text BulletIcon;
    std::int32_t BulletTint = 0;
    Text ButtonAction;
    std::int32_t ButtonTint = 0;
};
struct BnNewsfeedTextDto {
    std::int64_t NewsfeedId = 0;
    Text Locale;
    Text Content;  // a BnNewsfeedTextContentDto
};
struct BnNewsfeedTextContentDto {
    Text title;
    Text button;
    List<Text> text;  // paragraphs
};

struct BnNewsfeedSyncResponse {
    TEXTS(RequestResult, Success, Failure);
    Text Result;
    std::int32_t DateCurrent = 0;  // the next DateStart, unless the locale changes
    Text Locale;
    List<BnNewsfeedDto> Newsfeeds;
    List<BnNewsfeedTextDto> NewsfeedTexts;
};
struct BnNewsfeedSyncRequest {
    using Route = Post<"/bnNewsfeed/sync", BnNewsfeedSyncResponse>;
    std::int32_t DateStart = 0;
    Text Locale;
    List<Text> Ab;
};

}  // namespace bingo
