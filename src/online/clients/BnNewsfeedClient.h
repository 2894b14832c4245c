#pragma once
#include "online/records/BnNewsfeed.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class RequestFactory;

// Collects the news received since the game was started. Each sync requests only later news, or all news
// after a change of language.
class BnNewsfeedClient {
  public:
    explicit BnNewsfeedClient(RequestFactory& factory) : _factory(factory) {}

    BnNewsfeedSyncRequest CreateSyncRequest(const Text& locale, const List<Text>& segments) const;
    ServiceRequest<BnNewsfeedSyncResponse> Sync(const BnNewsfeedSyncRequest& request);
    // Also handles the syncs within start and batch responses. Keeps the news it has, but replaces texts of
    // another locale.
    void HandleBnNewsfeedSyncResponseSuccess(const BnNewsfeedSyncResponse& response);

    // Both return null if there is none. The pointers are valid until the next sync.
    const BnNewsfeedDto* GetNewsfeedById(std::int64_t id) const { return _newsfeeds.Find(id); }
    const BnNewsfeedTextDto* GetNewsfeedTextById(std::int64_t newsfeedId) const {
        return _texts.Find(newsfeedId);
    }
    std::vector<BnNewsfeedDto> GetNewsfeeds() const;
    std::vector<BnNewsfeedTextDto> GetNewsfeedTexts() const;

  private:
    RequestFactory& _factory;
    Text _locale;
    std::int32_t _dateCurrent = 0;
    XDictionary<std::int64_t, BnNewsfeedDto> _newsfeeds;
    XDictionary<std::int64_t, BnNewsfeedTextDto> _texts;
};

}  // namespace bingo
