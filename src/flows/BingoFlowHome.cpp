#include "flows/BingoFlowHome.h"

#include "app/AppStateController.h"
#include "app/AudioDefs.h"
#include "app/IAudioManager.h"
#include "app/scene/BingoSceneTools.h"
#include "app/scene/Service.h"
#include "flows/BingoFlowTools.h"
#include "flows/WelcomeScreen.h"
#include "map/PopupPreGameplay.h"
#include "ui/BingoPopup.h"
#include "ui/PopupBackground.h"

namespace bingo {

Routine<> BingoFlowHome::Do() {
    std::optional<InteractionBlock> block(
        std::in_place);  // else a quick finger opens the popup before this does
    Darkness darkness;
    co_await darkness.FadeOut();
    BingoSceneTools::ShowScene("");
    BingoService::Background->Show("Popup_Splash");
    BingoService::Service->FindObject<WelcomeScreen>()->SetReady();
    BingoService::Audio->PlayMusic(AudioDefs::MUSIC_THEME);
    AppStateController::EnterAppState("Map");
    co_await darkness.FadeIn();
    block.reset();

    co_await BingoFlowTools::ClearScreens();  // an error that has led here is read first
    BingoPopup::ShowPreGameplay();
}

}  // namespace bingo
