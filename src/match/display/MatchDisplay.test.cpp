#include <gmock/gmock.h>

#include "app/AudioDefs.h"
#include "app/assets/ResourceFacade.h"
#include "match/MatchTest.h"
#include "match/display/MatchStage.h"
#include "match/display/RootGameplay.h"
#include "match/display/WinnerPanel.h"
#include "online/records/BnStaticData.h"
#include "platform/drawing/Window.h"
#include "platform/scene/SceneTest.h"
#include "server/ServerContent.h"

namespace bingo {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

// Records the sounds that are played.
class SoundRecorder : public AudioManagerPassthrough {
  public:
    void PlayVoice(const std::string& audioIdSuffix) override { _sounds.push_back(audioIdSuffix); }
    void PlaySfx(const std::string& audioId) override { _sounds.push_back(audioId); }
    void PlaySfx(const std::string& audioId, float pitch) override {
        PlaySfx(fmt::format("{} {}", audioId, pitch));
    }
    std::vector<std::string> Take() { return std::exchange(_sounds, {}); }

  private:
    std::vector<std::string> _sounds;
};

// A match played by touch. After the first ball, balls come only when the test calls them.
class MatchDisplayTest : public SceneTest {
  protected:
    MatchDisplayTest() {
        BingoService::Audio = &Sounds;
        Tuning.HopperSpeed = 1000;
        Tuning.DaubPattern = {12};
    }
    void Begin(int cards) {
        Match.Begin({.CardNumber = cards, .CardSeed1 = 1, .CardSeed2 = 2, .GameSeed1 = 3, .GameSeed2 = 4},
                    Tuning);
        Match.PlayFor(1.2);
        Sounds.Take();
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
    // Returns what is shown of a square: its pictures, from the lowest to the highest, and its number.
    std::string LookOf(const BingoSquare& square) {
        std::string pictures;
        for (const Sprite* const sprite : ObjectAt(square).FindAllBelow<Sprite>())
            if (sprite->Object().IsActive() && !sprite->Image.empty())
                pictures += (pictures.empty() ? "" : " ") + sprite->Image;
        const Label& number = *ObjectAt(square).FindBelow<Label>();
        return pictures + (number.Object().IsActive() ? " " + number.Caption : "");
    }
    bool IsDaubed(int card, int index) {
        return Square(card, index).HasStatesAny(BingoSquareState::DaubedUser);
    }
    SceneObject& Find(const char* name) { return *Ref(Stage.Find(name)); }
    void LetOpponentsWin(int count) {
        for (int i = 0; i < count; ++i)
            Match.Game->BingoGameCallHandler.OnBingoCallOpponent(SocialUser());
        Stage.Step();
    }
    BingoGameStatsHandler& Stats() { return Match.Game->BingoGameStatsHandler; }

    BnMatchTuningDto Tuning = PlainTuning();
    SoundRecorder Sounds;
    MatchStage Match{Stage};
};

TEST_F(MatchDisplayTest, SquaresShowTheirState) {
    Begin(2);
    BingoSquare& called = Square(1, 7);
    const std::string number = std::to_string(called.GetValue());
    EXPECT_EQ(LookOf(called), "square " + number);
    Call(called);
    EXPECT_EQ(LookOf(called), "square-called " + number);
    Match.Game->BallHopper.TryAddBallValue(Square(1, 8).GetValue(), 1);  // as a power play does
    Call(Square(1, 8));
    EXPECT_EQ(LookOf(called), "square " + number) << "only the newest number is marked";
    Tap(Stage, PlaceOf(called));
    EXPECT_TRUE(called.HasStatesAny(BingoSquareState::DaubedCorrectly));
    EXPECT_EQ(LookOf(called), "square stamp");

    BingoSquare& wrong = Square(0, 24);
    Tap(Stage, PlaceOf(wrong));
    EXPECT_EQ(LookOf(wrong), "square stamp-ink " + std::to_string(wrong.GetValue()));
    Tap(Stage, PlaceOf(wrong));
    EXPECT_EQ(LookOf(wrong), "square " + std::to_string(wrong.GetValue()));

    BingoSquare& changed = Square(0, 23);
    EXPECT_TRUE(changed.Card->SetNewValueOnSquareIfAvailable(changed, Match.Game->BallHopper));
    changed.SetBonus(BingoSquareBonus{.Bonus = RoomBonus::TREATS});
    EXPECT_EQ(LookOf(changed), "square IMG_rewards_treats " + std::to_string(changed.GetValue()));
    changed.SetStates(BingoSquareState::Blocked);
    changed.SetBlockerArt("IMG_blocker_sand");
    EXPECT_EQ(LookOf(changed), "square IMG_blocker_sand IMG_rewards_treats");

    for (const int index : {10, 11, 13, 14})
        Match.Game->DaubingTool.Daub(Square(0, index), true);
    EXPECT_EQ(LookOf(Square(0, 10)), "square stamp");
    Match.Game->CallBingo(Match.Game->Cards[0]);
    EXPECT_EQ(LookOf(Square(0, 10)), "square stamp-ink stamp-paw");
    EXPECT_EQ(LookOf(Square(0, 12)), "square-free") << "it was free from the start";
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

TEST_F(MatchDisplayTest, DaubsWhereTheFingerIsLifted) {
    Begin(2);
    Touches& touch = Stage.Touch;
    touch.Press(PlaceOf(Square(0, 0)), 1);
    touch.Press(PlaceOf(Square(1, 0)), 2);
    Match.PlayFor(0.5);
    touch.Move(PlaceOf(Square(0, 3)), 1);
    touch.Release(2);
    touch.Release(1);
    EXPECT_TRUE(IsDaubed(0, 3));
    EXPECT_FALSE(IsDaubed(1, 0)) << "one finger at a time";
    EXPECT_FALSE(IsDaubed(0, 0));

    touch.Press(PlaceOf(Square(0, 1)));
    touch.Move({0, 390});
    touch.Release();
    EXPECT_FALSE(IsDaubed(0, 1)) << "it slid off the card";

    touch.Press(PlaceOf(Square(0, 1)));
    touch.Cancel();
    EXPECT_FALSE(IsDaubed(0, 1)) << "the game lost the focus";
}

TEST_F(MatchDisplayTest, MagnifiesDaubableSquares) {
    Begin(1);
    const auto magnified = [&] {
        const auto* const magnifier = Stage.FindComponent<BingoSquarePopup>();
        return magnifier ? magnifier->ValueLabel->Caption : "";
    };
    Stage.Touch.Press(PlaceOf(Square(0, 11)));
    EXPECT_EQ(magnified(), std::to_string(Square(0, 11).GetValue()));
    Stage.Touch.Move(PlaceOf(Square(0, 12)));
    EXPECT_EQ(magnified(), "") << "it is free";
    Stage.Touch.Move(PlaceOf(Square(0, 13)));
    EXPECT_EQ(magnified(), std::to_string(Square(0, 13).GetValue()));
    Stage.Touch.Release();
    EXPECT_EQ(magnified(), "");
}

TEST_F(MatchDisplayTest, DroppedFramesLoseNoTaps) {
    Begin(2);
    const auto frame = Match.Game->Frame;
    for (const int card : {0, 1})
        for (const int index : {0, 24}) {
            Call(Square(card, index));
            Tap(Stage, PlaceOf(Square(card, index)));
        }
    Stage.Touch.Press(PlaceOf(Square(0, 1)));
    Stage.Frame(600);
    Stage.Touch.Release();
    for (const int card : {0, 1})
        for (const int index : {0, 24})
            EXPECT_TRUE(Square(card, index).HasStatesAny(BingoSquareState::DaubedCorrectly));
    EXPECT_TRUE(IsDaubed(0, 1));
    EXPECT_LT(Match.Game->Frame - frame, Clock::StepsPerSecond) << "no ball is called unseen";
}

TEST_F(MatchDisplayTest, FingerOfTheLastMatchBlocksNothing) {
    Begin(4);
    Stage.Touch.Press(PlaceOf(Square(3, 0)), 1);
    Begin(2);
    Stage.Touch.Release(1);
    Tap(Stage, PlaceOf(Square(0, 0)));
    EXPECT_TRUE(IsDaubed(0, 0));
}

TEST_F(MatchDisplayTest, HintReplacesTheBingoButton) {
    Begin(1);
    BingoCard& card = Match.Game->Cards[0];
    const auto isGolden = [&] { return ObjectAt(Square(0, 0)).Find<Sprite>()->Image == "square-called"; };
    Call(Square(0, 0));
    EXPECT_TRUE(isGolden());
    card.SetSelectionState(BingoCardSelection::Row, 3, true);
    EXPECT_FALSE(isGolden()) << "nothing else asks for a tap";
    EXPECT_TRUE(Stage.Find("Hint"));
    EXPECT_FALSE(Stage.Find("bingoButton"));
    EXPECT_TRUE(Find("RowsGridSprites").Children()[3]->IsActive());
    card.UnsetSelectionState();
    EXPECT_TRUE(isGolden());
    EXPECT_FALSE(Stage.Find("Hint"));
    EXPECT_TRUE(Stage.Find("bingoButton"));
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
    Match.PlayFor(1);
    EXPECT_EQ(Find("labelCombo").Find<Label>()->Caption, "BINGO!");
    EXPECT_EQ(Find("labelScore").Find<Label>()->Caption, "+100");
    for (const int index : {2, 7, 17, 22})
        Match.Game->DaubingTool.Daub(Square(0, index), true);
    Tap(Stage, PlaceOf(button));
    Match.PlayFor(2.9);
    EXPECT_EQ(Find("labelCombo").Find<Label>()->Caption, "DOUBLE") << "for three seconds of its own";
    Match.PlayFor(0.2);
    EXPECT_FALSE(Stage.Find("labelCombo"));
    EXPECT_EQ(Match.Game->Cards[0].BingoCountTotal, 2);
    EXPECT_FALSE(isLit());
    Tap(Stage, PlaceOf(button));
    EXPECT_EQ(Match.Game->Cards[0].BingoCountTotal, 2);
    EXPECT_TRUE(Stage.Find("VFX_BadBingo")) << "a false call shows its effect";
}

TEST_F(MatchDisplayTest, GoesOnAfterAResize) {
    Begin(2);
    Call(Square(0, 0));
    for (const float width : {1920.0F, 1067.0F, 1280.0F}) {
        Stage.Touch.Press(PlaceOf(Square(0, 23)));
        Screen.Width = width;
        Stage.Step();
        Stage.Touch.Release();
        EXPECT_EQ(Match.Game->Cards[0].DaubedBitmask, 1 << 12) << "the card has moved under the finger";
        EXPECT_LT(std::abs(PlaceOf(Square(1, 24)).X), width / 2);
        BingoSquare& square = Square(1, int(width) % 10);
        Tap(Stage, PlaceOf(square));
        EXPECT_TRUE(square.HasStatesAny(BingoSquareState::DaubedUser)) << width;
    }
    EXPECT_TRUE(ObjectAt(Match.Game->Balls.back()).IsActive());
}

TEST_F(MatchDisplayTest, CanBeSetUpWhileHidden) {
    BingoSceneTools::ShowScene("");
    Begin(1);
    BingoSceneTools::ShowScene(BingoSceneGameplay::SceneGameplay);
    Call(Square(0, 4));
    Match.PlayFor(1);
    EXPECT_TRUE(ObjectAt(Match.Game->Balls.back()).IsActive());
    EXPECT_TRUE(Shows(Square(0, 4), "Label"));
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

TEST_F(MatchDisplayTest, ShowsOnlyTheCardsInPlay) {
    for (const int cards : {4, 3, 1, 2}) {
        Begin(cards);
        for (int card = 1; card <= 4; ++card)
            EXPECT_EQ(bool(Stage.Find(fmt::format("BingoCard_{}", card))), card <= cards) << cards;
    }
}

// Tap scripts rely on the names of cards and squares.
TEST_F(MatchDisplayTest, SquaresAreFoundByName) {
    Begin(2);
    EXPECT_EQ(Stage.Find("BingoCard_2")->FindDescendant("BingoSquare_07"), &ObjectAt(Square(1, 7)));
    EXPECT_TRUE(Stage.FindWithTag("Overlay"));
}

// --- Balls and flights ---

TEST_F(MatchDisplayTest, BallsShowAndSayTheirNumber) {
    Begin(1);
    for (const auto& [index, letter] : {std::pair(0, 'b'), {9, 'i'}, {11, 'n'}, {15, 'g'}, {24, 'o'}}) {
        Call(Square(0, index));
        const std::string number = std::to_string(Square(0, index).GetValue());
        const SceneObject& ball = ObjectAt(Match.Game->Balls.back());
        EXPECT_EQ(ball.Find<Sprite>()->Image, std::string("ball-") + letter);
        EXPECT_EQ(ball.FindBelow<Label>()->Caption, number);
        EXPECT_THAT(Sounds.Take(), ElementsAre(letter + number));
    }
}

TEST_F(MatchDisplayTest, BallsComeAndGo) {
    Begin(2);
    const auto countBalls = [&] { return Find("Wide").FindAllBelow<BingoBallDisplay>().size(); };
    for (int i = 0; i < 6; ++i)
        Match.Game->PullBall();
    EXPECT_EQ(countBalls(), 7U);
    Match.PlayFor(1.2);
    EXPECT_EQ(countBalls(), 6U);

    Match.Game->BallHopper.EnqueuePresetBallBonus(RoomBonus::DAUB_SINGLE, 1);
    Match.Game->PullBall();
    Match.PlayFor(1.2);
    EXPECT_TRUE(Tap(ObjectAt(Match.Game->Balls.back())));
    EXPECT_EQ(Find("Overlay").Children().size(), 2U) << "a stamp for each card";
    Match.PlayFor(1.5);
    EXPECT_THAT(Find("Overlay").Children(), IsEmpty());
    EXPECT_EQ(countBalls(), 5U);
}

TEST_F(MatchDisplayTest, IconsStartAtALeavingMysteryBall) {
    Begin(2);
    Match.Game->BallHopper.EnqueuePresetBallBonus(RoomBonus::DAUB_SINGLE, 1);
    Match.Game->PullBall();
    const int pull = Match.Game->Balls.back().Pull;
    const SceneObject& ball = ObjectAt(Match.Game->Balls.back());
    for (int i = 0; i < 6; ++i)
        Match.Game->PullBall();
    Match.PlayFor(0.2);
    Match.Game->TapBall(pull);
    ASSERT_EQ(Find("Overlay").Children().size(), 2U);
    const Vector2 way = Find("Overlay").Children()[0]->WorldPosition() - ball.WorldPosition();
    EXPECT_LT(std::hypot(way.X, way.Y), 1);
    Match.PlayFor(1.5);
    EXPECT_FALSE(ball.IsActive());
}

TEST_F(MatchDisplayTest, ReportsAMissingTemplate) {
    ResourceFacade& resources = *BingoService::ResourceFacade;
    resources.Unload("Bundles/Gameplay/BingoCard");
    resources.IsLoadingAllowedBundle = resources.IsLoadingAllowedResource = false;
    RootGameplay& root = Stage.Root.AddChild("Other").Add<RootGameplay>();
    root.BingoCard = {&root.Object()};
    std::string failure;
    Stage.Routines.Enqueue([&] { return root.Load(); }, {},
                           [&](const std::exception& error) { failure = error.what(); });
    PlayFor(0.5);
    EXPECT_THAT(failure, HasSubstr(".template that can be read"));
    EXPECT_FALSE(root.IsLoaded());
}

TEST_F(MatchDisplayTest, RoomMayHaveMoreStarsThanTheMeter) {
    Tuning.StarThresholds = {100, 200, 300, 400};
    Begin(2);
    Stats().AddScore(500);
    Match.PlayFor(1);
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

TEST_F(MatchDisplayTest, AddedBallsAreCountedWhenTheyArrive) {
    Begin(2);
    Match.Game->View->FlyAddedBall(Square(0, 0), 30);
    Match.PlayFor(0.7);
    EXPECT_THAT(DrawAll(), Not(HasSubstr("x30\"")));
    Match.PlayFor(0.4);
    EXPECT_THAT(DrawAll(), HasSubstr("x30\""));
    Match.PlayFor(1.2);
    EXPECT_THAT(DrawAll(), Not(HasSubstr("x30\"")));
}

// --- Panels ---

TEST_F(MatchDisplayTest, BarReachesEachStarAtItsScore) {
    const struct {
        List<int> Thresholds;
        std::array<float, 3> Places;  // in a bar from -139 to 139
    } cases[] = {{{100, 250, 500}, {-70, 0, 116}},
                 {{1, 490, 500}, {-70, 70, 116}},  // the first star keeps away from the start of the bar
                 {{0, 0, 0}, {24, 70, 116}}};
    Screen.PictureSizes["star-bar-fill"] = {278, 40};
    for (const auto& [thresholds, places] : cases) {
        Tuning.StarThresholds = thresholds;
        Begin(2);
        const StarMeter& meter = *Stage.FindComponent<StarMeter>();
        for (int i = 0; i < 3; ++i)
            EXPECT_NEAR(meter.stars[i]->Object().Position.X, places[i], 0.1) << thresholds[0];
        Stats().AddScore(thresholds[1]);
        Match.PlayFor(1);
        EXPECT_NEAR(meter.ImageMeter->FillAmount, thresholds[2] > 0 ? 0.5 + places[1] / 278 : 1, 0.01);
        Stats().AddScore(9999);
        Match.PlayFor(1);
        EXPECT_NEAR(meter.ImageMeter->FillAmount, 1, 0.01);
    }
}

TEST_F(MatchDisplayTest, TwoStarsAtOncePlayBothSounds) {
    Begin(4);
    Stats().AddScore(2500);
    Match.PlayFor(1);
    EXPECT_THAT(Sounds.Take(), ElementsAre(AudioDefs::STAR_METER[0], AudioDefs::STAR_METER[1]));
    EXPECT_THAT(DrawAll(), HasSubstr("\"2,500\""));
}

TEST_F(MatchDisplayTest, AlertRisesWithTheLastBingos) {
    Begin(1);
    BingosLeft& panel = *Stage.FindComponent<BingosLeft>();
    panel.BingosLeftStartAlert = 20;
    panel.Pitch = {1, 10};
    panel.PitchIncrement = 1;
    Stats().BingoCounter.SetLimit(30);
    Stage.Step();
    const auto hear = [&](int order) {
        Stats().BingoCounter.SetOrder(order);
        Stage.Step();
        return Sounds.Take();
    };
    EXPECT_THAT(hear(9), IsEmpty());
    EXPECT_THAT(hear(10), ElementsAre("aud_sfx_finalTenBingoAlert"));
    EXPECT_THAT(hear(11), ElementsAre("aud_sfx_lastTenBingoHurryBeep 2"));
    EXPECT_THAT(hear(29), ElementsAre("aud_sfx_lastTenBingoHurryBeep 10"));
    hear(31);
    EXPECT_EQ(panel.valueLabel->Caption, "0");
    hear(9);
    EXPECT_THAT(hear(11), ElementsAre("aud_sfx_finalTenBingoAlert")) << "two at once";
}

TEST_F(MatchDisplayTest, CountsWinnersWhileHidden) {
    Screen.Width = 1200;
    Begin(2);
    Stats().BingoCounter.SetLimit(30);
    LetOpponentsWin(12);
    EXPECT_FALSE(Stage.Find("0000000012"));

    Screen.Width = 1280;
    Match.PlayFor(1.5);
    const WinnerAvatarSquare& latest = *Find("0000000012").Find<WinnerAvatarSquare>();
    EXPECT_EQ(latest.numberLabel->Caption, "12th");
    EXPECT_TRUE(latest.Icon->Object().IsActive());
    EXPECT_EQ(latest.Icon->Image, "frog-happy");
    EXPECT_NEAR(latest.Object().WorldPosition().Y, Find("Places").WorldPosition().Y, 1);
    EXPECT_TRUE(Stage.Find("0000000013"));
    Stats().BingoCounter.SetLimit(13);
    LetOpponentsWin(1);
    EXPECT_FALSE(Stage.Find("0000000014")) << "nobody can take it";

    Begin(2);
    EXPECT_EQ(Find("grid").Children().size(), 5U);
}

TEST_F(MatchDisplayTest, GoalShowsWhatIsLeft) {
    Tuning.Requirements = {{BnRequirementType::Bingo, "", 2}};
    Begin(1);
    const Label& goal = *Stage.FindComponent<ObjectiveDisplay>()->Object().Find<Label>();
    EXPECT_EQ(goal.Caption, "Get 2 bingos");
    Match.PlayFor(4);
    EXPECT_EQ(goal.Caption, "Need 1,000 points");
    Stats().AddScore(50);
    Stage.Step();
    EXPECT_EQ(goal.Caption, "Need 950 points");

    Tuning.Requirements = {{BnRequirementType::GetBingos, "", 1}};
    Begin(2);
    EXPECT_EQ(goal.Caption, "Get 1 bingo or more!");
    Match.Game->ObjectivesManager.HandleBingoCalled({.BingoCount = 1});
    Stage.Step();
    EXPECT_EQ(goal.Caption, "Get all the bingos you can!") << "not the 25 that two cards still have";
    EXPECT_FALSE(Stage.Find("CheckMark"));
    Stats().AddScore(1000);
    Stage.Step();
    EXPECT_TRUE(Stage.Find("CheckMark"));
}

TEST_F(MatchDisplayTest, GoalShowsThePatternOfTheRoom) {
    Tuning.BingoPattern = {0, 1, 2, 9};
    Begin(2);
    const PatternDisplay& goal = *Stage.FindComponent<PatternDisplay>();
    const auto placeOf = [](const SceneObject& object) {  // 0,0 is the middle of the card
        const Vector2 cell = object.Parent()->Find<Grid>()->Cell;
        return std::pair(std::lround(object.Position.X / cell.X), std::lround(object.Position.Y / cell.Y));
    };
    for (int i = 0; i < BingoCard::NumberSquares; ++i) {
        const bool isInPattern = Square(0, i).HasStatesAny(BingoSquareState::HasPattern);
        EXPECT_EQ(goal.ItemParent[i]->Image, isInPattern ? "cell-on" : "cell-off") << i;
        EXPECT_EQ(placeOf(goal.ItemParent[i]->Object()), placeOf(ObjectAt(Square(0, i))));
    }
}

TEST_F(MatchDisplayTest, ScoreShowsTheSpriteOfItsStars) {
    auto& panel = *Build(R"(<Object With="ScorePanelController">
                              <Label Name="labelQuantity"/> <Label Name="labelUnit"/>
                              <Object Name="starSelectController" With="StarSelectController">
                                <Object Name="starList"><Sprite Image="one"/><Sprite Image="two"/></Object>
                              </Object>
                            </Object>)")
                       .Find<ScorePanelController>();
    panel.SetScoreState(2, 4850, "points");
    EXPECT_THAT(DrawAll(),
                testing::AllOf(HasSubstr("\"4,850\""), HasSubstr("\ntwo "), Not(HasSubstr("\none "))));
}

// --- Power plays ---

class PowerPlayMeterDisplayTest : public MatchDisplayTest {
  protected:
    static constexpr std::int64_t Treats = BnItemDefId::TREATS;
    PowerPlayMeterDisplayTest() {
        const auto data = std::make_shared<BnStaticDataDto>();
        data->bnPowerPlay = {{.id = 1}};
        Match.Static->Update(data);
        Tuning.PowerPlayMeter = std::make_shared<BnPowerPlayMeterDto>(
            BnPowerPlayMeterDto{.PowerPlayIds = {1}, .CurrencyMeter = Treats, .UnlockedSlotCount = 1});
    }
    PowerPlayMeterDisplay& Meter() { return *Stage.FindComponent<PowerPlayMeterDisplay>(); }
    void AddHeat(float heat) {
        Match.Game->PowerPlayMeter.HeatCollector.AddHeat(heat);
        Stage.Step();
    }
};

TEST_F(PowerPlayMeterDisplayTest, FillsAndLightsUp) {
    Match.Inventory->SetQuantity(Treats, 3);
    Begin(2);
    AddHeat(5);
    EXPECT_THAT(Sounds.Take(), ElementsAre("qv_stinger_trillViola"));
    EXPECT_THAT(DrawAll(), Not(HasSubstr("power-ready")));
    EXPECT_FALSE(Meter().MeterReadyParticles->IsEmitting);
    AddHeat(5);
    EXPECT_THAT(Sounds.Take(), ElementsAre("aud_sfx_treatsButtonReady_v1", "aud_sfx_powerPlayButton_v1"));
    EXPECT_THAT(DrawAll(), HasSubstr("power-ready"));
    EXPECT_TRUE(Meter().MeterReadyParticles->IsEmitting);
    Match.PlayFor(2);
    EXPECT_NEAR(Meter().HeatDisplay->PercentageCurrent, 1, 0.01);
}

TEST_F(PowerPlayMeterDisplayTest, BonusesFlyToWhatTheyFill) {
    Screen.PictureSizes["heat-fill"] = {76, 510};
    Begin(2);
    for (const auto& [bonus, picture, filled] :
         {std::tuple(RoomBonus::HEAT, "IMG_rewards_recharge", "HeatDisplay"),
          {RoomBonus::TREATS, "IMG_rewards_treats", "CurrencyButton"},
          {RoomBonus::SCORE, "IMG_rewards_points", "StarBar"}}) {
        Square(1, 0).SetBonus(BingoSquareBonus{.Bonus = bonus, .Quantity = 7});
        Match.Game->RoomBonusManager.CollectSquareBonus(Square(1, 0));
        Match.PlayFor(0.9);
        if (bonus != RoomBonus::HEAT)
            EXPECT_THAT(DrawAll(), HasSubstr("\"+7\""));
        EXPECT_TRUE(Match.Game->HasTimedActions()) << "the results wait for it";
        ASSERT_EQ(Find("Overlay").Children().size(), 1U);
        const SceneObject& icon = *Find("Overlay").Children()[0];
        EXPECT_EQ(icon.FindBelow<Sprite>()->Image, picture);
        EXPECT_TRUE(Find(filled).Find<Widget>()->Contains(icon.WorldPosition())) << filled;
        Match.PlayFor(0.2);
    }
}

// The first power play clears blockers, the second daubs a square that the player chooses.
TEST_F(PowerPlayMeterDisplayTest, EachIconFiresItsPowerPlay) {
    const auto data = ServerContent::Shipped()->StaticData;
    Match.Static->Update(data);
    Match.Behaviours->Init(data->bnBehaviour, data->bnBehaviourTree, "Behaviour/{0}");
    Match.Inventory->SetQuantity(Treats, 3);
    Tuning.PowerPlayMeter->PowerPlayIds = {6, 2};
    Tuning.PowerPlayMeter->UnlockedSlotCount = 2;
    Begin(2);
    AddHeat(10);
    const auto fire = [&](int index) {
        SceneObject& icon = ObjectAt({MatchPlace::MeterIcon, 0, index});
        Tap(icon);
        Match.PlayFor(0.1);
        return icon.FindBelow<PowerPlayIcon>()->Image;
    };
    EXPECT_EQ(fire(2), "icon-lock");
    EXPECT_EQ(fire(0), "icon-trowel");
    EXPECT_THAT(DrawAll(), HasSubstr("finds nothing to do here")) << "there is no blocker";
    EXPECT_EQ(fire(1), "icon-can");
    EXPECT_TRUE(Shows(Square(1, 3), "Highlight"));
    Match.Game->DaubingTool.Daub(Square(1, 4), true);  // a free daub lands while the player chooses
    Tap(Stage, PlaceOf(Square(1, 3)));
    Match.PlayFor(2);
    EXPECT_EQ(LookOf(Square(1, 3)), "square stamp");
    EXPECT_FALSE(Shows(Square(1, 4), "Highlight"));
    EXPECT_EQ(Match.Inventory->GetQuantity(Treats), 2);
}

TEST_F(PowerPlayMeterDisplayTest, IsFullWhenItNeedsNoHeat) {
    Tuning.MeterMax = 0;
    Begin(2);
    EXPECT_EQ(Meter().HeatDisplay->PercentageTarget, 1);
}

TEST_F(PowerPlayMeterDisplayTest, SellsTreatsWhenNoneAreLeft) {
    Begin(2);
    AddHeat(10);
    EXPECT_THAT(DrawAll(), Not(HasSubstr("power-ready")));
    EXPECT_FALSE(Stage.Find("CurrencyButton"));
    EXPECT_GT(Meter().DiamondButton->ButtonAnim->Time(), 1) << "the animation was not restarted";

    Match.Inventory->SetQuantity(Treats, 1);
    Stage.Step();
    EXPECT_TRUE(Stage.Find("CurrencyButton"));
    EXPECT_FALSE(Stage.Find("DiamondButton"));
}

TEST_F(PowerPlayMeterDisplayTest, CountsTheCurrencyOfTheRoom) {
    Match.Inventory->SetQuantity(BnItemDefId::SOFT_CURRENCY, 77);
    Tuning.PowerPlayMeter->CurrencyMeter = BnItemDefId::SOFT_CURRENCY;
    Begin(2);
    EXPECT_EQ(Meter().Quantity->label->Caption, "77");
}

// What a match has put on the screen is gone when the next one begins.
TEST_F(PowerPlayMeterDisplayTest, NextMatchBeginsClean) {
    const auto countShown = [&] {
        int count = 0;
        SceneObjectTools::Walk(Stage.Root, [&](SceneObject& object) { count += object.IsActive(); });
        return count;
    };
    // Returns what is drawn a second after the match is shown, and three seconds later.
    const auto beginAfterTheMap = [&] {
        BingoSceneTools::ShowScene("");  // which stops whatever was moving
        Match.PlayFor(0.1);
        Begin(4);
        BingoSceneTools::ShowScene(BingoSceneGameplay::SceneGameplay);
        Match.PlayFor(1);
        const std::string drawn = DrawAll();
        Match.PlayFor(3);
        return drawn + DrawAll();
    };
    Match.Inventory->SetQuantity(Treats, 1);
    const std::string drawn = beginAfterTheMap();
    const int shown = countShown();
    for (int i = 0; i < 5; ++i) {
        for (int ball = 0; ball < 50; ++ball) {
            Match.Game->PullBall();
            Match.Game->DaubingTool.DaubSquaresCalled();
            Match.Game->DaubingTool.BingoAllCards();
            Match.PlayFor(0.2);
        }
        Stats().AddScore(5000);
        LetOpponentsWin(1);
        Match.Game->CallBingo(Match.Game->Cards[0]);  // a false call
        Match.Game->Cards[1].SetSelectionState(BingoCardSelection::Row, true);
        Match.PlayFor(i);
        EXPECT_EQ(beginAfterTheMap(), drawn);
        EXPECT_LE(countShown(), shown) << "invisible ones can take touches";
    }
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

TEST_F(PowerPlayMeterDisplayTest, EveryPartIsOptional) {
    Build(R"(<Object With="PowerPlayMeterDisplay"/>)").SetParent(Find("PowerPlayMeter"));
    Begin(2);
    AddHeat(10);
    EXPECT_THAT(Logged.Texts, IsEmpty());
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
    // Finds the parts that mustn't overlap, without the shadows and ears around them.
    std::map<std::string, Rect> FindParts() {
        constexpr float Edge = 0.08F;
        std::map<std::string, Rect> parts;
        for (const char* const name :
             {"StarBar", "StarPlate", "Goal", "BingosLeft", "Wide", "Tall", "Options", "Frame", "bingoButton",
              "PowerPlayMeterIcon_1", "PowerPlayMeterIcon_4", "HeatDisplay", "Quantity", "LabelCount",
              "Drag"})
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

TEST_P(MatchLayoutTest, PartsDoNotOverlap) {
    Stage.Screen = &Screen.Screen();
    MatchStage match(Stage);
    const auto data = std::make_shared<BnStaticDataDto>();
    data->bnPowerPlay = {{.id = 1}};
    match.Static->Update(data);
    BnMatchTuningDto tuning = PlainTuning();
    tuning.PowerPlayMeter = std::make_shared<BnPowerPlayMeterDto>();
    tuning.PowerPlayMeter->PowerPlayIds = {1, 1, 1, 1};  // one more than rooms have today
    match.Begin(
        {.CardNumber = GetParam().Cards, .CardSeed1 = 1, .CardSeed2 = 2, .GameSeed1 = 3, .GameSeed2 = 4},
        tuning);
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
    EXPECT_TRUE(Stage.Find("Goal")) << "a player must know what to do";
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Shapes, MatchLayoutTest,
                         testing::Values(Shape{960, 640, 1}, Shape{1280, 800, 1}, Shape{960, 640, 2},
                                         Shape{1024, 768, 2}, Shape{1280, 800, 2}, Shape{2340, 1080, 2},
                                         Shape{1024, 768, 3}, Shape{1024, 768, 4}, Shape{1280, 800, 4},
                                         Shape{1920, 1080, 4}));

}  // namespace bingo
