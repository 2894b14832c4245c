#include "foundation/text/StringValidator.h"

#include <gtest/gtest.h>

#include <string>

namespace bingo {

TEST(StringValidator, AcceptsOnlyValidEmails) {
    for (const char* email : {"joe@mail.uk", "joe.the_cat+{bingo}@my-mail.example.info", "joe@10.0.0.1",
                              "josé@correo.example.es", "a@b.c.de", "joe@example.online"})
        EXPECT_TRUE(IsValidEmail(email)) << email;

    for (const char* email : {"",
                              "@",
                              "joe",
                              "joe@",
                              "@mail.uk",
                              "joe@mail",
                              "joe@mail.x",
                              "joe@mail.c0m",
                              ".joe@mail.uk",
                              "joe.@mail.uk",
                              "joe..cat@mail.uk",
                              "joe cat@mail.uk",
                              "joe@cat@mail.uk",
                              "joe@mail..uk",
                              "joe@.uk",
                              "joe@10.0.0",
                              "joe@10.0.0.1234",
                              "joe@mail.uk\n",
                              "joe🎱@mail.uk",
                              "joe\u00A0@mail.uk"})
        EXPECT_FALSE(IsValidEmail(email)) << email;

    EXPECT_TRUE(IsValidEmail("joe@mail." + std::string(63, 'a')));
    EXPECT_FALSE(IsValidEmail("joe@mail." + std::string(64, 'a')));
    EXPECT_FALSE(IsValidEmail(std::string(1'000'000, 'a')));
}

TEST(StringValidator, AcceptsOnlyValidPasswords) {
    for (const char* password : {"abcdefgh", "A*#+=/@0", "123456789012345"})
        EXPECT_TRUE(IsValidPassword(password)) << password;
    for (const char* password : {"", "abcdefg", "1234567890123456", "abcd efgh", "pässwörd", "abcdefgh\n"})
        EXPECT_FALSE(IsValidPassword(password)) << password;
}

}  // namespace bingo
