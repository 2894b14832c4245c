// The operators' news, and the links in their notifications.
#include <algorithm>

#include "online/records/DeepLink.h"
#include "online/records/ProductKey.h"
#include "server/AllServices.h"

namespace bingo {
namespace {

std::int32_t ToSeconds(std::optional<Date> date) {
    // 0 stands for no date, so the earliest date is 1.
    return date ? std::int32_t(std::clamp<std::int64_t>(ToUnixTime(*date), 1, INT32_MAX)) : 0;
}

// Returns all news that hasn't ended, including what the game has. The game shows no item before its time.
BnNewsfeedSyncResponse Sync(Services& services, const BnNewsfeedSyncRequest& request, const Caller&) {
    const Date now = services.Time.UtcNow();
    BnNewsfeedSyncResponse response{.Result = BnNewsfeedSyncResponse::RequestResult::Success,
                                    .DateCurrent = ToSeconds(now),
                                    .Locale = request.Locale,
                                    .Newsfeeds = std::vector<BnNewsfeedDto>(),
                                    .NewsfeedTexts = std::vector<BnNewsfeedTextDto>()};
    for (const ServerNews& news : services.Content->Tables.News) {
        if (news.End && *news.End <= now)
            continue;
        const Text locale = news.Texts.Find(request.Locale) ? request.Locale : ServerNews::DefaultLocale;
        response.Newsfeeds.push_back(
            {.Id = news.Id,
             .Priority = news.Priority,
             .Tag = news.Tag,
             .DateBegin = ToSeconds(news.Begin),
             .DateEnd = ToSeconds(news.End),
             .MetaJson = ToJson(BnNewsfeedMetaPublicDto{.Image = news.Image, .ButtonAction = news.Link})});
        response.NewsfeedTexts.push_back({news.Id, locale, ToJson(*news.Texts.Find(locale))});
    }
    return response;
}

ClickResponse Click(Services& services, const ClickRequest& request, const Caller& user) {
    const ServerDeepLink* const link =
        FindBy(services.Content->Tables.DeepLinks, &ServerDeepLink::Key, request.ukey);
    if (!link)
        return {};

    services.Db.Run("INSERT INTO linkClicks VALUES (?, 1) ON CONFLICT DO UPDATE SET count = count + 1",
                    link->Key);
    ClickResponse response{
        .redemptionCount =
            services.Db.One<int>("SELECT count FROM linkClicks WHERE key = ?", link->Key).value()};
    response.effectPayloadJsonsByAction["redeemProductKey"].push_back(
        ToJson(services.Ask(RedeemProductKeyRequest{link->Code}, user)));
    return response;
}

}  // namespace

void AddNews(Services& services) {
    services.Db.DefineTables("news",
                             {"CREATE TABLE linkClicks (key TEXT PRIMARY KEY, count INTEGER) WITHOUT ROWID"});
    services.On<BnNewsfeedSyncRequest>(std::bind_front(Sync, std::ref(services)));
    services.On<ClickRequest>(std::bind_front(Click, std::ref(services)));
}

}  // namespace bingo
