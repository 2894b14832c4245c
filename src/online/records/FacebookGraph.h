#pragma once
#include "foundation/fields/Values.h"

namespace bingo {

// Responses of the social network about the player and the player's friends.

struct FBPictureData {
    bool is_silhouette = false;
    Text url;
};
struct FBPicture {
    std::shared_ptr<FBPictureData> data;
};
struct FBAccountData {
    Text name;
    Text first_name;
    Text id;
    Text email;
    std::shared_ptr<FBPicture> picture;
};
struct FBFriendData {
    Text first_name;
    Text name;
    Text id;
    std::shared_ptr<FBPicture> picture;
};

struct FBPagingCursorsData {
    Text after;
    Text before;
};
struct FBPagingData {
    std::shared_ptr<FBPagingCursorsData> cursors;
    Text previous;
    Text next;  // the address of the next page; absent or empty on the last one
};
struct FBGetFriendsSummaryData {
    std::int32_t total_count = 0;
};
struct FBGetFriendsData {
    List<FBFriendData> data;
    std::shared_ptr<FBPagingData> paging;
    std::shared_ptr<FBGetFriendsSummaryData> summary;
};

struct FBErrorResult {
    Text message;
    Text type;
    std::int32_t code = 0;
    std::int32_t error_subcode = 0;
    Text fbtrace_id;
};
struct FBGraphResult {
    bool success = false;
    std::shared_ptr<FBErrorResult> error;
};
struct FBAuthData {
    Text expiration_timestamp;
    Text user_id;
    Text access_token;
    Text last_refresh;
    Text opened;
    Text name;
    Text callback_id;
};

struct FBInviteData {
    Text request;
    List<Text> to;
};
struct FBRequestAppData {
    Text name;
    Text id;
};
struct FBRequestUserData {
    Text name;
    Text id;
};
struct FBRequestObjectData {
    Text id;
    Text type;
    Text title;
    Text updated_time;
    Text created_time;
    std::shared_ptr<FBRequestAppData> application;
    bool is_scraped = false;
};
struct FBRequestData {
    Text id;
    std::shared_ptr<FBRequestAppData> application;
    std::shared_ptr<FBRequestUserData> to;
    std::shared_ptr<FBRequestUserData> from;
    std::shared_ptr<FBRequestObjectData> object;
    Text message;
    Text created_time;
    Text action_type;
    Text data;
};
struct FbRequestsData {
    List<FBRequestData> data;
    std::shared_ptr<FBPagingData> paging;
};

}  // namespace bingo
