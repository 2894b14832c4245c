#include "flows/BingoFlowApplicationInit.h"

#include "app/AssetPaths.h"
#include "app/AudioDefs.h"
#include "app/BingoSceneTools.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/SceneObjectPool.h"
#include "app/ServiceConfig.h"
#include "flows/BingoFlowSetLocale.h"

namespace bingo {

Routine<> BingoFlowApplicationInit::Do() {
    BingoService::Config->Init();
    BingoSceneTools::SetupSceneItem("Templates/Roots/Root_SplashScreen");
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
    co_await BingoFlowSetLocale().Do();
}

}  // namespace bingo
