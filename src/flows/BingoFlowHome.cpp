#include "flows/BingoFlowHome.h"

#include "app/AppStateController.h"
#include "app/AudioDefs.h"
#include "app/BingoSceneTools.h"
#include "app/IAudioManager.h"
#include "app/WorldStateKeys.h"
#include "flows/BingoFlowGameplayStart.h"
#include "flows/BingoFlowTools.h"
#include "match/popup/PopupPreGameplay.h"
#include "ui/BingoPopup.h"
#include "ui/PopupBackground.h"

namespace bingo {

Routine<> BingoFlowHome::Do() {
    const InteractionBlock block;  // else a quick finger opens the popup before this does
    Darkness darkness;
    co_await darkness.FadeOut();
    BingoSceneTools::ShowScene("");
    BingoService::Background->Show("Popup_Splash");
    BingoService::Audio->PlayMusic(AudioDefs::MUSIC_THEME);
    AppStateController::EnterAppState("Map");
    co_await darkness.FadeIn();

    BingoPopup::ShowPreGameplay();
}

PopupPreGameplay& BingoPopup::ShowPreGameplay(std::int64_t roomId) {
    Blackboard& world = *BingoService::WorldState;
    if (roomId > 0)
        world.InsertEntry(WorldStateKeys::ROOM_ID_NEXT, roomId);
    const std::int64_t next = world.GetEntry(WorldStateKeys::ROOM_ID_NEXT, 0);
    const std::int64_t last = world.GetEntry(WorldStateKeys::ROOM_ID, 0);
    return Show<PopupPreGameplay>([&](PopupPreGameplay& popup) {
        popup.Init(next > 0 ? next : std::max<std::int64_t>(last, 1),
                   [](const MatchConfig& config) { BingoFlowTools::Start(BingoFlowGameplayStart(config)); });
    });
}

}  // namespace bingo
