#pragma once
#include <set>

#include "foundation/Routine.h"
#include "foundation/fields/Value.h"
#include "online/records/BnNewsfeed.h"
#include "platform/drawing/Canvas.h"

namespace bingo {

class BnNewsfeedClient;
class Clock;
class EventBus;

// What one entry of the news shows. Whatever is missing or unreadable in it is empty.
struct NewsPage {
    std::int64_t EntryId = 0;
    std::string Title, ButtonText, ButtonLink, ImageName;
    std::vector<std::string> TextItems;  // a "*" gives the next one a bullet

    bool operator==(const NewsPage&) const = default;
};

// The pictures of the news, which lie beside the list of their names. No other name leads to a file.
struct NewsfeedAtlas {
    std::set<std::string> Names;

    PicturePtr GetPicture(const std::string& name) const;  // "Newsfeed_Default" for one that isn't there
};

// The news that are current, and which of them the player has seen in this run.
class ServiceNewsfeed {
  public:
    ServiceNewsfeed(const BnNewsfeedClient& client, EventBus& bus, const Clock& clock)
        : _client(client), _bus(bus), _clock(clock) {}

    void Init();  // the first call fetches the pictures
    bool IsInitialized() const { return _isInitialized; }
    void OnSynced();  // only now do entries begin and end

    const std::vector<BnNewsfeedDto>& SortedNewsfeed() const { return _sorted; }
    std::vector<NewsPage> GetPages() const;  // in the same order
    const std::optional<NewsfeedAtlas>& AtlasNewsfeed() const { return _atlas; }

    int UnreadNewsCount() const;
    void OnViewedEntry(std::int64_t newsEntryId);

    const BnNewsfeedTextDto* GetEntryTextContent(const BnNewsfeedDto& entry) const;
    static BnNewsfeedMetaPublicDto GetEntryMeta(const BnNewsfeedDto& entry);
    static Value GetParsedContent(std::string_view contentSource);
    static bool IsWithinDateRange(const BnNewsfeedDto& entry, Date now);

  private:
    Routine<> LoadAtlasResource();

    const BnNewsfeedClient& _client;
    EventBus& _bus;
    const Clock& _clock;
    std::vector<BnNewsfeedDto> _sorted;
    std::set<std::int64_t> _viewedEntryIds;
    std::optional<NewsfeedAtlas> _atlas;
    bool _isInitialized = false;
};

}  // namespace bingo
