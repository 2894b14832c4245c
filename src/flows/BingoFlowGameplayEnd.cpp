#include "flows/BingoFlowGameplayEnd.h"

#include <algorithm>

#include "app/WorldStateKeys.h"
#include "app/assets/SceneObjectPool.h"
#include "app/scene/BingoSceneTools.h"
#include "app/scene/ServiceArt.h"
#include "app/settings/ServiceConfig.h"
#include "collection/rescue/CollectionFlows.h"
#include "flows/BingoFlowEventMap.h"
#include "flows/BingoFlowGameplayToMap.h"
#include "flows/BingoFlowLoginToMap.h"
#include "flows/BingoFlowTools.h"
#include "flows/OnlineLists.h"
#include "gameevent/EventSceneTools.h"
#include "gameevent/popup/PopupGameEventPostGameplay.h"
#include "map/PopupPostGameplay.h"
#include "map/PopupPreGameplay.h"
#include "match/BingoGame.h"
#include "online/clients/BnEventClient.h"
#include "online/clients/BnMatchClient.h"
#include "online/records/BnStaticRows.h"
#include "player/CharacterTeam.h"
#include "player/User.h"
#include "social/people/ServiceSocialUser.h"
#include "tutorial/story/ShowStory.h"
#include "ui/BingoPopup.h"
#include "ui/Navigation.h"
#include "ui/PopupBackground.h"

