#include "player/ServiceCoppa.h"

#include "app/settings/IConfigProvider.h"
#include "player/AccountTest.h"

namespace bingo {

class ServiceCoppaTest : public AccountTest {
  protected:
    ServiceCoppaTest() { Settings.Config = {{"coppa.Enabled", "true"}, {"coppa.AgeThreshold", " +12 "}}; }

    ManualConfigProvider Settings;
    ServiceCoppa Coppa{Settings, *Preferences, *Accounts, Time};
};

TEST_F(ServiceCoppaTest, DecidesWhoIsAChild) {
    constexpr auto VerdictKey = "account.isAgeRestricted";
    const struct {
        const char* Enabled;
        int BirthYear;
        std::optional<bool> Stored;
        bool IsChild;
    } cases[] = {{"true", 2012, {}, true},    {"true", 2011, {}, false},  {"true", 0, {}, false},
                 {"True", 2012, {}, false},   {"true", 1980, true, true}, {"true", 2020, false, false},
                 {"false", 2012, true, false}};
    CheckHealth(R"({"serverTime":"2024-12-31T12:00:00Z"})");
    for (const auto& [enabled, birthYear, stored, isChild] : cases) {
        Settings.Config["coppa.Enabled"] = enabled;
        Preferences->Reset();
        Preferences->Set(ServiceCoppa::BirthYearKey, birthYear);
        if (stored)
            Preferences->Set(VerdictKey, *stored);
        Coppa.Deinit();
        Coppa.Init();
        EXPECT_EQ(Coppa.IsAgeRestricted(), isChild) << enabled << " " << birthYear;
        EXPECT_EQ(Preferences->Has(VerdictKey), stored.has_value());
        EXPECT_EQ(Preferences->Get<bool>(VerdictKey, isChild), isChild);
    }
}

TEST_F(ServiceCoppaTest, UsesTheDeviceClockWithoutAServerTime) {
    Time.SetUtcNow(*FromText<Date>("2040-06-01T12:00:00Z"));
    Preferences->Set(ServiceCoppa::BirthYearKey, 1980);
    CheckHealth(R"({"clientSupport":"Ok"})");
    Coppa.Init();
    EXPECT_EQ(Coppa.CurrentYear(), 2040);  // not year 1, which an absent server time would give
    EXPECT_FALSE(Coppa.IsAgeRestricted());
}

TEST_F(ServiceCoppaTest, WaitsForTheHealthCheck) {
    Time.SetUtcNow(*FromText<Date>("2040-06-01T12:00:00Z"));
    Preferences->Set(ServiceCoppa::BirthYearKey, 2020);
    Coppa.Init();
    EXPECT_FALSE(Coppa.IsInitialized());
    EXPECT_EQ(Coppa.CurrentYear(), 2040);

    CheckHealth(R"({"serverTime":"2024-06-01T12:00:00Z"})");
    Coppa.Init();
    EXPECT_EQ(Coppa.ReportedAge(), 4);
    EXPECT_TRUE(Coppa.IsAgeRestricted());
}

TEST_F(ServiceCoppaTest, RefusesAnInvalidThreshold) {
    Settings.Config["coppa.AgeThreshold"] = "twelve";
    CheckHealth();
    EXPECT_THROW(Coppa.Init(), std::runtime_error);
    EXPECT_FALSE(Coppa.IsInitialized());
}

}  // namespace bingo
