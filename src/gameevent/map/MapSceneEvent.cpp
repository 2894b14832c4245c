#include "gameevent/map/MapSceneEvent.h"

#include <fmt/format.h>

#include <cmath>

#include "app/EventBus.h"
#include "app/assets/SceneObjectPool.h"
#include "gameevent/EventSceneTools.h"
#include "gameevent/GameEventHelper.h"
#include "gameevent/popup/EventInvitations.h"
#include "gameevent/popup/EventNotices.h"
#include "gameevent/popup/PopupGameEventPreGameplay.h"
#include "player/User.h"
#include "social/faces/AvatarModule.h"
#include "social/people/ServiceSocialUser.h"

namespace bingo {

using namespace GameEventHelper;

FIELDS(MapSceneEvent, MapView, ChapterRoot, AvatarRoot, EmptyPadScale)

void ShowEventRoom(LevelController& node, const BnEventDto& event, int roomIndex,
                   LevelController::Callback onClick) {
    node.Setup(roomIndex, 1, std::to_string(roomIndex + 1), false, std::move(onClick));
    node.ShowBackground(false);
    node.SetState(BingoSceneTools::GetNodeState(CurrentRoomIndex(event), roomIndex + 1));
    node.ShowStars(GetEventStarsForRoom(event, roomIndex));
}

void MapSceneEvent::OnStarted() {
    ScrollView& list = *Ref(MapView->Object().Find<ScrollView>());
    list.DragFinished.Remove({MapView.Get(), &MapView::CheckRangeSpring});
    list.DragFinished.Add({this, &MapSceneEvent::HandleOnDragFinished});
}

void MapSceneEvent::OnEnabled() {
    ListenTo(BingoService::EventBus->Of<OnGameEventJoined>(),
             {this, &MapSceneEvent::HandleOnGameEventJoined});
    ListenTo(BingoService::EventBus->Of<OnGameEventsUpdated>(),
             {this, &MapSceneEvent::HandleOnGameEventsUpdated});
}

Routine<bool> MapSceneEvent::LoadEventMap(GameEventPtr event) {
    _event = nullptr;
    _roomNodes.clear();
    const std::string assetName = BingoSceneEventTools::GetChapterAssetName(event->EventProperties->ThemeKey);
    if (!_chapter || assetName != _chapterAssetName) {
        RemoveCurrentMapChapter();
        co_await NextStep();  // so that two landscapes aren't held at once
        if (!LoadChapterResource(assetName)) {
            LogWarning(
                fmt::format("Event {} can't be opened: there is no map {}", event->EventId, assetName));
            co_return false;
        }
    }
    const int roomCount = event->EventProperties->TotalRooms;
    if (roomCount < 1 || roomCount > std::ssize(_chapter->MapNodeList)) {
        LogWarning(fmt::format("Event {} can't be opened: TotalRooms is {}, expected 1 to {} on {}",
                               event->EventId, roomCount, _chapter->MapNodeList.size(), assetName));
        co_return false;
    }
    _event = std::move(event);
    SetupMapNodes();
    RefreshEventMap();
    co_return true;
}

void MapSceneEvent::RemoveCurrentMapChapter() {
    if (_chapter)
        std::exchange(_chapter, {})->Deinit();
    while (!ChapterRoot->Children().empty()) {
        SceneObject& child = *ChapterRoot->Children().back();
        SceneObjectTools::Unparent(child);
        child.Destroy();
    }
}

bool MapSceneEvent::LoadChapterResource(const std::string& assetName) {
    const auto source = BingoService::ResourceFacade->Get<Template>(assetName);
    if (!source || !BingoService::Pool->TrySafeSetObjectClone(_chapter, *source, *ChapterRoot))
        return false;
    _chapterAssetName = assetName;
    _chapter->Init();
    return true;
}

int MapSceneEvent::GetNodeIndex(int roomIndex, int roomCount, int nodeCount) {
    // Rounds halves to even numbers.
    return int(std::nearbyint(float(nodeCount) / float(roomCount) * float(roomIndex + 1))) - 1;
}

void MapSceneEvent::SetupMapNodes() {
    const auto show = [this](LevelController& node, bool hasRoom) {
        node.Object().SetActive(hasRoom);
        if (SceneObject* const pad = node.Object().Parent()->FindChild("Pad"))
            pad->Scale = Vector2{1, 1} * (hasRoom ? 1 : EmptyPadScale);
    };
    const std::vector<Ref<LevelController>>& nodes = _chapter->MapNodeList;
    for (const Ref<LevelController>& node : nodes)
        show(*node, false);

    const int roomCount = _event->EventProperties->TotalRooms;
    for (int room = 0; room < roomCount; ++room) {
        const Ref<LevelController>& node =
            nodes.at(std::size_t(GetNodeIndex(room, roomCount, int(nodes.size()))));
        node->Object().Name = fmt::format("Level{}", room);
        show(*node, true);
        _roomNodes.push_back(node);
    }
}

void MapSceneEvent::RefreshEventMap() {
    if (!_event)
        return;
    if (GameEventPtr newer = BingoService::GameEvent->GetEvent(_event->EventId))
        _event = std::move(newer);  // after a sync
    for (int room = 0; const Ref<LevelController>& node : _roomNodes)
        ShowEventRoom(*node, *_event, room++, [this](LevelController&) { HandleOnClick(); });
    SetAvatarProgress();
    SetAvatarEventLeader();
}

void MapSceneEvent::PlaceAvatar(Ref<AvatarModule>& avatar, const char* pool, int roomIndex) {
    BingoService::Pool->TrySafeSetObjectClone(avatar, pool, *AvatarRoot);
    const LevelController& node =
        *_roomNodes[std::size_t(std::clamp(roomIndex, 0, int(_roomNodes.size()) - 1))];
    avatar->Object().SetWorldPosition(node.Object().WorldPosition());
}

static bool HasLeader(const BnEventDto& event) {
    const bool hasEntries = event.EventLeaderboard && !event.EventLeaderboard->Entries.empty();
    return IsEventLeader(event) || (hasEntries && IsScheduledEvent(event));
}

void MapSceneEvent::SetAvatarProgress() {
    PlaceAvatar(_avatarModuleProgress, "AvatarModule", CurrentRoomIndex(*_event));
    _avatarModuleProgress->SetUser(&*BingoService::User);
    // The last room shows the leader's face, if there is a leader.
    _avatarModuleProgress->Object().SetActive(!IsEventComplete(*_event) &&
                                              !(IsEventLastRoom(*_event) && HasLeader(*_event)));
}

void MapSceneEvent::SetAvatarEventLeader() {
    PlaceAvatar(_avatarModuleLeader, "AvatarModuleEventLeader", int(_roomNodes.size()) - 1);
    _avatarModuleLeader->Object().SetActive(HasLeader(*_event));
    if (IsEventLeader(*_event))
        _avatarModuleLeader->SetUser(&*BingoService::User);
    else
        _avatarModuleLeader->SetUserById(GetEventLeaderSocialId(*_event),
                                         &BingoService::SocialUser->AvatarEventLeaderboard);
}

// Opens the same popup for every unlocked room.
void MapSceneEvent::HandleOnClick() {
    if (!_event)
        return;
    if (IsEventExpired(*_event))
        ShowEventPopup<PopupGameEventExpired>(_event);
    else if (!BingoService::GameEvent->GetEvent(_event->EventId))  // it was finished on another device
        ShowEventPopup<PopupGameEventCompleteFinal>(_event);
    else if (IsEventEntered(*_event))
        BingoPopup::ShowEventPreGameplay(_event->EventId);
    else
        ShowEventPopup<PopupGameEventRules>(_event);
}

void MapSceneEvent::HandleOnDragFinished() {
    MapView->CentreOn({}, MapView->SpringStrength, false);
}

}  // namespace bingo