namespace bingo {
namespace {

// --- In the story ---

Ticket ReportStoryMatch(const MatchConfig& config, const BnMatchReportDto& report) {
    const BingoGame& game = *BingoService::Game;
    game.SendRequirement(BnRequirementType::StarsEarned, report.StarEarned);
    game.SendRequirement(report.StarEarned > 0 ? BnRequirementType::LevelCompletedSuccess
                                               : BnRequirementType::LevelCompletedFailure,
                         1);
    if (report.StarEarned > 0 && report.StarStart < 1)
        game.SendRequirement(BnRequirementType::LevelCompletedSuccessNew, 1);
    return SendMatchReport(
        BnMatchClient::CreateBnMatchReportRequest(game.Meta->MatchId, report.Score, report.StarStart,
                                                  report.StarEarned, report.Requirements, ""),
        config.RoomId, config.CardNumber, game.BonusBingosHandler.PurchaseCount());
}

bool IsRefused(const BnMatchReportResponse& response) {
    return response.Result == BnMatchReportResult::FAILURE_INVALID ||
           response.Result == BnMatchReportResult::FAILURE_UNKNOWN;
}

// Shows the results and rewards of the match, one popup after another.
Routine<> ShowResults(BnMatchReportResponse response) {
    co_await ShowCharactersFound(response);
    auto& results =
        BingoPopup::Show<PopupPostGameplay>([&response](PopupPostGameplay& popup) { popup.Init(response); });
    co_await BingoFlowTools::WaitForPopup(&results);
    co_await FollowRescueOffer(BingoFlowTools::CheckCharacterRescue());
    co_await BingoFlowTools::WaitForPopup(BingoFlowTools::CheckAccessUnlock(response));
    if (response.Report && response.Report->Outcome == MatchOutcome::Win)
        co_await BingoFlowTools::ShowStory(response.RoomId, BnStoryTrigger::Post);
    co_await BingoFlowTools::WaitForScreens();

    BingoService::CharacterTeam->Fill();  // with any character rescued just now
    BingoService::CharacterTeam->Save();
}

// Leads a new player straight to the next room after a win, whatever was chosen on the result popup. After
// the first few rooms, or without a win, the map follows.
void LeadNewcomerOn(std::int64_t nextRoomId, bool hasWon) {
    const auto showMap = [] { BingoFlowTools::Start(BingoFlowDoMap()); };
    if (!hasWon || nextRoomId <= BingoService::User->GetProgress() ||
        nextRoomId > BingoService::Config->QueryAsJson("FirstTimeUser_RoomId", std::int64_t(3)))
        return showMap();
    const auto play = [](MatchConfig config) {
        config.HasPlayed = false;
        BingoService::Navigation->PlayMatch(config);
    };
    BingoPopup::Show<PopupPreGameplay>(
        [&](PopupPreGameplay& popup) { popup.Init(nextRoomId, play, showMap); });
}

// `progress` is the number of rooms won, as this device knew it before the report.
Routine<> EndStoryMatch(MatchConfig config, std::int64_t progress, bool isReported) {
    // Reset what the popups of the result may set.
    BingoService::WorldState->InsertEntry(WorldStateKeys::ROOM_ID_NEXT, 0);
    BingoService::WorldState->InsertEntry(WorldStateKeys::HAS_MOVED_UP, false);
    const auto& response = BingoService::Online->Client.BnMatchClient->MatchReportResponse;
    if (!isReported || IsRefused(response.value())) {
        BingoPopup::ShowError("Warning_Network_Server");
        co_return BingoFlowTools::Start(BingoFlowGameplayToMap());
    }
    const bool hasWon = response->Report && response->Report->Outcome == MatchOutcome::Win;
    if (hasWon)
        progress = std::max(progress, config.RoomId);
    if (progress != BingoService::User->GetProgress())
        BingoService::Online->SyncUserState();  // more was won on another device: show its stars
    co_await ShowResults(*response);
    if (config.HasPlayed)
        BingoFlowTools::Start(BingoFlowGameplayToMap{progress});
    else
        LeadNewcomerOn(config.RoomId + 1, hasWon);
}

// --- In an event ---

Ticket ReportEventMatch(std::int64_t eventId, const BnMatchReportDto& report) {
    return SendEventMatchReport(BingoService::Online->Client.BnEventClient->CreateEventMatchReportRequest(
        eventId, BingoService::User->GetFacebookUserId(), report.Score, report.StarStart, report.StarEarned,
        report.Requirements));
}

// Leads to the event's map, whatever is chosen on the result popup.
Routine<> EndEventMatch(bool isReported, bool isRefused) {
    const auto& response = BingoService::Online->Client.BnEventClient->MatchReportResponse;
    if (isReported && response.value().Result == BnMatchReportResult::SUCCESS)
        co_await BingoFlowTools::WaitForPopup(&ShowEventPopup<PopupGameEventPostGameplay>(*response));
    else
        co_await BingoFlowTools::WaitForPopup(
            &BingoPopup::ShowMessage(isRefused ? "Warning_MatchReport_Refused" : "Warning_MatchReport"));
    co_await BingoFlowTools::WaitForScreens();
    BingoFlowTools::Start(BingoFlowEventGameplayToMap());
}

}  // namespace

Routine<> BingoFlowGameplayEnd::Do() {
    BingoGame& game = *BingoService::Game;
    std::optional<InteractionBlock> block(std::in_place);
    BingoService::Background->Fade({}, BingoService::Art->ColourGameplayBackground, true);
    BingoService::EventBus->Send(OnGameplayEnd());
    game.PowerPlayMeter.SetBusy(true);
    game.PowerPlayMeter.Deinit();

    BingoFlowTools::GetGameStatistics();
    BingoService::WorldState->InsertEntry(WorldStateKeys::USER_QUITTING, false);
    const bool isEvent = _config.MatchType == BnMatchType::MatchEvent;
    const std::int64_t progress = _config.Progress.value_or(BingoService::User->GetProgress());
    const bool isReported = co_await (isEvent ? ReportEventMatch(_config.EventId, game.GetReport())
                                              : ReportStoryMatch(_config, game.GetReport()));
    const bool isRefused = !isReported && !IsBehindOverdueReport(_config);  // an overdue report is retried

    BingoFlowTools::SetGameState("");
    game.OpponentActionManager.ClearActions();
    game.OpponentsManager.Deinit();
    BingoService::SocialUser->AvatarOpponent.Reset();
    BingoService::Background->Show("Popup_Background");
    BingoSceneTools::ShowScene("");
    BingoService::Pool->ReturnAllByGroup(BingoSceneObjectPoolGroup::Gameplay);
    co_await BingoFlowTools::WaitBySetting("Timing_GameplayEnd_a", 1);
    block.reset();

    // The report may have arrived although its response is lost: reload the state, or a room already won
    // would be offered. Not after a timeout: the player has waited enough, and starting that room reloads it
    // too.
    if (!isReported && !BingoService::Online->Factory.HasJustTimedOut()) {
        const BingoPopup::WaitingPopup waiting;
        co_await BingoSceneEventTools::ResyncEvents();
    }
    co_await (isEvent ? EndEventMatch(isReported, isRefused) : EndStoryMatch(_config, progress, isReported));
}

}  // namespace bingo
