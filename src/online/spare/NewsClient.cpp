#include "online/spare/NewsClient.h"

#include <algorithm>

#include "online/clients/ClientCache.h"
#include "online/request/RequestFactory.h"

namespace bingo {

// A page that the player has seen.
struct DisplayedNews {
    Text url;
    Date lastTimeShown;
};
FIELDS(DisplayedNews, url, lastTimeShown)

namespace {

List<DisplayedNews> LoadDisplayed(const ClientCache& cache) {
    return cache.Load<List<DisplayedNews>>(NewsClient::displayedNewsCacheKey).value_or(List<DisplayedNews>());
}

bool IsDue(const NewsCatalogItemDto& item, const List<DisplayedNews>& displayed, Date now) {
    const auto seen = std::ranges::find(displayed, item.url, &DisplayedNews::url);
    if (seen == displayed.end() || item.frequency == NewsFrequencyType::EVERY_LOGIN)
        return true;
    return item.frequency == NewsFrequencyType::EVERY_DAY &&
           now - seen->lastTimeShown >= std::chrono::days(1);
}

}  // namespace

ServiceRequest<StartNewsResponse> NewsClient::Start(const List<Text>& catalogNames) {
    return _factory.Call(StartNewsRequest{catalogNames})
        .WithSuccessHandler(_life.Tie([this](const StartNewsResponse& response) { Start(response); }));
}

std::vector<Text> NewsClient::GetNewsURLToDisplay(const List<Text>& catalogNames) const {
    std::vector<Text> names = catalogNames;
    if (names.empty())
        std::ranges::copy(_catalogs.Keys(), std::back_inserter(names));

    const List<DisplayedNews> displayed = LoadDisplayed(_cache);
    std::vector<Text> urls;
    for (const Text& name : names) {
        const auto* const catalog = _catalogs.Find(name);
        if (!catalog || !*catalog)
            continue;
        for (const NewsCatalogItemDto& item : (*catalog)->news)
            if (IsDue(item, displayed, _clock.UtcNow()))
                urls.push_back(item.url);
    }
    return urls;
}

void NewsClient::UpdateDisplayedNewsShownTime(const std::vector<Text>& urls) {
    List<DisplayedNews> displayed = LoadDisplayed(_cache);
    const Date now = _clock.UtcNow();
    for (const Text& url : urls) {
        if (const auto seen = std::ranges::find(displayed, url, &DisplayedNews::url); seen != displayed.end())
            seen->lastTimeShown = now;
        else
            displayed.push_back({url, now});
    }
    _cache.Save(displayedNewsCacheKey, displayed);
}

}  // namespace bingo
