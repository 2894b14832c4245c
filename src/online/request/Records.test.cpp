#include <gtest/gtest.h>

#include "foundation/Fields.h"

namespace bingo {

// A table with its members in another order than theirs would throw only when the game first needs it.
TEST(Records, AllHaveAGoodTable) {
    EXPECT_GT(AllFields().size(), 500u);
    for (const TypeGetter fields : AllFields())
        EXPECT_NO_THROW(fields());
}

}  // namespace bingo
