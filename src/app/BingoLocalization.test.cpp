#include "app/BingoLocalization.h"

#include <gmock/gmock.h>

#include <ranges>
#include <set>

#include "app/Events.h"
#include "app/ServiceLanguage.h"
#include "app/assets/AssetPaths.h"
#include "foundation/LogTest.h"
#include "foundation/fields/CsvReader.h"
#include "foundation/saving/Files.h"

namespace bingo {

class BingoLocalizationTest : public testing::Test {
  protected:
    BingoLocalizationTest() { Bus.AddListener<OnLanguageSelected>({this, &BingoLocalizationTest::Note}); }
    void Note(const OnLanguageSelected& event) { Selected.push_back(event.Locale); }

    LogTest Log;
    EventBus Bus;
    BingoLocalization Localization{Bus};
    std::vector<std::string> Selected;
};

TEST_F(BingoLocalizationTest, TableWinsOverTheBuiltInTexts) {
    EXPECT_EQ(Localization.Get("Btn_OK"), "OK");
    EXPECT_EQ(Localization.Get("Popup_Level"), "Popup_Level");
    EXPECT_EQ(Localization.Get(""), "");

    Localization.SetLocale("fr-CA",
                           "id,en-US,fr-CA\n"
                           "Btn_OK,OK,D'accord\n"
                           "Popup_Level,Level [level],Niveau\\n[level]\n"
                           "Empty,x,\n"
                           "Short,x\n");
    EXPECT_EQ(Localization.Get("Btn_OK"), "D'accord");
    EXPECT_EQ(Localization.Get("Btn_Quit"), "Quit");
    EXPECT_EQ(Localization.Get("Popup_Level", {{"[level]", 7}}), "Niveau\n7");
    EXPECT_EQ(Localization.Get("Empty"), "Empty");
    EXPECT_EQ(Localization.Get("Short"), "Short");
    EXPECT_TRUE(Localization.Has("Btn_Quit"));
    EXPECT_FALSE(Localization.Has("id"));
}

TEST_F(BingoLocalizationTest, AddedTextsAreOnlyFallbacks) {
    Localization.Add("Title", "Night\\ngarden");
    Localization.Add("Btn_OK", "Fine");
    Localization.Add("Btn_No", "");
    EXPECT_EQ(Localization.Get("Title"), "Night\ngarden");
    EXPECT_EQ(Localization.Get("Btn_OK"), "Fine");
    EXPECT_EQ(Localization.Get("Btn_No"), "No");

    Localization.SetLocale("fr-CA", "id,fr-CA\nTitle,Jardin\n");
    Localization.Reset();
    EXPECT_EQ(Localization.Get("Title"), "Jardin");
    EXPECT_EQ(Localization.Get("Btn_OK"), "OK");

    Localization.SetLocale("en-US", "id,en-US\n");
    EXPECT_FALSE(Localization.Has("Title")) << "the texts of the previous language are gone";
}

TEST_F(BingoLocalizationTest, MissingLanguageKeepsTheTexts) {
    Localization.SetLocale("en-US", "id,en-US\nTitle,Garden\n");
    Localization.SetLocale("es-MX", "id,en-US\nTitle,Meadow\n");
    Localization.SetLocale("es-MX", "");
    EXPECT_EQ(Localization.Get("Title"), "Garden");
    EXPECT_THAT(Selected, testing::ElementsAre("en-US", "es-MX", "es-MX"));
    EXPECT_EQ(Log.Texts.size(), 2);
}

TEST_F(BingoLocalizationTest, ShippedTextsAreCompleteInEachLanguage) {
    const auto table = ReadFile(std::string(SOURCE_DIR "/content/") + AssetPaths::Localization);
    ASSERT_TRUE(table);
    const std::vector<CsvRow> rows = CsvReader::Read(*table);
    EXPECT_EQ(rows.at(0).size(), 1 + std::size(ServiceLanguage::Languages));
    for (const auto& [device, locale] : ServiceLanguage::Languages)
        Localization.SetLocale(locale, *table);
    std::set<std::string> ids;
    // Looks for empty cells, not for texts that equal their id: "Rewards" rightly does.
    for (const CsvRow& row : rows) {
        EXPECT_TRUE(ids.insert(row[0]).second) << row[0] << " is there twice";
        EXPECT_EQ(row.size(), rows[0].size()) << row[0];
        EXPECT_EQ(std::ranges::count(row, ""), 0) << row[0];
    }
    EXPECT_TRUE(Log.Texts.empty());
}

TEST(ServiceLanguage, KeepsTheFirstDeviceLanguage) {
    Device device;
    BingoPreferences preferences;
    ServiceLanguage language(device, preferences);
    device.SystemLanguage = "fr";
    EXPECT_EQ(language.GetLocale(), "fr-CA");
    device.SystemLanguage = "xx";
    EXPECT_EQ(language.GetSystemLocale(), "en-US");
    EXPECT_EQ(language.GetLocale(), "fr-CA");
}

}  // namespace bingo
