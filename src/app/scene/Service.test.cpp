#include "app/scene/Service.h"

#include "platform/scene/SceneTest.h"

namespace bingo {

struct BingosLeftTest : Component {};
FIELDS(BingosLeftTest)

using ServiceTest = SceneTest;

TEST_F(ServiceTest, RemembersObjectsUntilTheyAreDestroyed) {
    Service service(Stage);
    EXPECT_FALSE(service.FindObject<BingosLeftTest>());
    EXPECT_THROW(service.FindObject<BingosLeftTest>()->Object(), std::runtime_error) << "and does not crash";

    BingosLeftTest& first = Stage.Root.AddChild("first").Add<BingosLeftTest>();
    EXPECT_EQ(service.FindObject<BingosLeftTest>().Get(), &first);
    BingosLeftTest& second = Stage.Root.AddChild("second").Add<BingosLeftTest>();
    first.Object().SetActive(false);
    EXPECT_EQ(service.FindObject<BingosLeftTest>().Get(), &first);
    EXPECT_FALSE(service.Register(&second));

    first.Object().Destroy();
    Stage.Step();
    EXPECT_EQ(service.FindObject<BingosLeftTest>().Get(), &second);
}

TEST_F(ServiceTest, HoldsOneObjectPerNamedType) {
    Service service(Stage);
    std::runtime_error first("first"), second("second");
    EXPECT_TRUE(service.Register<std::exception>(&first));
    EXPECT_FALSE(service.Register<std::exception>(&second));
    EXPECT_EQ(service.Find<std::runtime_error>(), nullptr);
    EXPECT_FALSE(service.Unregister<std::exception>(&second));
    EXPECT_EQ(service.Find<std::exception>(), &first);
    EXPECT_TRUE(service.Unregister<std::exception>());
    EXPECT_FALSE(service.Unregister<std::exception>());

    EXPECT_TRUE(service.Register<std::string>(nullptr));
    EXPECT_FALSE(service.Register<std::string>(nullptr));
    EXPECT_EQ(service.FindOrNew<std::string>(), nullptr);
    EXPECT_TRUE(service.Unregister<std::string>());
    EXPECT_EQ(service.FindOrNew<std::string>(/*create=*/false), nullptr);

    *service.FindOrNew<std::string>() = "made once";
    EXPECT_EQ(*service.FindOrNew<std::string>(), "made once");
    service.Reset();
    EXPECT_EQ(service.Find<std::string>(), nullptr);
}

}  // namespace bingo
