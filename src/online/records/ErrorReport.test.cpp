#include "online/records/ErrorReport.h"

#include <gtest/gtest.h>

namespace bingo {

TEST(ErrorReport, IncludesNestedExceptions) {
    ExceptionChain chain;
    try {
        try {
            throw std::out_of_range("no room 7");
        } catch (const std::exception&) {
            std::throw_with_nested(std::runtime_error("no match"));
        }
    } catch (const std::exception& error) {
        chain = ToExceptionChain(error);
    }
    ASSERT_EQ(chain.size(), 2u);
    EXPECT_EQ(GetCombinedMessage(chain), "no match> no room 7 \n");

    EXPECT_NE(chain[0].StackTrace.find("ErrorReport"), std::string::npos);

    chain[0].StackTrace = "";
    chain[1].StackTrace = "GetRoom";
    EXPECT_EQ(GetCombinedCallstack(chain), "Main Stack:\n\n.Inner\nGetRoom\n\n");
    EXPECT_EQ(GenerateStackTraceCrc(ExceptionChain{chain[1]}),
              GenerateStackTraceCrc("std::out_of_rangeMain Stack:\nGetRoom\n"));
}

}  // namespace bingo
