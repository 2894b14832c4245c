#pragma once
#include "online/records/News.h"
#include "online/spare/Lifeline.h"

namespace bingo {

class ClientCache;
class RequestFactory;

// Fetches the addresses of news pages, and selects those that the player should see now.
class NewsClient {
  public:
    static constexpr auto displayedNewsCacheKey = "DisplayedNews";

    NewsClient(const Clock& clock, ClientCache& cache, RequestFactory& factory)
        : _clock(clock), _cache(cache), _factory(factory) {}

    ServiceRequest<StartNewsResponse> Start(const List<Text>& catalogNames);
    void Start(const StartNewsResponse& response) { _catalogs = response.catalogs; }

    // An empty list stands for all catalogs.
    std::vector<Text> GetNewsURLToDisplay(const List<Text>& catalogNames = {}) const;
    void UpdateDisplayedNewsShownTime(const std::vector<Text>& urls);

  private:
    const Clock& _clock;
    ClientCache& _cache;
    RequestFactory& _factory;
    Map<std::string, std::shared_ptr<NewsCatalogDto>> _catalogs;
    Lifeline _life;
};

}  // namespace bingo
