#include "flows/BingoFlowApplicationInit.h"

#include "app/AudioDefs.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/assets/AssetPaths.h"
#include "app/assets/SceneObjectPool.h"
#include "app/scene/BingoSceneTools.h"
#include "app/scene/Service.h"
#include "behaviour/BehaviourData.h"
#include "flows/BingoFlowLoadStaticData.h"
#include "flows/BingoFlowSetLocale.h"
#include "flows/BingoFlowTools.h"
#include "flows/WelcomeScreen.h"
#include "foundation/saving/Files.h"
#include "map/PopupPreGameplay.h"
#include "online/MatchTuning.h"
#include "online/clients/ItemTxClient.h"
#include "online/clients/StaticData.h"
#include "online/records/BnStart.h"
#include "online/records/BnStaticData.h"
#include "player/BingoOnlineManager.h"
#include "player/IBingoInventory.h"
#include "ui/BingoPopup.h"

namespace bingo {
namespace {

// In place of the start call: what the services on this machine would answer a new player.
void TakeStartAnswer() {
    const auto answer =
        FromJson<BnStartResponse>(ReadFile(ProgramFolder() + "answers/BnStartResponse.json").value());
    const std::shared_ptr<BnStaticDataDto> data = answer.staticDataResponse->StaticData;
    FillStarThresholds(*data);
    BingoService::BehaviourData->Init(data->bnBehaviour, data->bnBehaviourTree, "Behaviour/{0}");
    BingoService::Data->Update(data);
    BingoService::Online->Client.ItemTxClient->CacheItemTxData(
        {.itemDefs = data->itemDefs, .itemDef_itemDefTags = data->itemDef_itemDefTags});
    for (const ItemInstanceDto& item : answer.itemTxSystemStartResponse->userItemInstances)
        BingoService::Inventory->AddQuantity(item.itemDef_id, item.quantity);
}

}  // namespace

Routine<> BingoFlowApplicationInit::Do() {
    for (const char* root : {"ServiceArt", "Roots/Root_Fader", "Roots/Root_SplashScreen", "Roots/Root_Popup"})
        BingoSceneTools::SetupSceneItem(std::string("Templates/") + root);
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
    if (!co_await BingoFlowLoadStaticData().Do())
        co_return;

    BingoService::Pool->DoLoadInit(BingoService::Data->GetSceneObjectPools());
    if (!co_await BingoFlowTools::WaitForAssets())
        co_return;
    TakeStartAnswer();
    BingoService::Service->FindObject<WelcomeScreen>()->SetReady();
    BingoPopup::ShowPreGameplay();
}

}  // namespace bingo
