#include "flows/BingoFlowSetLocale.h"

#include <algorithm>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/ServiceLanguage.h"
#include "app/assets/AssetPaths.h"
#include "app/assets/ResourceFacade.h"
#include "app/settings/ConfigProviders.h"
#include "flows/BingoFlowBnStart.h"
#include "foundation/fields/CsvReader.h"
#include "gifting/news/ServiceNewsfeed.h"
#include "online/clients/BnNewsfeedClient.h"
#include "player/BingoOnlineManager.h"
#include "ui/FlowTools.h"

namespace bingo {
namespace {

bool HasColumn(std::string_view table, const std::string& locale) {
    const std::vector<CsvRow> header = CsvReader::Read(table.substr(0, table.find('\n')));
    return !header.empty() && std::find(header[0].begin() + 1, header[0].end(), locale) != header[0].end();
}

// Returns the downloaded texts, or the built-in ones if those are unusable: outdated texts are better than
// bare keys.
std::shared_ptr<const TextAsset> GetTable() {
    ResourceFacade& resources = *BingoService::ResourceFacade;
    const auto table = resources.Get<TextAsset>(AssetPaths::Localization);
    if (!table || HasColumn(table->Bytes, "en-US"))
        return table;
    LogError(std::string(AssetPaths::Localization) + ", row 1: names no locale that the game can use");
    resources.Unload(AssetPaths::Localization);
    return resources.Get<TextAsset>(AssetPaths::Localization);
}

// Fetches the news in the new language. If that fails, they come with the next match report.
void FetchNews(const std::string& locale) {
    BnNewsfeedClient& client = *BingoService::Online->Client.BnNewsfeedClient;
    client.Sync(client.CreateSyncRequest(locale, {}))
        .WithSuccessHandler([](const BnNewsfeedSyncResponse&) { BingoService::Newsfeed->OnSynced(); })
        .WithFailureHandler([](const RequestInfo&) { return true; })
        .Execute();
}

}  // namespace

void BingoFlowSetLocale::UseBuiltInTexts() {
    const auto table = BingoService::ResourceFacade->Get<TextAsset>(AssetPaths::Localization);
    if (!table)
        return;
    CsvConfigProvider texts;  // the texts have the same format: keys, and a column for each locale
    texts.Load(table->Bytes);
    if (!texts.TrySelect(BingoService::Language->GetLocale()))
        texts.TrySelect(BingoService::Language->GetSystemLocale());
    for (const auto& [key, text] : texts.Config)
        for (const char* const early : {"Welcome_Text", "Warning_", "Btn_", "Confirm_Title", "Popup_Quit_"})
            if (key.starts_with(early))
                BingoService::Localization->Add(key, text);
}

Routine<> BingoFlowSetLocale::Do() {
    const bool isChosenNow = !Locale.empty();
    if (!isChosenNow)
        Locale = BingoService::Language->GetLocale();

    // If the download fails, the built-in copy is used.
    co_await BingoFlowTools::LoadAssets({AssetPaths::Localization});
    const auto table = GetTable();
    if (!table)
        co_return;

    if (!isChosenNow && !HasColumn(table->Bytes, Locale)) {
        const std::string remembered = std::exchange(Locale, BingoService::Language->GetSystemLocale());
        LogWarning("preferences: there are no texts for the locale " + ToJson(remembered) + "; using " +
                   Locale);
    }
    BingoService::Preferences->Set("locale", Locale);
    BingoService::Localization->SetLocale(Locale, table->Bytes);
    BingoService::ResourceFacade->Unload(AssetPaths::Localization);
    BingoService::Audio->SetLocale(Locale);
    if (isChosenNow && BingoFlowBnStart::HasStarted())
        FetchNews(Locale);
}

}  // namespace bingo
