#include <gmock/gmock.h>

#include "app/ServiceLanguage.h"
#include "app/settings/BingoPreferences.h"
#include "flows/BingoFlowLoadStaticData.h"
#include "flows/BingoFlowSetLocale.h"
#include "foundation/LogTest.h"
#include "online/clients/StaticData.h"
#include "platform/system/Device.h"
#include "ui/UiTest.h"

namespace bingo {

// Start-up steps that read external data.
class LoadingTest : public UiTest {
  protected:
    LoadingTest() { BingoSceneTools::SetupSceneItem("Templates/ServiceArt"); }
    bool LoadTables() {
        bool isLoaded = false;
        Stage.Routines.Enqueue([&]() -> Routine<> { isLoaded = co_await BingoFlowLoadStaticData().Do(); });
        Settle();
        return isLoaded;
    }

    const Device Phone{.SystemLanguage = "fr"};
    Registered<StaticData> Data{BingoService::Data};
    Registered<BingoPreferences> Preferences{BingoService::Preferences};
    Registered<ServiceLanguage> Language{BingoService::Language, Phone, *Preferences};
};

TEST_F(LoadingTest, TablesNeedNoHeader) {
    Resources->Add("Data/BnSceneObjectPoolDto", "Ball,Bundles/Gameplay/Ball,8,2,1\n");
    Resources->Add("Data/BnStoryDto", "3,Pond,Bundles/Story/Pond,1\n");
    Resources->Add("Data/BnAssetConfigDto", "data.room.max,40,long\n");
    Resources->Add("Data/BnGameplayLayoutDto", "4,3,2,Goal,313,120,0,1,1,1\n");
    ASSERT_TRUE(LoadTables());
    EXPECT_THAT(Data->GetSceneObjectPools(),
                testing::ElementsAre(testing::FieldsAre("Ball", "Bundles/Gameplay/Ball", 8, 2, 1)));
    EXPECT_TRUE(Data->GetStoryByRoomId(3));
    EXPECT_EQ(Data->GetGameplayLayout(800, 600, 2).size(), 1u);
}

TEST_F(LoadingTest, ReportsAGarbledTableAndQuits) {
    LogTest log;
    Resources->Add("Data/BnStoryDto", "<html>");
    EXPECT_FALSE(LoadTables());
    EXPECT_THAT(log.Texts,
                testing::ElementsAre(testing::EndsWith("BnStoryDto.csv, row 1: has 1 cells, expected 4")));
    PopupError* const popup = Screens->GetScreen<PopupError>();
    ASSERT_TRUE(popup);
    EXPECT_THAT(popup->LabelDescription->Caption, testing::HasSubstr("content is damaged"));
    popup->OnButtonCallback();
    Settle();
    EXPECT_TRUE(Stage.HasQuit());
}

TEST_F(LoadingTest, FallsBackToTheDeviceLocale) {
    for (const char* const locale : {"xx-XX", ""}) {
        LogTest log;
        SetLocale("en-US");
        Preferences->Set("locale", locale);
        Stage.Routines.Enqueue([flow = BingoFlowSetLocale()]() mutable { return flow.Do(); });
        Settle();
        EXPECT_EQ(Localization->Get("Btn_Yes"), "Oui") << locale;
        EXPECT_EQ(Language->GetLocale(), "fr-CA");
        EXPECT_EQ(log.Texts.size(), 1u);
    }
}

}  // namespace bingo
