#pragma once
#include <functional>

#include "online/records/FacebookGraph.h"

namespace bingo {

class ISocialSdk;

constexpr int FaceSize = 64;  // in pixels, each way

// What is asked about each friend: the part of a query behind its "?".
std::string GetFriendFields(int height = FaceSize, int width = FaceSize);

Text GetPictureUrl(const FBFriendData& person);  // absent when he has none

// Asks for a list of friends, and follows it from page to page until it ends or comes round again. When a
// page fails, the list has those before it.
using OnFriendPages = std::function<void(bool isComplete, const std::vector<FBFriendData>& friends)>;
void WalkFriendPages(ISocialSdk& sdk, const std::string& query, OnFriendPages onDone);

}  // namespace bingo
