#pragma once
#include "online/records/TextConstants.h"
#include "online/request/Route.h"

namespace bingo {

// News as web pages. For news within the game see BnNewsfeed.h.

TEXTS(NewsFrequencyType, ONLY_ONCE, EVERY_LOGIN, EVERY_DAY);

struct NewsCatalogItemDto {
    Text url;
    Text frequency;  // a NewsFrequencyType
};
struct NewsCatalogDto {
    Text name;
    List<NewsCatalogItemDto> news;
};
struct StartNewsResponse {
    Map<std::string, std::shared_ptr<NewsCatalogDto>> catalogs;
};
struct StartNewsRequest {
    using Route = Get<"/news/catalogs", StartNewsResponse, Access::Open>;
    List<Text> names;
};

struct GetNewsCatalogResponseTest {
    std::shared_ptr<NewsCatalogDto> catalog;
};
struct GetNewsCatalogRequestTest {
    using Route = Get<"/news/catalog", GetNewsCatalogResponseTest, Access::Open>;
    Text name;
};

}  // namespace bingo
