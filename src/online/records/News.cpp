#include "online/records/News.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(NewsCatalogItemDto, url, frequency)
FIELDS(NewsCatalogDto, name, news)
FIELDS(StartNewsResponse, catalogs)
FIELDS(StartNewsRequest, names)
FIELDS(GetNewsCatalogResponseTest, catalog)
FIELDS(GetNewsCatalogRequestTest, name)

}  // namespace bingo
