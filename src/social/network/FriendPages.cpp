#include "social/network/FriendPages.h"

#include <fmt/format.h>

#include <set>

#include "social/network/ReadResponse.h"

namespace bingo {
namespace {

struct Walk {
    ISocialSdk& Sdk;
    OnFriendPages OnDone;
    std::set<std::string> Seen;
    std::vector<FBFriendData> Friends;
};

void RequestPage(const std::shared_ptr<Walk>& walk, const std::string& address) {
    if (address.empty() || !walk->Seen.insert(address).second)
        return walk->OnDone(true, walk->Friends);

    walk->Sdk.GetGraph(address, [walk](const SocialResult& result) {
        const auto page = ReadResponse<FBGetFriendsData>(result);
        if (!page)
            return walk->OnDone(false, walk->Friends);
        walk->Friends.insert(walk->Friends.end(), page->data.begin(), page->data.end());
        RequestPage(walk, page->paging ? page->paging->next : Text());
    });
}

}  // namespace

std::string GetFriendFields(int height, int width) {
    return fmt::format("fields=id,name,first_name,picture.height({}).width({})", height, width);
}

Text GetPictureUrl(const FBFriendData& person) {
    return person.picture && person.picture->data ? person.picture->data->url : Text();
}

void WalkFriendPages(ISocialSdk& sdk, const std::string& query, OnFriendPages onDone) {
    RequestPage(std::make_shared<Walk>(sdk, std::move(onDone)), query);
}

}  // namespace bingo
