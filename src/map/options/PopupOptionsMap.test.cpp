#include "map/options/PopupOptionsMap.h"

#include <gmock/gmock.h>

#include "app/AudioManager.h"
#include "app/ServiceLanguage.h"
#include "app/settings/BingoPreferences.h"
#include "main/GameTest.h"
#include "main/Look.h"
#include "map/options/PopupCredits.h"
#include "map/options/PopupSelectLanguage.h"
#include "player/ServiceCoppa.h"
#include "ui/Buttons.h"
#include "ui/FeedbackTools.h"

namespace bingo {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;
using OptionsTest = GameTest;

TEST_F(OptionsTest, SavesSoundAndLanguage) {
    Start();
    ASSERT_TRUE(TapOn("ButtonOptions") && TapOn("Music/Switch") && TapOn("ButtonLanguage") &&
                WaitFor<PopupSelectLanguage>());
    EXPECT_EQ(Top<Popup>()->Object().FindAllBelow<LanguageButton>().size(),
              std::size(ServiceLanguage::Languages));
    ASSERT_TRUE(TapOn("French") && TapOn("ButtonOk") && ComeToRest());
    ASSERT_TRUE(TapOn("ButtonOptions") && TapOn("ButtonQuit") && TapOn("Button2"));
    EXPECT_TRUE(Game->Stage().HasQuit());
    Restart();
    ASSERT_TRUE(TapOn("ButtonOptions") && WaitFor<PopupOptionsMap>());
    EXPECT_TRUE(Shows("Français"));
    ASSERT_TRUE(TapOn("ButtonLanguage") && WaitFor<PopupSelectLanguage>());
    for (const LanguageButton* button : Top<Popup>()->Object().FindAllBelow<LanguageButton>())
        EXPECT_EQ(button->ImageSelected->IsActive(), button->Locale == "fr-CA") << button->Locale;
    EXPECT_EQ(BingoAudioPreferences::GetVolume("Music"), 0);
    EXPECT_GT(BingoAudioPreferences::GetVolume("Sfx"), 0);
}

TEST_F(OptionsTest, OpensExternalPagesAndMail) {
    Settings.Config["Url_Faq"] = R"("https://bingo.example/faq")";
    Settings.Config["Url_PrivacyPolicy"] = R"("")";
    Settings.Config["Url_TermsOfService"] = R"("https://bingo.example/terms")";
    Settings.Config["client.ReviewUrl"] = "https://bingo.example/rate";
    Start();
    ASSERT_TRUE(TapOn("ButtonOptions") && TapOn("ButtonHelp") && TapOn("ButtonOk"));
    ASSERT_TRUE(TapOn("ButtonPrivacy") && TapOn("ButtonOk"));
    ASSERT_TRUE(TapOn("ButtonTerms") && TapOn("ButtonOk"));
    ASSERT_TRUE(TapOn("ButtonRate") && TapOn("Button2"));
    ASSERT_TRUE(TapOn("ButtonFeedback"));
    EXPECT_THAT(Outside.Opened, ElementsAre("https://bingo.example/faq", "https://bingo.example/terms",
                                            "https://bingo.example/rate", StartsWith("mailto:support")));

    EXPECT_THAT(FeedbackTools::GetFeedbackBlock(/*isEncrypted=*/false),
                HasSubstr("\"UserId\":" + ToText(UserId())))
        << "the mail says who writes";

    Outside.HasMail = false;
    ASSERT_TRUE(TapOn("ButtonFeedback"));
    EXPECT_TRUE(Play(R"(wait "No mail program")", 2));
}

TEST_F(OptionsTest, PromisesOnlyWhatTheStoreCanRestore) {
    Network.Refuse("/iap/startIapSystem");
    Start();
    ASSERT_TRUE(TapOn("ButtonOptions") && TapOn("ButtonRestore"));
    EXPECT_TRUE(Shows("try again in a moment"));
    ASSERT_TRUE(TapOn("ButtonOk") && TapOn("ButtonRestore"));
    EXPECT_TRUE(Play(R"(wait "is here or on its way")", 2));
}

TEST_F(OptionsTest, CreditsScrollToTheEnd) {
    Start();
    ASSERT_TRUE(TapOn("ButtonOptions") && TapOn("ButtonCredits") && WaitFor<PopupCredits>());
    Top<PopupCredits>()->Label->Size.Y = 600;  // as with a real font
    const ScrollView& scroll = *Top<PopupCredits>()->Scroll;
    EXPECT_LT(scroll.ContentBounds().Y, scroll.Bounds().Y - 100);
    PlayFor(8);
    EXPECT_NEAR(scroll.ContentBounds().Y, scroll.Bounds().Y, 2);
}

TEST_F(OptionsTest, ButtonsLeadOnAndThenToTheMap) {
    Start();
    const std::pair<const char*, const char*> buttons[] = {{"ButtonAccountLogin", "Keep your garden safe"},
                                                           {"ButtonFacebookLink", "Play with friends"},
                                                           {"ButtonCode", "Do you have a code?"},
                                                           {"ButtonVersion", "You are playing version 1."},
                                                           {"ButtonLike", "Like our page"},
                                                           {"ButtonCredits", "Thank you for playing!"},
                                                           {"ButtonLanguage", "Español"}};
    for (const auto& [button, text] : buttons) {
        ASSERT_TRUE(TapOn("ButtonOptions") && TapOn(button) && WaitFor<Popup>());
        EXPECT_TRUE(Shows(text));
        PressBack();
        EXPECT_EQ(BingoService::Screen->ScreenCount(), 0) << button;
    }
}

TEST_F(OptionsTest, ChildrenSeeNoAccountOrSocialNetwork) {
    Launch();
    BingoService::Preferences->Set(ServiceCoppa::BirthYearKey, 2020);
    ASSERT_TRUE(WaitForFirstBall() && EndMatch(1));
    Launch();
    ASSERT_TRUE(ComeToRest() && TapOn("ButtonOptions") && WaitFor<PopupOptionsMap>());
    for (const char* button : {"ButtonAccountLogin", "ButtonFacebookLink", "ButtonFacebookUnlink",
                               "ButtonHelp", "ButtonRate", "ButtonLike", "ButtonFeedback"})
        EXPECT_FALSE(FindShownPlace(Game->Stage(), button)) << button;
    EXPECT_TRUE(FindTapPlace(Game->Stage(), "ButtonCode"));
    EXPECT_TRUE(TapOn("ButtonLanguage") && WaitFor<PopupSelectLanguage>());
    EXPECT_EQ(Network.Count("/social/*"), 0);
}

}  // namespace bingo
