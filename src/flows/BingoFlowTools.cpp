#include "flows/BingoFlowTools.h"

#include <algorithm>

#include "app/AppStateController.h"
#include "app/AudioDefs.h"
#include "app/IAudioManager.h"
#include "app/WorldStateKeys.h"
#include "app/assets/AssetPaths.h"
#include "app/scene/BingoSceneTools.h"
#include "map/BingoSceneMapStory.h"
#include "map/MapHudController.h"
#include "match/BingoGame.h"
#include "online/records/BnCommon.h"
#include "platform/system/ScreenSaver.h"
#include "player/InventoryTools.h"
#include "ui/BingoPopup.h"
#include "ui/HudButtons.h"
#include "ui/PopupBackground.h"
#include "ui/PopupSystem.h"

namespace bingo::BingoFlowTools {

Routine<bool> LoadMap() {
    if (!co_await WaitForAssets({AssetPaths::MapRoomGroup, AssetPaths::MapCloudCover}))
        co_return false;
    try {
        BingoService::SceneMapStory->Load();
    } catch (const std::runtime_error& error) {  // the usual error would lead back to the map, and fail again
        LogError(error.what());
        BingoPopup::ShowErrorQuit("Warning_Content_Damaged");
        co_return false;
    }
    BingoSceneTools::ShowScene("");
    co_return true;
}

Routine<bool> ShowMap() {
    const InteractionBlock block;
    Darkness darkness;
    co_await darkness.FadeOut();
    if (!co_await LoadMap())
        co_return false;

    EnterMap(BingoSceneMapStory::SceneMapStory, AppStateName::Map);
    MapHudController& hud = *BingoService::SceneMapStory->Hud;
    hud.ShowCurrencyBar(true);
    hud.CurrencyBar->SetIsUsingCached(false);
    co_await darkness.FadeIn();
    co_return true;
}

void EnterMap(const std::string& sceneName, const std::string& appState) {
    BingoService::Background->Hide();
    BingoSceneTools::ShowScene(sceneName);
    BingoService::EventBus->Send(OnInventoryUpdated());
    AppStateController::EnterAppState(appState);
    KeepDisplayAwake(false);
    BingoService::Audio->PlayMusic(AudioDefs::MUSIC_THEME);
}

bool IsAtRestOn(std::string_view appState) {
    return Arrival::Count == 0 && AppStateController::IsCurrentState(appState) &&
           BingoService::Screen->ScreenCount() == 0 && !BingoService::Popup->InteractionBlocker->IsBlocking();
}

Popup* CheckAccessUnlock(const BnMatchReportResponse& response) {
    const auto* const output = GetSuccessfulItemTxOutput(response.TxOutputReward.get());
    if (!output)
        return nullptr;
    const auto unlock = std::ranges::find_if(output->itemsChanged, [](const ItemInstanceDto& item) {
        return item.quantity > 0 &&
               BingoService::InventoryTools->HasItemDefTag(item.itemDef_id, BnItemDefTag::Progress);
    });
    const std::int64_t itemDefId = unlock != output->itemsChanged.end() ? unlock->itemDef_id : 0;
    BingoService::WorldState->InsertEntry(WorldStateKeys::ACCESS_UNLOCK_ID, itemDefId);
    if (itemDefId == 0)
        return nullptr;
    return &BingoPopup::Show<PopupUnlockAccess>([&](PopupUnlockAccess& popup) { popup.Init(itemDefId); });
}

void SetGameState(const std::string& state) {
    BingoService::WorldState->InsertEntry(WorldStateKeys::GAMESTATE_ACTUAL, state);
    BingoService::EventBus->Send(OnGameStateChanged{state});
}

void GetGameStatistics() {
    const BingoGame& game = *BingoService::Game;
    const auto isAsItShouldBe = [&](const BingoSquare& square) {
        return square.HasStatesAny(BingoSquareState::DaubedFree | BingoSquareState::DaubedFlipper) ||
               square.HasStatesAny(BingoSquareState::DaubedUser) ==
                   game.BallHopper.IsBallCalled(square.GetValue());
    };
    const bool isPerfect = std::ranges::all_of(
        game.Cards, [&](const BingoCard& card) { return std::ranges::all_of(card.Squares, isAsItShouldBe); });
    if (isPerfect)
        game.SendRequirement(BnRequirementType::PerfectDaub, 1);
}

}  // namespace bingo::BingoFlowTools
