#include "online/records/ImageLibrary.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(ImageDto, name, hash, width, height, url, thumbnailUrl)
FIELDS(GetImageURLsResponse, nameToInfo)
FIELDS(GetImageURLsRequest, names)
FIELDS(ExternalGetRequest, url)

}  // namespace bingo
