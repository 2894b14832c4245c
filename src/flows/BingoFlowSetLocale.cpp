#include "flows/BingoFlowSetLocale.h"

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/ServiceLanguage.h"
#include "app/assets/AssetPaths.h"
#include "app/assets/ResourceFacade.h"

namespace bingo {

Routine<> BingoFlowSetLocale::Do() {
    if (Locale.empty())
        Locale = BingoService::Language->GetLocale();

    BingoService::ResourceFacade->Load(AssetPaths::Localization);
    while (BingoService::ResourceFacade->IsLoading())
        co_await NextStep();
    const auto table = BingoService::ResourceFacade->Get<TextAsset>(AssetPaths::Localization);
    if (!table)
        co_return;

    BingoService::Preferences->Set("locale", Locale);
    BingoService::Localization->SetLocale(Locale, table->Bytes);
    BingoService::ResourceFacade->Unload(AssetPaths::Localization);
    BingoService::Audio->SetLocale(Locale);
}

}  // namespace bingo
