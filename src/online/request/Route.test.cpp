#include "online/request/Route.h"

#include <gtest/gtest.h>

#include "foundation/fields/Fields.h"

namespace bingo {

struct FeedAnimalResponse {
    int hunger = 0;
};
struct FeedAnimalRequest {
    using Route = Post<"/animals/{name}/feed", FeedAnimalResponse>;
    Text name;
};
FIELDS(FeedAnimalResponse, hunger)
FIELDS(FeedAnimalRequest, name)

TEST(Route, IsRegisteredByFields) {
    const auto route = std::ranges::find(Routes(), &TypeOf<FeedAnimalRequest>, &RouteEntry::Request);
    ASSERT_NE(route, Routes().end());
    EXPECT_EQ(route->Method, "POST");
    EXPECT_EQ(route->Path, "/animals/{name}/feed");
    EXPECT_EQ(route->Who, Access::Session);
    EXPECT_EQ(route->Response, &TypeOf<FeedAnimalResponse>);
}

}  // namespace bingo
