#include "social/faces/AvatarCollection.h"

#include "app/CallHelper.h"
#include "foundation/saving/Files.h"
#include "platform/scene/SceneTest.h"
#include "platform/sdk/SocialSdkTest.h"
#include "platform/widgets/Widgets.h"

namespace bingo {
namespace {

constexpr std::uint32_t Unset = 0xFF111111, Anonymous = 0xFF222222;

Pixels Plain(std::uint32_t colour) {
    Pixels pixels(64, 64);
    std::ranges::fill(pixels.Data, colour);
    return pixels;
}

std::string ReadPng(const std::string& name) {
    return ReadFile(ContentFolder() + "pictures/" + name + ".png").value();
}

class AvatarCollectionTest : public SceneTest {
  protected:
    AvatarCollectionTest() {
        Sdk.Initialized = true;
        Faces.Init(Plain(Unset), Plain(Anonymous));
    }
    Texture& Show(const std::string& socialId) {
        Texture& widget = Stage.Root.AddChild("Face").Add<Texture>();
        Faces.Enqueue(socialId);
        Faces.Set(socialId, widget);
        return widget;
    }
    static std::uint32_t GetMiddle(const Texture& widget) {
        const Pixels atlas = dynamic_cast<Image&>(*widget.Picture).Read();
        return *atlas.At(int(widget.Uv.X * 1024) + 32, 1023 - int(widget.Uv.Y * 1024) - 32);
    }
    std::string Deliver(const std::string& file) {
        Faces.Tick();
        Faces.Tick();
        EXPECT_EQ(Sdk.Pending.size(), 1);
        return Sdk.Respond({.RawResult = file});
    }

    SocialSdkTest Sdk;
    WebClient Web;
    CallHelper Calls{Stage.Routines, Web};
    AvatarCollection Faces{Sdk, Calls};
};

TEST_F(AvatarCollectionTest, FetchesAFaceOnceForAllItsWidgets) {
    const Texture &first = Show("a/../me"), &second = Show("a/../me");
    EXPECT_FLOAT_EQ(first.Uv.X * 1024, 128.5F);
    EXPECT_EQ(GetMiddle(first), Anonymous);

    Calls.DownloadCount = 1;
    Faces.Tick();
    EXPECT_TRUE(Sdk.Pending.empty());
    Calls.DownloadCount = 0;
    EXPECT_EQ(Deliver(ReadPng("fox")), "/a%2F..%2Fme/picture?width=64&height=64");
    EXPECT_NE(GetMiddle(second), Anonymous);
    Faces.Tick();
    EXPECT_TRUE(Sdk.Pending.empty());
}

TEST_F(AvatarCollectionTest, ShowsUnusablePicturesAsAnonymous) {
    const std::string fox = ReadPng("fox");
    const std::string huge = std::string(fox).replace(16, 8, std::string("\0\0\x7F\xFF\0\0\x7F\xFF", 8));
    const std::string files[] = {"",       fox.substr(0, 100), huge, ReadPng("character-3000"),
                                 "<svg/>", "\xFF\xD8\xFF\xE0"};
    for (const std::string& file : files) {
        const Texture& widget = Show(std::to_string(&file - files));
        Deliver(file);
        EXPECT_EQ(GetMiddle(widget), Anonymous) << &file - files;
    }
}

TEST_F(AvatarCollectionTest, IgnoresResponsesAfterAReset) {
    Show("fox");
    Faces.Tick();
    Faces.Reset();
    Sdk.Respond({.RawResult = ReadPng("fox")});
    EXPECT_FALSE(Faces.TexturePacker.Has("fox"));
    Texture& widget = Show("fox");
    Deliver(ReadPng("fox"));
    Faces.Unset(widget);
    EXPECT_EQ(GetMiddle(widget), Unset);
}

TEST_F(AvatarCollectionTest, FullAtlasShowsNewPlayersAsAnonymous) {
    Texture& row = Show("fox");
    Deliver(ReadPng("fox"));
    for (int i = 1; i < 254; ++i)
        Faces.TexturePacker.Add(std::to_string(i), nullptr);
    Faces.Set("late", row);
    EXPECT_EQ(GetMiddle(row), Anonymous);
    EXPECT_FALSE(Faces.TexturePacker.Has("late"));

    Faces.TexturePacker.Remove("fox");
    Faces.Set("late", row);
    EXPECT_FLOAT_EQ(row.Uv.X * 1024, 128.5F);
    EXPECT_EQ(GetMiddle(row), Anonymous);
}

}  // namespace
}  // namespace bingo
