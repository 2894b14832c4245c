#pragma once
#include <functional>

#include "online/records/FacebookGraph.h"

namespace bingo {

class ISocialSdk;

constexpr int FaceSize = 64;  // width and height in pixels

// Returns the query parameter that lists the fields to fetch for each friend.
std::string GetFriendFields(int height = FaceSize, int width = FaceSize);

Text GetPictureUrl(const FBFriendData& person);  // absent if there is none

// Requests a list of friends page by page, until it ends or a page repeats. If a page fails, `friends` only
// has the friends from earlier pages.
using OnFriendPages = std::function<void(bool isComplete, const std::vector<FBFriendData>& friends)>;
void WalkFriendPages(ISocialSdk& sdk, const std::string& query, OnFriendPages onDone);

}  // namespace bingo
