#include "foundation/saving/Cookie.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "foundation/saving/Bytes.h"

using namespace bingo;

namespace {

constexpr std::string_view Secret = "open sesame";
constexpr Date Noon = UnixEpoch + std::chrono::milliseconds(1'514'808'000'900);

}  // namespace

TEST(Cookie, HoldsAValueAndItsTime) {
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

TEST(Cookie, IsInvalidIfChanged) {
    const std::string cookie = SealCookie("[3,1,2]", Secret, Noon);
    Date created = Noon;
    EXPECT_THROW(OpenCookie(cookie, "open barley", created), std::invalid_argument);
    EXPECT_EQ(created, FirstDate);

    // Changes the bytes, not the text: a text that ends in "Zz" means the same without the "z".
    ASSERT_EQ(FromEncodedString("AAAZz"), FromEncodedString("AAAZ"));
    const std::string bytes = FromEncodedString(cookie);
    for (std::size_t i = 0; i < bytes.size(); ++i) {
        std::string changed = bytes;
        changed[i] ^= 1;
        EXPECT_ANY_THROW(OpenCookie(ToEncodedString(changed), Secret, created)) << i;
        EXPECT_ANY_THROW(OpenCookie(ToEncodedString(bytes.substr(0, i)), Secret, created)) << i;
    }
}
