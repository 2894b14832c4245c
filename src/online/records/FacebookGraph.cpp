#include "online/records/FacebookGraph.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(FBPictureData, is_silhouette, url)
FIELDS(FBPicture, data)
FIELDS(FBAccountData, name, first_name, id, email, picture)
FIELDS(FBFriendData, first_name, name, id, picture)
FIELDS(FBPagingCursorsData, after, before)
FIELDS(FBPagingData, cursors, previous, next)
FIELDS(FBGetFriendsSummaryData, total_count)
FIELDS(FBGetFriendsData, data, paging, summary)
FIELDS(FBErrorResult, message, type, code, error_subcode, fbtrace_id)
FIELDS(FBGraphResult, success, error)
FIELDS(FBAuthData, expiration_timestamp, user_id, access_token, last_refresh, opened, name, callback_id)
FIELDS(FBInviteData, request, to)
FIELDS(FBRequestAppData, name, id)
FIELDS(FBRequestUserData, name, id)
FIELDS(FBRequestObjectData, id, type, title, updated_time, created_time, application, is_scraped)
FIELDS(FBRequestData, id, application, to, from, object, message, created_time, action_type, data)
FIELDS(FbRequestsData, data, paging)

}  // namespace bingo
