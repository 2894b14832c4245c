#include "platform/drawing/Artwork.h"

#include <gtest/gtest.h>

#include "platform/drawing/Scribe.h"
#include "platform/drawing/SoftwareRenderer.h"

namespace bingo {

class ArtworkTest : public testing::Test {
  protected:
    Artwork Make(float side) {
        const auto svg = std::make_shared<const TextAsset>(
            "dot.svg", R"(<svg width="8" height="8"><rect width="8" height="8" fill="#27AE55"/></svg>)");
        return {State, svg, {side, side}, Shade::Colour};
    }
    DrawingState State{0};
};

TEST_F(ArtworkTest, ForgottenVersionsAreFreedAndRedrawn) {
    for (const bool hasSketch : {false, true}) {
        Artwork large = Make(400);
        if (hasSketch)
            large.Sketch();
        large.At({400, 400}, true);
        const std::weak_ptr<Sheet> sheet = large.At({400, 400}, true).Piece.Sheet;
        large.ForgetUpTo(State.Frame - 1);
        EXPECT_FALSE(sheet.expired());
        large.ForgetUpTo(State.Frame);
        EXPECT_TRUE(sheet.expired());
        EXPECT_EQ(large.At({400, 400}, true).Piece.Width, hasSketch ? 100 : 400);
        EXPECT_TRUE(large.At({400, 400}, true).IsExact);
    }
}

TEST_F(ArtworkTest, SizesWithTheSamePixelsShareAVersion) {
    Artwork dot = Make(50);
    const auto restAt = [&](float side) {
        dot.At({side, side}, true);
        ++State.Frame;
        dot.At({side, side}, true);
        const auto [piece, isExact] = dot.At({side, side}, true);  // shown twice in one frame
        EXPECT_TRUE(isExact);
        return std::tuple(piece.X, piece.Y, piece.Width);
    };
    const auto first = restAt(52.6f);
    for (int i = 1; i < 12; ++i)
        EXPECT_EQ(restAt(52.6f + 0.07f * float(i)), first);

    for (int side = 54; side < 70; ++side) {  // other sizes still get their versions meanwhile
        for (int frame = 0; frame < 2; ++frame, ++State.Frame) {
            dot.At({53.3f, 53.3f}, true);
            dot.At({float(side), float(side)}, true);
        }
        EXPECT_EQ(dot.At({float(side), float(side)}, true).Piece.Width, side);
    }
}

// A large display may ask for a sprite too large for the graphics card, which would show as a white area.
TEST_F(ArtworkTest, IsNeverTooLargeForAGraphicsCard) {
    const auto svg = std::make_shared<const TextAsset>(
        "fence.svg", R"(<svg width="2000" height="100"><rect width="2000" height="100"/></svg>)");
    Artwork fence(State, svg, {2000, 100}, Shade::Colour);
    for (int frame = 0; frame < 3; ++frame, ++State.Frame)
        fence.At({8000, 400}, true);
    EXPECT_EQ(fence.At({8000, 400}, true).Piece.Sheet->Content().Width, 4096);
}

TEST_F(ArtworkTest, OnlyWhatIsInSightLeavesOldSheets) {
    Artwork seen = Make(100), unseen = Make(100);
    const auto show = [](Artwork& artwork) {
        artwork.At({100, 100}, true);
        return artwork.At({100, 100}, true).Piece;
    };
    seen.Sketch();
    unseen.Sketch();
    const std::weak_ptr<Sheet> first = show(unseen).Sheet;
    SoftwareRenderer renderer(64, 64);
    Scribe scribe(renderer, State);
    LaidText text("Bingo", {});
    scribe.Write(text, {text.Size(), {}, true}, {});  // on the same sheet
    State.Frame += 1000;
    const Pixels before = show(seen).Read();
    EXPECT_FALSE(State.Packer.TakeSurplus(1));
    const auto fillSheet = [&] {
        const std::shared_ptr<Sheet> sheet = State.Packer.Add(Pixels(100, 100)).Sheet;
        while (State.Packer.Add(Pixels(100, 100)).Sheet == sheet)
            continue;
        return sheet;
    };
    EXPECT_EQ(fillSheet(), first.lock());
    EXPECT_FALSE(State.Packer.TakeSurplus(2));
    const std::shared_ptr<Sheet> second = fillSheet();

    std::shared_ptr<Sheet> surplus = State.Packer.TakeSurplus(2);
    ASSERT_EQ(surplus, first.lock());
    EXPECT_EQ(State.Packer.TakeSurplus(1), second);
    seen.MoveOff(*surplus);
    unseen.MoveOff(*surplus);
    scribe.MoveOff(*surplus);
    surplus = nullptr;
    EXPECT_TRUE(first.expired());
    EXPECT_TRUE(seen.At({100, 100}, true).Piece.Read() == before);
    EXPECT_EQ(unseen.At({100, 100}, true).Piece.Width, 64) << "only its sketch is left";
    EXPECT_TRUE(show(unseen).Read() == before);
}

}  // namespace bingo
