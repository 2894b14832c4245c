#include "ui/Toaster.h"

#include "app/AppTest.h"
#include "app/BingoLocalization.h"

namespace bingo {

class ToasterTest : public AppTest {
  protected:
    Registered<BingoLocalization> Localization{BingoService::Localization, *Bus};
    SceneObject& _object = Build(R"(
<Object With="Toaster"><Sprite Name="Toast"><Label Name="LabelDescription"/></Sprite></Object>)");
    Toaster& _toaster = *_object.Find<Toaster>();
    const SceneObject& _toast = *_object.FindChild("Toast");
    int _calls = 0;
};

TEST_F(ToasterTest, ToastDisappearsByItself) {
    EXPECT_FALSE(_toast.IsActive());
    _toaster.CreateToast("Nothing_Of_That_Name", [&] { ++_calls; });
    PlayFor(0.3);
    EXPECT_EQ(_toaster.LabelDescription->Caption, "Nothing_Of_That_Name");
    EXPECT_EQ(_toast.Scale, (Vector2{1, 1}));
    PlayFor(1.8);
    EXPECT_TRUE(_toast.IsActive());
    PlayFor(0.5);
    EXPECT_FALSE(_toast.IsActive());
    EXPECT_EQ(_calls, 1);
}

TEST_F(ToasterTest, RemovingAToastReturnsItsCallback) {
    _toaster.CreateToast("Btn_OK", [&] { ++_calls; });
    PlayFor(1);
    const std::function<void()> task = _toaster.RemoveToastNow();
    PlayFor(0.3);
    EXPECT_FALSE(_toast.IsActive());
    EXPECT_EQ(_calls, 0);
    task();
    EXPECT_EQ(_calls, 1);
}

}  // namespace bingo
