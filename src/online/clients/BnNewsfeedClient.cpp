#include "online/clients/BnNewsfeedClient.h"

#include <algorithm>

#include "online/request/RequestFactory.h"

namespace bingo {
namespace {

template <class Record>
std::vector<Record> ToList(const XDictionary<std::int64_t, Record>& recordsById) {
    std::vector<Record> records;
    std::ranges::copy(recordsById.Values(), std::back_inserter(records));
    return records;
}

}  // namespace

BnNewsfeedSyncRequest BnNewsfeedClient::CreateSyncRequest(const Text& locale,
                                                          const List<Text>& segments) const {
    return {.DateStart = locale == _locale ? _dateCurrent : 0,
            .Locale = locale,
            .Ab = std::vector<Text>(segments)};
}

ServiceRequest<BnNewsfeedSyncResponse> BnNewsfeedClient::Sync(const BnNewsfeedSyncRequest& request) {
    return _factory.Call(request).WithSuccessHandler(
        std::bind_front(&BnNewsfeedClient::HandleBnNewsfeedSyncResponseSuccess, this));
}

void BnNewsfeedClient::HandleBnNewsfeedSyncResponseSuccess(const BnNewsfeedSyncResponse& response) {
    if (response.Result != BnNewsfeedSyncResponse::RequestResult::Success)
        return;
    _dateCurrent = response.DateCurrent;
    _locale = response.Locale;

    for (const BnNewsfeedDto& newsfeed : response.Newsfeeds)
        if (!GetNewsfeedById(newsfeed.Id))
            _newsfeeds[newsfeed.Id] = newsfeed;
    for (const BnNewsfeedTextDto& text : response.NewsfeedTexts) {
        const BnNewsfeedTextDto* const held = GetNewsfeedTextById(text.NewsfeedId);
        if (GetNewsfeedById(text.NewsfeedId) && (!held || held->Locale != text.Locale))
            _texts[text.NewsfeedId] = text;
    }
}

std::vector<BnNewsfeedDto> BnNewsfeedClient::GetNewsfeeds() const {
    return ToList(_newsfeeds);
}

std::vector<BnNewsfeedTextDto> BnNewsfeedClient::GetNewsfeedTexts() const {
    return ToList(_texts);
}

}  // namespace bingo
