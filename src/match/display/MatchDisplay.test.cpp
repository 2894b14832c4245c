#include <gmock/gmock.h>

#include "match/MatchTest.h"
#include "match/display/MatchStage.h"
#include "platform/SceneTest.h"
#include "platform/Window.h"

namespace bingo {

using testing::IsEmpty;

// A match that is played by touch. No ball comes unless the test calls it.
class MatchDisplayTest : public SceneTest {
  protected:
    void Begin(int cards) {
        BnMatchTuningDto tuning = PlainTuning();
        tuning.HopperSpeed = 1000;
        tuning.DaubPattern = {12};
        Match.Begin({.CardNumber = cards, .CardSeed1 = 1, .CardSeed2 = 2, .GameSeed1 = 3, .GameSeed2 = 4},
                    tuning);
        Match.PlayFor(1.2);
    }
    BingoSquare& Square(int card, int index) { return Match.Game->Cards[card].Squares[index]; }
    void Call(const BingoSquare& square) {
        Match.Game->BallHopper.EnqueuePresetBallBingo(square.GetValue());
        Match.Game->PullBall();
    }
    SceneObject& ObjectAt(MatchPlace place) { return *Ref(Match.Game->View->ObjectAt(place)); }
    Vector2 PlaceOf(MatchPlace place) { return ObjectAt(place).WorldPosition(); }
    bool Shows(const BingoSquare& square, std::string_view part) {
        return ObjectAt(square).FindDescendant(part)->IsActive();
    }

