#include "social/PopupAccountVerifyAge.h"

#include "app/settings/BingoPreferences.h"
#include "main/GameTest.h"
#include "main/Look.h"
#include "player/ServiceCoppa.h"
#include "ui/StandardPopups.h"

namespace bingo {

// The game's clock is set to 2027.
class VerifyAgeTest : public GameTest {
  protected:
    void SetUp() override {
        Launch();
        ASSERT_TRUE(WaitFor<PopupAccountVerifyAge>());
    }
    void Enter(std::string_view keys) {
        for (const char key : keys)
            ASSERT_TRUE(TapOn(key == 'C' ? "ButtonClear" : std::string("Digit_") + key));
        ASSERT_TRUE(TapOn("ButtonEnter"));
    }
    static int StoredYear() { return BingoService::Preferences->Get<int>(ServiceCoppa::BirthYearKey, -1); }
};

TEST_F(VerifyAgeTest, RejectsInvalidYears) {
    for (const char* keys : {"", "C198", "C1899", "C2027"}) {
        Enter(keys);
        ASSERT_TRUE(WaitFor<PopupMessage>()) << keys;
        PlayFor(0.5);
        PressBack();
    }
    PressBack();
    ASSERT_TRUE(Top<PopupAccountVerifyAge>());
    EXPECT_EQ(Top<PopupAccountVerifyAge>()->Digits.back()->Caption, "7") << "as it was typed";
    EXPECT_EQ(StoredYear(), -1);

    Enter("C2026");
    EXPECT_EQ(StoredYear(), 2026);
}

TEST_F(VerifyAgeTest, IgnoresLeadingZerosAndExtraDigits) {
    EXPECT_TRUE(Shows("Year of birth"));
    Enter("019005");
    EXPECT_EQ(StoredYear(), 1900);
}

TEST_F(VerifyAgeTest, ChildrenCanOnlyPlayAsGuests) {
    Network.LoseRequest("/users");
    Enter("2020");
    ASSERT_TRUE(Play("until ButtonLoginGuest ButtonOk"));
    EXPECT_FALSE(FindShownPlace(Game->Stage(), "ButtonLoginEmail") ||
                 FindShownPlace(Game->Stage(), "ButtonLoginFacebook"));
    EXPECT_TRUE(TapOn("ButtonLoginGuest") && WaitForFirstBall());
}

TEST_F(VerifyAgeTest, AcceptsTheKeyboard) {
    PlayFor(1);
    for (const char key : {'1', '9', '7', 'x', '8', char(Key::Backspace), '9'})
        Game->Stage().Keys.Press(Key(key));
    EXPECT_TRUE(Top<PopupAccountVerifyAge>()->Digits.back()->Caption == "9");
    Game->Stage().Keys.Press(Key::Enter);
    EXPECT_EQ(StoredYear(), 1979);
}

}  // namespace bingo
