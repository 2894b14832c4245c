#include "app/Service.h"

#include "platform/SceneTest.h"

namespace bingo {

struct BingosLeftTest : Component {};
FIELDS(BingosLeftTest)

using ServiceTest = SceneTest;

TEST_F(ServiceTest, ObjectIsKnownUntilItIsDestroyed) {
    Service service(Stage);
    EXPECT_EQ(service.FindObject<BingosLeftTest>(), nullptr);

    BingosLeftTest& first = Stage.Root.AddChild("first").Add<BingosLeftTest>();
    EXPECT_EQ(service.FindObject<BingosLeftTest>(), &first);
    BingosLeftTest& second = Stage.Root.AddChild("second").Add<BingosLeftTest>();
    first.Object().SetActive(false);
    EXPECT_EQ(service.FindObject<BingosLeftTest>(), &first);
    EXPECT_FALSE(service.Register(second));

    first.Object().Destroy();
    Stage.Step();
    EXPECT_EQ(service.FindObject<BingosLeftTest>(), &second);
}

}  // namespace bingo
