#include "flows/BingoFlowHome.h"

#include "app/AppStateController.h"
#include "app/AudioDefs.h"
#include "app/IAudioManager.h"
#include "app/scene/BingoSceneTools.h"
#include "flows/BingoFlowTools.h"
#include "map/PopupPreGameplay.h"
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

}  // namespace bingo
