#include "foundation/saving/Cookie.h"

#include <gtest/gtest.h>

#include <stdexcept>

using namespace bingo;

namespace {

constexpr std::string_view Secret = "open sesame";
constexpr Date Noon = UnixEpoch + std::chrono::milliseconds(1'514'808'000'900);

}  // namespace

TEST(Cookie, CarriesAValueAndItsTime) {
    const List<int> rooms = {3, 1, 2};
    Date created;
    EXPECT_EQ(FromCookie<List<int>>(ToCookie(rooms, Secret, Noon), Secret, created), rooms);
    EXPECT_EQ(created, Noon);

    const std::string json = "[3, 1, 2]";
    EXPECT_EQ(FromCookie<List<int>>(ToCookie(json, Secret, Noon), Secret, created), rooms)
        << "a text is not quoted";
    EXPECT_EQ(OpenCookie(SealCookie("a:b", Secret, Noon), Secret, created), "a:b");
}

TEST(Cookie, ReadsTheStoredForm) {
    Date created;
    EXPECT_EQ(OpenCookie(
                  "kZsZpZpW8gA1ZzzeEZplMJZzFRPd2ZswnIAAQIDBAUGB0zus3tHPTyCeC7gY4sRSI84lvf0tRKMdGC20ZpZs7BT9r",
                  Secret, created),
              "[3,1,2]");
    EXPECT_EQ(created, Noon);
}

TEST(Cookie, IsInvalidOnceItIsChanged) {
    const std::string cookie = SealCookie("[3,1,2]", Secret, Noon);
    Date created = Noon;
    EXPECT_THROW(OpenCookie(cookie, "open barley", created), std::invalid_argument);
    EXPECT_EQ(created, FirstDate);
    for (std::size_t i = 0; i < cookie.size(); ++i) {
        std::string changed = cookie;
        changed[i] = changed[i] == 'a' ? 'b' : 'a';
        EXPECT_ANY_THROW(OpenCookie(changed, Secret, created)) << i;
        EXPECT_ANY_THROW(OpenCookie(cookie.substr(0, i), Secret, created)) << i;
    }
}
