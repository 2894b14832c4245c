#include "online/records/Iap.h"

#include <gmock/gmock.h>

#include "foundation/fields/Convert.h"

namespace bingo {

TEST(Iap, AcceptsOnlyKnownRestrictionPeriods) {
    const auto read = [](const std::string& period) {
        return ToJson(
            FromJson<PurchaseRestriction>("{\"RestrictionPeriod\":" + period + "}").RestrictionPeriod);
    };
    EXPECT_EQ(read("\"WEEKLY\""), "\"WEEKLY\"");
    EXPECT_EQ(read("null"), "\"UNRESTRICTED\"");
    EXPECT_TRUE(PurchaseRestriction().RestrictionPeriod.IsAbsent());
    EXPECT_THAT([&] { read("\"weekly\""); }, testing::ThrowsMessage<std::invalid_argument>(
                                                 "Invalid PurchaseRestrictionPeriod value:weekly"));
}

TEST(Iap, ReadsTheNextAdvertClaim) {
    const struct {
        const char* Result;
        const char* Response;
        int Count;
        const char* Nonce;
    } cases[] = {{"SUCCESS", "7.abc", 7, "abc"},
                 {"SUCCESS", "abc", -1, ""},
                 {"SUCCESS", "7.a.c", -1, ""},
                 {"SUCCESS", "x.abc", -1, ""},
                 {"TIMEOUT", "7.abc", -1, ""}};
    for (const auto& [result, response, count, nonce] : cases) {
        const auto claim = ReadAdClaim({.result = result, .remoteServerResponse = response});
        EXPECT_EQ(claim ? claim->WatchAdCount : -1, count) << response;
        EXPECT_EQ(claim ? claim->Nonce : "", nonce) << response;
    }
}

}  // namespace bingo
