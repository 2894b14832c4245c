#include "app/scene/ServiceArt.h"

#include "app/assets/AssetPaths.h"
#include "platform/scene/SceneTest.h"
#include "platform/system/Resources.h"

namespace bingo {

TEST(ServiceArt, FindsColoursById) {
    ServiceArt art;
    art.UpdateColorById({{"old", "00000000"}});
    art.UpdateColorById({{"red", "FF000080"},
                         {"short", "FF00008"},
                         {"odd", "GG0000ff, and more"},
                         {"", "FFFFFFFF"},
                         {"alone"},
                         {"CC_IL_3000", "01020304", "note"},
                         {"3000", "01010101"},
                         {"3000", "0a0B0c0D"}});
    EXPECT_EQ(art.GetColorById("red"), (Colour{255, 0, 0, 128}));
    EXPECT_EQ(art.GetColorById("odd"), (Colour{255, 0, 0, 255}));
    for (const char* const id : {"old", "short", "", "alone"})
        EXPECT_FALSE(art.HasColorById(id)) << id;
    EXPECT_EQ(art.GetColorById("old"), Colour());

    const Colour other{9, 9, 9, 9};
    EXPECT_EQ(art.GetColorByCharacterId(3000, "CC_IL", other), (Colour{1, 2, 3, 4}));
    EXPECT_EQ(art.GetColorByCharacterId(3000, "", other), (Colour{10, 11, 12, 13}));
    EXPECT_EQ(art.GetColorByCharacterId(3001, "CC_IL", other), other);
}

TEST(ServiceArt, FindsSpritesByItem) {
    ServiceArt art;
    art.UpdateSpriteNameByItemDefId(
        {{"ItemDefId", "SpriteName"}, {"12a", "bad"}, {"13", "old"}, {"13", "diamond"}, {"14"}});
    EXPECT_EQ(art.GetSpriteNameByItemDefId(13), "diamond");
    EXPECT_FALSE(art.HasSpriteNameByItemDefId(12));
    EXPECT_FALSE(art.HasSpriteNameByItemDefId(14));
    EXPECT_EQ(art.GetSpriteNameByItemDefId(12), "");
}

TEST(ServiceArt, TurnsColoursGrey) {
    EXPECT_EQ(ServiceArt::ToGreyscale({0, 255, 0, 128}), (Colour{182, 182, 182, 255}));
    EXPECT_EQ(ServiceArt::ToGreyscale(Colour()), Colour());
}

TEST(ServiceArt, GivesEachColumnItsColour) {
    const ServiceArt art;
    for (const auto [ball, column] : {std::pair(1, 0), {15, 0}, {16, 1}, {75, 4}})
        EXPECT_EQ(art.ColourOfBall(ball), art.BallColours[column]) << ball;
}

// Checks the shipped art and its tables.
using ServiceArtContent = SceneTest;

TEST_F(ServiceArtContent, IsComplete) {
    const Pack builtIn(BuiltInPack());
    const ServiceArt& art =
        *builtIn.Load<Template>(AssetPaths::ServiceArt)->Instantiate(Stage.Root).Find<ServiceArt>();
    EXPECT_EQ(art.BallColours.size(), 6u);
    EXPECT_EQ(art.ColourDaub.size(), 14u) << "for combos of 0 to 13 bingos";
    EXPECT_GE(art.Secondary.size(), 4u);
    for (const std::string& sprite : {art.SpriteOverlayStandard, art.SpriteOverlayPowerPlay})
        EXPECT_TRUE(builtIn.Load("art/" + sprite)) << sprite;
    const auto items = builtIn.Load<TextAsset>("Data/SpriteNameByItemDefId");
    for (const CsvRow& row : CsvReader::Read(items->Bytes) | std::views::drop(1))
        EXPECT_TRUE(builtIn.Load("art/" + row[1])) << row[1];
    for (const CsvRow& row : CsvReader::Read(builtIn.Load<TextAsset>("Data/ColorById")->Bytes))
        EXPECT_EQ(row.back().size(), row.front() == "Id" ? 5u : 8u) << row.front();
    EXPECT_TRUE(Logged.Texts.empty());
}

}  // namespace bingo