    MatchStage Match{Stage};
};

TEST_F(MatchDisplayTest, TellsRightAndWrongDaubsApart) {
    Begin(2);
    BingoSquare& called = Square(1, 7);
    Call(called);
    Tap(Stage, PlaceOf(called));
    EXPECT_TRUE(called.HasStatesAny(BingoSquareState::DaubedCorrectly));
    EXPECT_TRUE(Shows(called, "Daub"));
    EXPECT_FALSE(Shows(called, "Label"));

    BingoSquare& wrong = Square(0, 24);
    Tap(Stage, PlaceOf(wrong));
    EXPECT_TRUE(Shows(wrong, "Daub"));
    EXPECT_TRUE(Shows(wrong, "Label"));
    Tap(Stage, PlaceOf(wrong));
    EXPECT_FALSE(Shows(wrong, "Daub"));
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

TEST_F(MatchDisplayTest, DaubsWhereAFingerLeavesTheCard) {
    Begin(2);
    const auto isDaubed = [&](int card, int index) {
        return Square(card, index).HasStatesAny(BingoSquareState::DaubedUser);
    };
    Touches& touch = Stage.Touch;
    touch.Press(PlaceOf(Square(0, 0)), 1);
    touch.Press(PlaceOf(Square(1, 0)), 2);
    Match.PlayFor(0.5);
    touch.Move(PlaceOf(Square(0, 3)), 1);
    touch.Release(2);
    touch.Release(1);
    EXPECT_TRUE(isDaubed(0, 3));
    EXPECT_FALSE(isDaubed(1, 0)) << "one finger at a time";
    EXPECT_FALSE(isDaubed(0, 0));

    touch.Press(PlaceOf(Square(0, 1)));
    touch.Move({0, 390});
    touch.Release();
    EXPECT_FALSE(isDaubed(0, 1)) << "it slid off the card";

    touch.Press(PlaceOf(Square(0, 1)));
    touch.Cancel();
    EXPECT_FALSE(isDaubed(0, 1)) << "the game lost the focus";
}

TEST_F(MatchDisplayTest, BingoButtonLightsUp) {
    Begin(1);
    const MatchPlace button{MatchPlace::BingoButton};
    const auto isLit = [&] { return ObjectAt(button).FindDescendant("Ready")->IsActive(); };
    for (const int index : {10, 11, 13, 14}) {
        Stage.Step();
        EXPECT_FALSE(isLit());
        Call(Square(0, index));
        Tap(Stage, PlaceOf(Square(0, index)));
    }
    Stage.Step();
    EXPECT_TRUE(isLit());

    Tap(Stage, PlaceOf(button));
    Match.PlayFor(3);
    EXPECT_EQ(Match.Game->Cards[0].BingoCountTotal, 1);
    EXPECT_FALSE(isLit());
    Tap(Stage, PlaceOf(button));
    EXPECT_EQ(Match.Game->Cards[0].BingoCountTotal, 1);
    EXPECT_TRUE(Stage.Find("VFX_BadBingo")) << "a false alarm looks like one";
}

TEST_F(MatchDisplayTest, GoesOnInAWindowOfAnotherShape) {
    Begin(2);
    Call(Square(0, 0));
    for (const float width : {1920.0F, 1067.0F, 1280.0F}) {
        Screen.Width = width;
        Stage.Step();
        EXPECT_LT(std::abs(PlaceOf(Square(1, 24)).X), width / 2);
        BingoSquare& square = Square(1, int(width) % 10);
        Tap(Stage, PlaceOf(square));
        EXPECT_TRUE(square.HasStatesAny(BingoSquareState::DaubedUser)) << width;
    }
    EXPECT_TRUE(ObjectAt(Match.Game->Balls.back()).IsActive());
}

TEST_F(MatchDisplayTest, IsSetUpBeforeItIsSeen) {
    BingoSceneTools::ShowScene("");
    Begin(1);
    BingoSceneTools::ShowScene(BingoSceneGameplay::SceneGameplay);
    Call(Square(0, 4));
    Match.PlayFor(1);
    EXPECT_TRUE(ObjectAt(Match.Game->Balls.back()).IsActive());
    EXPECT_TRUE(Shows(Square(0, 4), "Label"));
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

// What a match has put on the screen is gone when the next one begins.
TEST_F(MatchDisplayTest, EveryMatchBeginsAlike) {
    const auto countShown = [&] {
        int count = 0;
        SceneObjectTools::Walk(Stage.Root, [&](SceneObject& object) { count += object.IsActive(); });
        return count;
    };
    Begin(4);
    const int shown = countShown();
    for (int i = 0; i < 10; ++i) {
        for (int ball = 0; ball < 20; ++ball) {
            Match.Game->PullBall();
            Match.Game->DaubingTool.DaubSquaresCalled();
            Match.Game->DaubingTool.BingoAllCards();
            Match.PlayFor(0.2);
        }
        Begin(4);
        Match.PlayFor(3);
        EXPECT_EQ(countShown(), shown);
    }
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

// Tutorials look for these.
TEST_F(MatchDisplayTest, SquaresAreFoundByName) {
    Begin(2);
    EXPECT_EQ(Stage.Find("BingoCard_2")->FindDescendant("BingoSquare_07"), &ObjectAt(Square(1, 7)));
    EXPECT_TRUE(Stage.FindWithTag("Overlay"));
}

// --- Layout, with the real pictures ---

struct Shape {
    int Width, Height, Cards;
};
void PrintTo(const Shape& shape, std::ostream* out) {
    *out << shape.Cards << " cards on " << shape.Width << "x" << shape.Height;
}

class MatchLayoutTest : public testing::TestWithParam<Shape> {
  protected:
    // What lies side by side, without the shadows and ears round it.
    std::map<std::string, Rect> FindParts() {
        constexpr float Edge = 0.08F;
        std::map<std::string, Rect> parts;
        for (const char* const name :
             {"StarBar", "StarPlate", "Goal", "BingosLeft", "Wide", "Tall", "Options", "Frame", "bingoButton",
              "PowerPlayMeterIcon", "HeatDisplay", "winnerAvatar"})
            for (const Widget* const widget : Stage.Root.FindAllBelow<Widget>()) {
                if (widget->Object().Name != name || !widget->Object().IsActive())
                    continue;
                const Rect area = widget->BoundsIn(Stage.Root);
                const Vector2 corner = area.At({Edge, Edge});
                parts[name + std::to_string(parts.size())] = {corner.X, corner.Y, area.Width * (1 - 2 * Edge),
                                                              area.Height * (1 - 2 * Edge)};
            }
        return parts;
    }

    LogTest Logged;
    Device ThisDevice;
    Window Screen{
        "Test", {.Width = GetParam().Width, .Height = GetParam().Height, .Shot = "none"}, ThisDevice};
    Clock Time;
    Scene Stage{Time};
};

TEST_P(MatchLayoutTest, HasRoomForEverything) {
    Stage.Screen = &Screen.Screen();
    MatchStage match(Stage);
    match.Begin(
        {.CardNumber = GetParam().Cards, .CardSeed1 = 1, .CardSeed2 = 2, .GameSeed1 = 3, .GameSeed2 = 4},
        PlainTuning());
    Stage.Step();

    const Vector2 screen = Screen.Screen().Size();
    const std::map<std::string, Rect> parts = FindParts();
    for (const auto& [name, area] : parts) {
        for (const Vector2 corner : {area.At({0, 0}), area.At({1, 1})})
            EXPECT_TRUE(std::abs(corner.X) < screen.X / 2 && std::abs(corner.Y) < screen.Y / 2) << name;
        for (const auto& [otherName, other] : parts)
            EXPECT_TRUE(name == otherName || area.X + area.Width < other.X ||
                        other.X + other.Width < area.X || area.Y + area.Height < other.Y ||
                        other.Y + other.Height < area.Y)
                << name << " and " << otherName;
    }
    EXPECT_GT(parts.size(), 10U);
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Shapes, MatchLayoutTest,
                         testing::Values(Shape{960, 640, 1}, Shape{1280, 800, 1}, Shape{960, 640, 2},
                                         Shape{1024, 768, 2}, Shape{1280, 800, 2}, Shape{2340, 1080, 2},
                                         Shape{1024, 768, 3}, Shape{1024, 768, 4}, Shape{1280, 800, 4},
                                         Shape{1920, 1080, 4}));

}  // namespace bingo
