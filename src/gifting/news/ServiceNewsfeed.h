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

// The content of one news entry. Whatever is missing or unreadable is empty.
struct NewsPage {
    std::int64_t EntryId = 0;
    std::string Title, ButtonText, ButtonLink, ImageName;
    std::vector<std::string> TextItems;  // a "*" gives the next one a bullet

    bool operator==(const NewsPage&) const = default;
};

// The pictures of the news, stored next to the list of their names. Only listed names are ever read as files.
struct NewsfeedAtlas {
    std::set<std::string> Names;

    PicturePtr GetPicture(const std::string& name) const;  // "Newsfeed_Default" if the name is unknown
};

// The current news, and which entries the player has seen in this run.
class ServiceNewsfeed {
  public:
    ServiceNewsfeed(const BnNewsfeedClient& client, EventBus& bus, const Clock& clock)
        : _client(client), _bus(bus), _clock(clock) {}

    void Init();  // the first call fetches the pictures
    bool IsInitialized() const { return _isInitialized; }
    void OnSynced();  // entries appear and expire only here

    const std::vector<BnNewsfeedDto>& SortedNewsfeed() const { return _sorted; }
    std::vector<NewsPage> GetPages() const;  // in the order of SortedNewsfeed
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
