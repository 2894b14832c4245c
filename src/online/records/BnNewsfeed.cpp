#include "online/records/BnNewsfeed.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(BnNewsfeedDto, Id, Priority, Tag, Segment, DateBegin, DateEnd, IsDismissable, MetaJson)
FIELDS(BnNewsfeedMetaPublicDto, Image, BulletIcon, BulletTint, ButtonAction, ButtonTint)
FIELDS(BnNewsfeedTextDto, NewsfeedId, Locale, Content)
FIELDS(BnNewsfeedTextContentDto, title, button, text)
FIELDS(BnNewsfeedSyncResponse, Result, DateCurrent, Locale, Newsfeeds, NewsfeedTexts)
FIELDS(BnNewsfeedSyncRequest, DateStart, Locale, Ab)

}  // namespace bingo
