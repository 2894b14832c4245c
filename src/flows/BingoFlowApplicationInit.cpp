#include "flows/BingoFlowApplicationInit.h"

#include "app/AssetPaths.h"
#include "app/AudioDefs.h"
#include "app/BingoSceneTools.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/SceneObjectPool.h"
#include "flows/BingoFlowSetLocale.h"
#include "ui/BingoPopup.h"

namespace bingo {

Routine<> BingoFlowApplicationInit::Do() {
    for (const char* root : {"Root_Fader", "Root_SplashScreen", "Root_Popup"})
        BingoSceneTools::SetupSceneItem(std::string("Templates/Roots/") + root);
    co_await NextStep();

    BingoService::Pool->DoLoadInitDirect();
    while (BingoService::ResourceFacade->IsLoading())
        co_await NextStep();
    BingoService::Audio->Init(AssetPaths::AudioController);
    BingoService::Audio->PlayMusic(AudioDefs::MUSIC_THEME);
    co_await NextStep();

    BingoService::ResourceFacade->Init();
    while (BingoService::ResourceFacade->IsInitializing())
        co_await NextStep();
    if (!BingoService::ResourceFacade->IsInitialized()) {
        BingoPopup::ShowErrorQuit("Warning_Net_Asset");
        co_return;
    }
    co_await BingoFlowSetLocale().Do();
}

}  // namespace bingo
