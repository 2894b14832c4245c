#pragma once
#include "online/records/News.h"
#include "online/spare/Lifeline.h"

namespace bingo {

class ClientCache;
class RequestFactory;

// Knows which pages of news there are, and which of them this user is due to see.
class NewsClient {
  public:
    static constexpr auto displayedNewsCacheKey = "DisplayedNews";

    NewsClient(const Clock& clock, ClientCache& cache, RequestFactory& factory)
        : _clock(clock), _cache(cache), _factory(factory) {}

    ServiceRequest<StartNewsResponse> Start(const List<Text>& catalogNames);
    void Start(const StartNewsResponse& response) { _catalogs = response.catalogs; }

    std::vector<Text> GetNewsURLToDisplay(const List<Text>& catalogNames = {}) const;  // none: of all
    void UpdateDisplayedNewsShownTime(const std::vector<Text>& urls);

  private:
    const Clock& _clock;
    ClientCache& _cache;
    RequestFactory& _factory;
    Map<std::string, std::shared_ptr<NewsCatalogDto>> _catalogs;
    Lifeline _life;
};

}  // namespace bingo
