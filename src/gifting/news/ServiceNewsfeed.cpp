#include "gifting/news/ServiceNewsfeed.h"

#include <algorithm>
#include <sstream>

#include "app/EventBus.h"
#include "app/Events.h"
#include "app/assets/AssetPaths.h"
#include "app/assets/ResourceFacade.h"
#include "foundation/Log.h"
#include "foundation/fields/Convert.h"
#include "online/clients/BnNewsfeedClient.h"
#include "platform/drawing/Image.h"
#include "player/ServiceCoppa.h"
#include "ui/FlowTools.h"

namespace bingo {
namespace {

std::string GetPicturePath(const std::string& name) {
    return std::filesystem::path(AssetPaths::AtlasNewsfeed).replace_filename(name);
}

template <class T>
T ReadOrWarn(const char* what, std::string_view json) {
    try {
        return json.empty() ? T() : FromJson<T>(json);
    } catch (const std::exception& error) {
        LogWarning(std::string("The ") + what + " of a news entry can't be read: " + error.what());
        return T();
    }
}

bool EntryPriorityDateComparer(const BnNewsfeedDto& x, const BnNewsfeedDto& y) {
    return x.Priority != y.Priority ? x.Priority > y.Priority : x.DateBegin < y.DateBegin;
}

}  // namespace

PicturePtr NewsfeedAtlas::GetPicture(const std::string& name) const {
    const std::string path = GetPicturePath(Names.contains(name) ? name : "Newsfeed_Default");
    const auto image = BingoService::ResourceFacade->Get<PictureAsset>(path);
    return image ? image->Picture : nullptr;
}

void ServiceNewsfeed::Init() {
    if (!std::exchange(_isInitialized, true))
        BingoService::Async->Enqueue([this] { return LoadAtlasResource(); });
}

Routine<> ServiceNewsfeed::LoadAtlasResource() {
    co_await BingoFlowTools::LoadAssets({AssetPaths::AtlasNewsfeed});
    const auto list = BingoService::ResourceFacade->Get<TextAsset>(AssetPaths::AtlasNewsfeed);
    if (!list)
        co_return;

    NewsfeedAtlas atlas;
    std::vector<std::string> paths;
    std::istringstream names(list->Bytes);
    for (std::string name; names >> name;) {
        atlas.Names.insert(name);
        paths.push_back(GetPicturePath(name));
    }
    co_await BingoFlowTools::LoadAssets(paths);
    _atlas = atlas;
}

void ServiceNewsfeed::OnSynced() {
    const bool isChild = BingoService::Coppa->IsAgeRestricted();
    _sorted = _client.GetNewsfeeds();
    std::erase_if(_sorted, [&](const BnNewsfeedDto& entry) {
        return !IsWithinDateRange(entry, _clock.ServerNow()) || !GetEntryTextContent(entry) ||
               (isChild && entry.Tag == "social");
    });
    std::ranges::stable_sort(_sorted, EntryPriorityDateComparer);
    _bus.Send(OnNewsfeedUpdated());
}

std::vector<NewsPage> ServiceNewsfeed::GetPages() const {
    std::vector<NewsPage> pages;
    for (const BnNewsfeedDto& entry : _sorted) {
        const BnNewsfeedMetaPublicDto meta = GetEntryMeta(entry);
        const Value content = GetParsedContent(GetEntryTextContent(entry)->Content);
        NewsPage& page = pages.emplace_back(NewsPage{.EntryId = entry.Id,
                                                     .Title = content["title"].ValueOr(""),
                                                     .ButtonText = content["button"].ValueOr(""),
                                                     .ButtonLink = meta.ButtonAction,
                                                     .ImageName = meta.Image});
        if (const auto* const lines = content["text"].As<List<Value>>())
            for (const Value& line : *lines)
                page.TextItems.push_back(line.ValueOr(line.IsNull() ? "" : ToJson(line)));
    }
    return pages;
}

int ServiceNewsfeed::UnreadNewsCount() const {
    return int(std::ranges::count_if(
        _sorted, [this](const BnNewsfeedDto& entry) { return !_viewedEntryIds.contains(entry.Id); }));
}

void ServiceNewsfeed::OnViewedEntry(std::int64_t newsEntryId) {
    if (_viewedEntryIds.insert(newsEntryId).second)
        _bus.Send(OnNewsfeedViewCountChanged());
}

const BnNewsfeedTextDto* ServiceNewsfeed::GetEntryTextContent(const BnNewsfeedDto& entry) const {
    return _client.GetNewsfeedTextById(entry.Id);
}

BnNewsfeedMetaPublicDto ServiceNewsfeed::GetEntryMeta(const BnNewsfeedDto& entry) {
    return ReadOrWarn<BnNewsfeedMetaPublicDto>("meta", entry.MetaJson);
}

Value ServiceNewsfeed::GetParsedContent(std::string_view contentSource) {
    return ReadOrWarn<Value>("text", contentSource);
}

bool ServiceNewsfeed::IsWithinDateRange(const BnNewsfeedDto& entry, Date now) {
    const std::int64_t seconds = ToUnixTime(now);
    return seconds >= entry.DateBegin && (entry.DateEnd < 1 || seconds < entry.DateEnd);
}

}  // namespace bingo
