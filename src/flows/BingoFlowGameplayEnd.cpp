#include "flows/BingoFlowGameplayEnd.h"

#include "app/WorldStateKeys.h"
#include "app/assets/SceneObjectPool.h"
#include "app/scene/BingoSceneTools.h"
#include "app/scene/ServiceArt.h"
#include "flows/BingoFlowHome.h"
#include "flows/BingoFlowTools.h"
#include "map/PopupPostGameplay.h"
#include "match/BingoGame.h"
#include "online/clients/StaticData.h"
#include "player/InventoryTools.h"
#include "ui/BingoPopup.h"
#include "ui/PopupBackground.h"

namespace bingo {

Routine<> BingoFlowGameplayEnd::Do() {
    BingoGame& game = *BingoService::Game;
    std::optional<InteractionBlock> block(std::in_place);
    BingoService::Background->Fade({}, BingoService::Art->ColourGameplayBackground, true);
    BingoService::EventBus->Send(OnGameplayEnd());
    game.PowerPlayMeter.SetBusy(true);
    game.PowerPlayMeter.Deinit();

    BingoFlowTools::GetGameStatistics();
    const BnMatchReportDto report = game.GetReport();
    game.SendRequirement(BnRequirementType::StarsEarned, report.StarEarned);
    game.SendRequirement(report.StarEarned > 0 ? BnRequirementType::LevelCompletedSuccess
                                               : BnRequirementType::LevelCompletedFailure,
                         1);
    if (report.StarEarned > 0 && report.StarStart < 1)
        game.SendRequirement(BnRequirementType::LevelCompletedSuccessNew, 1);
    BingoService::WorldState->InsertEntry(WorldStateKeys::USER_QUITTING, false);
    const BnMatchReportResponse response = Report(report);

    BingoFlowTools::SetGameState("");
    BingoService::Background->Show("Popup_Background");
    BingoSceneTools::ShowScene("");
    BingoService::Pool->ReturnAllByGroup(BingoSceneObjectPoolGroup::Gameplay);
    co_await BingoFlowTools::WaitBySetting("Timing_GameplayEnd_a", 1);
    block.reset();

    auto& results =
        BingoPopup::Show<PopupPostGameplay>([&response](PopupPostGameplay& popup) { popup.Init(response); });
    co_await BingoFlowTools::WaitForPopup(&results);
    BingoFlowTools::Start(BingoFlowHome());
}

// In place of the services: judges the match, and gives its stars and what can be won in the room.
BnMatchReportResponse BingoFlowGameplayEnd::Report(const BnMatchReportDto& report) const {
    BnMatchReportResponse response{.Result = BnMatchReportResult::SUCCESS, .RoomId = _config.RoomId};
    response.Report = std::make_shared<BnMatchReportDto>(report);
    const bool isWon = BingoService::Game->ObjectivesManager.IsCompletedAllMinimum();
    response.Report->Outcome = isWon ? MatchOutcome::Win : MatchOutcome::Lose;
    if (!isWon)
        return response;

    IBingoInventory& inventory = *BingoService::Inventory;
    inventory.AddQuantity(InventoryTools::GetStarItemDefId(_config.RoomId),
                          std::max<std::int64_t>(0, report.StarEarned - report.StarStart));

    response.TxOutputReward = std::make_shared<ItemTxResponse::TxOutputDto>();
    auto& rewards = response.TxOutputReward->txInstanceOutputs.emplace_back().itemDeltas;
    const StaticData& data = *BingoService::Data;
    for (const auto id :
         {data.TryGetRoomRewardCharacter(_config.RoomId), data.TryGetRoomRewardItem(_config.RoomId)})
        if (id && !inventory.HasQuantity(*id, 1)) {
            inventory.AddQuantity(*id, 1);
            rewards.push_back({.itemDef_id = *id, .quantityDelta = 1});
        }
    BingoService::EventBus->Send(OnInventoryUpdated());
    return response;
}

}  // namespace bingo
