#include "map/MapSceneStory.h"

#include <fmt/format.h>

#include <cmath>

#include "app/BingoService.h"
#include "app/EventBus.h"
#include "app/Events.h"
#include "app/WorldStateKeys.h"
#include "app/assets/AssetPaths.h"
#include "app/assets/SceneObjectPool.h"
#include "app/scene/ServiceArt.h"
#include "foundation/containers/Blackboard.h"
#include "foundation/text/StringTools.h"
#include "map/MapChapter.h"
#include "map/MapView.h"
#include "map/PopupPreGameplay.h"
#include "online/clients/StaticData.h"
#include "player/IBingoInventory.h"
#include "player/InventoryTools.h"
#include "player/User.h"
#include "ui/ScreenManager.h"

namespace bingo {

FIELDS(MapSceneStory, MapView, MapBounds, ChapterRoot)

namespace {

constexpr int RoomsPerChapter = 20;

std::shared_ptr<const Template> GetTemplate(const std::string& path) {
    auto source = BingoService::ResourceFacade->Get<Template>(path);
    if (!source)
        throw std::runtime_error("There is no template " + path);
    return source;
}

// Reads pairs of numbers, the larger one first. A number left over after the last pair is ignored. Returns
// none if the key is absent, or if its value is invalid, which is logged.
std::vector<MapRange> GetRanges(const std::string& key) {
    const std::string text = BingoService::Data->GetAssetConfig<std::string>(key, "");
    const auto refuse = [&] {
        LogWarning(fmt::format(
            "asset configuration: {} is \"{}\", expected pairs of numbers, the larger one first; using none",
            key, text));
        return std::vector<MapRange>();
    };

    std::vector<float> numbers;
    for (const std::string_view entry : Split(text, ',')) {
        if (entry.empty())
            continue;
        const auto number = FromText<float>(entry);
        if (!number || !std::isfinite(*number))
            return refuse();
        numbers.push_back(*number);
    }
    if (numbers.size() == 1)
        return refuse();

    std::vector<MapRange> ranges;
    for (std::size_t i = 0; i + 1 < numbers.size(); i += 2) {
        if (numbers[i] < numbers[i + 1])
            return refuse();
        ranges.push_back({numbers[i], numbers[i + 1]});
    }
    return ranges;
}

}  // namespace

void MapSceneStory::Init() {
    if (_isInit)
        return;
    for (const Ref<SceneObject>& group : std::exchange(_groups, {})) {  // of a failed attempt
        SceneObjectTools::Unparent(*group);
        group->Destroy();
    }
    _chapters.clear();
    _nodeByIdMap.clear();

    const auto cloud = GetTemplate(AssetPaths::MapCloudCover);
    AddMapChapterTemplate(AssetPaths::MapRoomGroup);
    BingoService::Pool->TrySafeSetObjectClone(_mapCloud, *cloud, *ChapterRoot);
    ConfigureView();
    _isInit = true;
    OnDisplay();
}

void MapSceneStory::AddMapChapterTemplate(const std::string& assetName) {
    SceneObject& group = GetTemplate(assetName)->Instantiate(*ChapterRoot);
    _groups.push_back(&group);
    float width = 0;
    for (MapChapter* const chapter : group.FindAllBelow<MapChapter>()) {
        AddMapChapter(*chapter);
        width += float(chapter->GetWidth());
    }
    if (_groups.size() == 1)
        _mapChapterWidthCurrent = -width / 2;
    group.Position = {_mapChapterWidthCurrent + width / 2, 0};
    _mapChapterWidthCurrent += width;
}

void MapSceneStory::AddMapChapter(MapChapter& chapter) {
    _chapters.push_back(&chapter);
    chapter.Init();
    std::int64_t roomId = (chapter.ChapterId - 1) * RoomsPerChapter;
    for (const Ref<LevelController>& node : chapter.MapNodeList)
        InitNodeStory(*node, ++roomId);
}

void MapSceneStory::InitNodeStory(LevelController& node, std::int64_t roomId) {
    node.Object().Name = fmt::format("Level{}", roomId);
    const BnRoomDto* const room = BingoService::Data->GetRoomById(roomId);
    if (!room)
        return node.Object().SetActive(false);

    const bool isLarge = BingoService::Data->TryGetRoomRewardCharacter(roomId).has_value();
    node.Setup(roomId, room->chapterId, std::to_string(roomId), isLarge,
               [this](LevelController& tapped) { GotoRoom(tapped.RoomId); });
    node.ShowBackgroundSize(isLarge ? BingoService::Art->LevelSizeLarge : BingoService::Art->LevelSizeSmall);
    node.ShowBackground(isLarge);
    _nodeByIdMap[roomId] = &node;
}

void MapSceneStory::ConfigureView() {
    const std::vector<MapRange> clamps = GetRanges("map.view.clamps");
    MapView->Clamp = clamps.empty() ? MapView::Unclamped : clamps.front();
    MapView->ClampOffset = BingoService::Data->GetAssetConfig("map.view.clampsbuffer", 100.0f);
    if (MapBounds)
        MapBounds->MapRanges = GetRanges("map.view.bounds");
}

void MapSceneStory::OnEnabled() {
    ListenTo(BingoService::EventBus->Of<OnInventoryUpdated>(),
             {this, &MapSceneStory::HandleInventoryUpdated});
    OnDisplay();
}

// Updates the nodes only when no popup covers them, so that the player sees the stars land.
void MapSceneStory::OnFrame() {
    if (_hasNews && BingoService::Screen->ScreenCount() == 0)
        RefreshNodes();
}

void MapSceneStory::OnDisplay() {
    if (!_isInit)
        return;
    RefreshNodes();
    PositionCloudsAtEnd();
    CentreOnNode(StrengthInstant);
}

void MapSceneStory::RefreshNodes() {
    _hasNews = false;
    const User& user = *BingoService::User;
    const IBingoInventory& inventory = *BingoService::Inventory;
    const bool hasSeenIt = std::exchange(_shownUserId, user.GetZeltaUserId()) == user.GetZeltaUserId();
    bool hasProgressed = false;
    for (const auto& [roomId, node] : _nodeByIdMap) {
        const NodeState stateBefore = node->GetState();
        const std::int64_t starsBefore = node->StarQuantity;
        const std::int64_t item = BingoService::Data->TryGetRoomRewardItem(roomId).value_or(0);
        node->SetState(BingoSceneTools::GetNodeState(user.GetProgress(), roomId));
        node->ShowStars(inventory.GetQuantity(InventoryTools::GetStarItemDefId(roomId)));
        node->ShowCollectionItem(item, inventory.GetQuantity(item));
        if (!hasSeenIt)
            continue;

        node->LandStars(starsBefore);
        hasProgressed |= node->GetState() != stateBefore;
        if (stateBefore == NodeState::Disabled && node->GetState() == NodeState::Current)
            node->Kindle();
    }
    if (hasProgressed)
        CentreOnNode(StrengthAnimated);
}

bool MapSceneStory::IsShowingNews() const {
    return std::ranges::any_of(_nodeByIdMap, [](const auto& entry) { return entry.second->IsAnimating(); });
}

void MapSceneStory::PositionCloudsAtEnd() {
    constexpr float FarAway = 100000;
    _mapCloud->ShowMessage("Coming_soon_subheading");
    _mapCloud->SetPosition(BingoService::Data->GetAssetConfig("map.cloud.position", FarAway));
}

// Centres on the last room won, so that its stars and the next room are in sight.
void MapSceneStory::CentreOnNode(float strength) {
    if (!TryCentreOn(std::min(BingoService::User->GetProgress(), BingoService::Data->GetRoomIdMax()),
                     strength))
        TryCentreOn(1, strength);
}

bool MapSceneStory::TryCentreOn(std::int64_t roomId, float strength) {
    const LevelController* const node = FindNode(roomId);
    if (node)
        MapView->CentreOn(node->Object().WorldPosition(), strength, true);
    return node;
}

void MapSceneStory::GotoRoom(std::int64_t roomId) {
    BingoService::WorldState->InsertEntry(WorldStateKeys::ROOM_ID, roomId);
    TryCentreOn(roomId, StrengthAnimated);
    BingoPopup::ShowPreGameplay(roomId);
}

LevelController* MapSceneStory::FindNode(std::int64_t roomId) const {
    const auto found = _nodeByIdMap.find(roomId);
    return found != _nodeByIdMap.end() ? found->second.Get() : nullptr;
}

}  // namespace bingo
