#include <gmock/gmock.h>

#include "app/IAudioManager.h"
#include "foundation/LogTest.h"
#include "match/TranscriptTest.h"
#include "match/behaviour/MatchNode.h"
#include "player/BingoInventoryTest.h"
#include "powerplay/PowerPlayTest.h"
#include "ui/UiTest.h"

namespace bingo {
namespace {

using State = BingoSquareState;

// Describes the squares of a list on the blackboard: 1.7 is square 7 of the first card.
std::string Squares(const BehaviourTree& tree, const char* name) {
    const auto list = tree.Blackboard.GetEntry<BlackboardList>(name, nullptr);
    if (!list)
        return "none";
    std::string text;
    for (const std::any& item : *list) {
        const BingoSquare& square = *std::any_cast<BingoSquare*>(item);
        text += fmt::format("{}{}.{}", text.empty() ? "" : " ", square.Card->Id + 1, square.CardSquareIndex);
    }
    return text;
}

class PowerPlayNodes : public testing::Test {
  protected:
    PowerPlayNodes() { Match->HopperPaused = true; }
    BingoSquare& Square(int card, int index) { return Match->Cards[card].Squares[index]; }

    TestMatch Match{{.Cards = 2}};
};

}  // namespace

TEST_F(PowerPlayNodes, FilterSquares) {
    Square(0, 3).SetStates(State::HasCalledBall);
    Square(1, 20).SetStates(State::HasCalledBall);
    Square(1, 21).SetStates(State::HasCalledBall | State::DaubedFree);
    const std::string filter = " BitmaskInclude=2 BitmaskExclude=512";

    TestTree all("PPGetAllSquaresInScene" + filter);
    EXPECT_EQ(all.Ticks(), "C");
    EXPECT_EQ(Squares(all, "Selected_Squares_List"), "1.3 2.20");

    TestTree fromCard("SequenceNode\n  GetBingoCardNode m_CardIndex=1\n  PPGetSquaresFromCard" + filter);
    EXPECT_EQ(fromCard.Ticks(), "C");
    EXPECT_EQ(Squares(fromCard, "Selected_Square_List"), "2.20");

    TestTree fromList("PPGetSquaresFromList" + filter);
    EXPECT_EQ(fromList.Ticks(), "F");
    fromList.Blackboard.InsertEntry<BlackboardList>(
        "Selected_Squares_List", MakeList(SquareList{&Square(1, 21), &Square(1, 20), &Square(0, 0)}));
    EXPECT_EQ(fromList.Ticks(), "C");
    EXPECT_EQ(Squares(fromList, "Results_List"), "2.20");

    // Without a state to include, no square passes. PPGetSquares fails then, PPGetAllSquaresInScene doesn't.
    TestTree none("PPGetAllSquaresInScene");
    EXPECT_EQ(none.Ticks(), "C");
    EXPECT_EQ(Squares(none, "Selected_Squares_List"), "");
    TestTree fails("PPGetSquares KeySquareList=Here");
    EXPECT_EQ(fails.Ticks(), "F");
    EXPECT_EQ(Squares(fails, "Here"), "");
}

TEST_F(PowerPlayNodes, FindRowsColumnsAndNeighbours) {
    TestTree lines(R"(
        SequenceNode
          GetBingoCardNode m_CardIndex=1
          PPGetColumn m_ColumnNumber=1 m_ColumnSelected=Column
          PPGetRow m_RowNumber=4)");
    EXPECT_EQ(lines.Ticks(), "C");
    EXPECT_EQ(Squares(lines, "Column"), "2.5 2.6 2.7 2.8 2.9");
    EXPECT_EQ(Squares(lines, "Row_Selected"), "2.4 2.9 2.14 2.19 2.24");

    TestTree near("PPGetSquaresWithPattern m_StartX=-1 m_StopX=1 m_StartY=-1 m_StopY=0 BitmaskInclude=4");
    EXPECT_EQ(near.Ticks(), "F");
    near.Blackboard.InsertEntry<BingoSquare*>("squareSelected", &Square(0, 20));  // in the upper right corner
    EXPECT_EQ(near.Ticks(), "C");
    EXPECT_EQ(Squares(near, "squareList"), "1.15 1.20");
}

TEST_F(PowerPlayNodes, PickCardsByTheirNumbers) {
    const auto countCards = [](const std::string& members) {
        TestTree tree("SequenceNode\n  PPGetCardsByNumber " + members +
                      "\n  PPListCountNode m_List=Selected_Card_List");
        return tree.Ticks() == "C" ? tree.Blackboard.GetEntry<int>("Count", 0) : -1;
    };
    EXPECT_EQ(countCards("m_UseAllInScene=True"), 2);
    EXPECT_EQ(countCards("m_UseCard_2=True m_UseCard_3=True"), 1);
    EXPECT_EQ(countCards("m_UseCard_3=True"), -1) << "there are only two";
    EXPECT_EQ(countCards(""), -1);
}

TEST_F(PowerPlayNodes, IterateOverLists) {
    TestTree tree(R"(
        PPListIteratorNode m_CurrentListItem=Square
          SequenceNode
            CheckSquareStateNode m_SquareWithState=Square m_SquareState=2
            DecrementNode m_EntryKey=Count m_Offset=1)");
    EXPECT_EQ(tree.Ticks(), "C") << "there is no list";
    tree.Blackboard.InsertEntry<BlackboardList>(
        "List_Key", MakeList(SquareList{&Square(0, 0), &Square(0, 1), &Square(0, 2), &Square(0, 3)}));
    tree.Blackboard.InsertEntry<int>("LoopMax", 2);
    for (const int index : {0, 1, 3})
        Square(0, index).SetStates(State::HasCalledBall);
    EXPECT_EQ(tree.Ticks(), "C") << "the third one is not looked at";
    tree.Blackboard.InsertEntry<int>("LoopMax", 9);
    EXPECT_EQ(tree.Ticks(2), "FF") << "and begins anew each time";
    EXPECT_EQ(tree.Blackboard.GetEntry<int>("Count", 0), 2 + 2 + 2);
}

TEST_F(PowerPlayNodes, LetThePlayerSelectASquare) {
    BingoCard& card = Match->Cards[1];
    TestTree tree("PPSelectSquareNode BitmaskInclude=2");
    EXPECT_EQ(tree.Ticks(), "F") << "there is none";
    EXPECT_FALSE(card.IsSelecting);

    Match->IsDaubing = false;
    Match->TapSquare(Square(1, 7));  // too early
    Match.Step();
    card.Squares[7].SetStates(State::HasCalledBall);
    EXPECT_EQ(tree.Ticks(), "R");
    EXPECT_TRUE(card.Squares[7].HasStatesAny(State::HasSelection));
    Match->TapSquare(Square(1, 8));
    EXPECT_EQ(tree.Ticks(), "R") << "not that one";
    Match.Step();
    Match->TapSquare(Square(1, 7));
    EXPECT_EQ(tree.Ticks(), "C");
    EXPECT_EQ(tree.Blackboard.GetEntry<BingoSquare*>("Square_Selected", nullptr), &Square(1, 7));
    EXPECT_FALSE(card.IsSelecting || card.Squares[7].HasStatesAny(State::HasSelection));

    Match.Step();
    EXPECT_EQ(tree.Ticks(), "R");
    tree.Blackboard.InsertEntry<bool>("Selection_Cancelled", true);
    EXPECT_EQ(tree.Ticks(), "F");
    EXPECT_FALSE(card.IsSelecting);
}

TEST_F(PowerPlayNodes, RestoreTheButtonOfACardWithoutTargets) {
    for (const int card : {0, 1})
        Square(card, 3).SetStates(State::HasCalledBall);
    TestTree tree("PPSelectSquareNode BitmaskInclude=2");
    EXPECT_EQ(tree.Ticks(), "R");
    EXPECT_TRUE(Match->Cards[0].IsSelecting);
    Square(0, 3).UnsetStates(State::HasCalledBall);
    EXPECT_EQ(tree.Ticks(), "R");
    EXPECT_FALSE(Match->Cards[0].IsSelecting);
    EXPECT_TRUE(Match->Cards[1].IsSelecting);
}

TEST_F(PowerPlayNodes, HighlightNothingAfterTheMatch) {
    TestTree tree("PPSelectSquareNode BitmaskInclude=4");
    EXPECT_EQ(tree.Ticks(), "R");
    EXPECT_TRUE(Square(0, 0).HasStatesAny(State::HasSelection));
    Match->PowerPlayMeter.CancelActivePowerPlays();
    EXPECT_FALSE(Square(0, 0).HasStatesAny(State::HasSelection));
}

TEST_F(PowerPlayNodes, LetThePlayerSelectARow) {
    TestTree tree(R"(
        SequenceNode
          HighlightSelectionNode
          PPGetPlayerSelectionNode
          UnHighlightAllNode)");
    tree.Blackboard.InsertEntry<std::string>("Selection_Type", "Row");
    EXPECT_EQ(tree.Ticks(), "R");
    Match->TapSquare(Square(1, 8));
    EXPECT_EQ(tree.Ticks(), "C");
    EXPECT_EQ(Squares(tree, "Row_Selected"), "2.3 2.8 2.13 2.18 2.23");
    EXPECT_EQ(Match->Cards[1].SelectionType, BingoCardSelection::Square);
}

TEST_F(PowerPlayNodes, PlaceAndRemoveBlockers) {
    const auto place = [this](int index, const char* members) {
        TestTree tree(std::string("PPPlaceBlocker ") + members);
        tree.Blackboard.InsertEntry<BingoSquare*>("Selected_Square", &Square(0, index));
        EXPECT_EQ(tree.Ticks(), "C");
        Match.Step();
        const BlockerComponent* const blocker = Match->BlockerManager.GetOnSquare(Square(0, index));
        return blocker ? blocker->Type : 0;
    };
    Square(0, 1).SetStates(State::DaubedCorrectly);
    EXPECT_EQ(place(1, "m_BlockerType=1"), 0) << "it is daubed";
    EXPECT_EQ(place(0, "m_BlockerType=1"), 1);
    EXPECT_EQ(place(0, "m_BlockerType=12"), 1);
    EXPECT_EQ(place(0, "m_BlockerType=12 m_ReplaceExistingBlocker=True"), 12);

    TestTree remove("PPRemoveBlocker");
    EXPECT_EQ(remove.Ticks(), "F");
    remove.Blackboard.InsertEntry<BingoSquare*>("Square_Selected", &Square(0, 0));
    EXPECT_EQ(remove.Ticks(2), "CC");
    EXPECT_FALSE(Square(0, 0).HasStatesAny(State::CombinedBlocker));
}

TEST_F(PowerPlayNodes, CopyOneCardToAnother) {
    BingoCard& from = Match->Cards[0];
    BingoCard& to = Match->Cards[1];
    for (int index = 0; index < 5; ++index)
        Match->DaubingTool.Daub(from.Squares[index], true);
    Match->CallBingo(from);
    Match->DaubingTool.Daub(from.Squares[8], false);  // by mistake
    from.Squares[9].SetBonus(BingoSquareBonus{.Bonus = RoomBonus::HEAT, .Quantity = 3});
    Match->BlockerManager.CreateBlocker(from.Squares[18], 1);
    Match->DaubingTool.Daub(to.Squares[24], true);
    Match.Step();

    const auto copy = [&](const char* node) {
        TestTree tree(std::string(node) + " m_ListKey=Squares");
        tree.Blackboard.InsertEntry<BingoCard*>("Card_To_Update", &to);
        EXPECT_EQ(tree.Ticks(), "F") << "there is nothing to copy";
        tree.Blackboard.InsertEntry<BlackboardList>("Squares", MakeList(GetSquares(from)));
        EXPECT_EQ(tree.Ticks(), "C");
        Match.Step();
    };
    copy("PPSetDaubsToCard");
    EXPECT_EQ(to.BingoBitmask, 0b11111) << "what it had is gone";
    EXPECT_TRUE(to.HasUncalledBingo());
    EXPECT_FALSE(to.Squares[9].GetBonus());

    Match->BlockerManager.CreateBlocker(from.Squares[17], 1);
    Match.Step();
    Match->BlockerManager.DestroyBlocker(Match->BlockerManager.GetOnSquare(from.Squares[17])->Id);
    from.Squares[23].SetStates(State::DaubedFlipper);  // copied itself
    copy("PPSetSquaresToCard");
    EXPECT_TRUE(to.Squares[23].HasStatesAny(State::CombinedCounted));
    EXPECT_FALSE(to.Squares[17].HasStatesAny(State::CombinedBlocker)) << "the blocker was being destroyed";
    EXPECT_EQ(to.BingoBitmask, from.BingoBitmask);
    EXPECT_FALSE(to.HasUncalledBingo()) << "it came with the daubs";
    EXPECT_EQ(to.Squares[9].GetBonus()->Quantity, 3);
    EXPECT_EQ(Match->BlockerManager.GetOnSquare(to.Squares[18])->Type, 1);

    for (const int index : {5, 10, 15, 20})
        Match->DaubingTool.Daub(to.Squares[index], true);
    Match->CallBingo(to);
    EXPECT_EQ(to.BingoCountTotal, from.BingoCountTotal + 1);
    EXPECT_EQ(to.ComboCountTotal, 1) << "a copied bingo joins no combo";
}

// Bingos that a copy has wiped can be won again, and join those won before.
TEST_F(PowerPlayNodes, CapCombosAtAFullCard) {
    BingoCard& card = Match->Cards[0];
    TestTree wipe("PPSetSquaresToCard m_ListKey=Squares");
    wipe.Blackboard.InsertEntry<BingoCard*>("Card_To_Update", &card);
    wipe.Blackboard.InsertEntry<BlackboardList>("Squares", MakeList(GetSquares(Match->Cards[1])));
    for (const int bingos : {13, 26}) {
        for (BingoSquare& square : card.Squares)
            Match->DaubingTool.Daub(square, true);
        Match->CallBingo(card);
        EXPECT_EQ(Match->BingoGameStatsHandler.BingoCounter.BingoOrder(), bingos);
        EXPECT_EQ(card.ComboCountTotal, BingoDefines::FullCardComboCount);
        EXPECT_EQ(wipe.Ticks(), "C");
    }
}

TEST_F(PowerPlayNodes, CopyOneCardAndNeverOntoItself) {
    Match->DaubingTool.Daub(Square(0, 3), true);
    for (const char* const node : {"PPSetDaubsToCard", "PPSetSquaresToCard"})
        for (BingoCard& target : Match->Cards) {
            SCOPED_TRACE(node);
            TestTree tree(std::string(node) + " m_ListKey=Squares");
            tree.Blackboard.InsertEntry<BingoCard*>("Card_To_Update", &target);
            tree.Blackboard.InsertEntry<BlackboardList>("Squares", MakeList(GetSquares(Match->Cards)));
            EXPECT_EQ(tree.Ticks(), "C");
            Match.Step();
            EXPECT_TRUE(target.Squares[3].HasStatesAny(State::CombinedCounted));
            EXPECT_EQ(target.BingoBitmask, 1 << 3);
        }
}

TEST_F(PowerPlayNodes, RemoveADaub) {
    TestMatchOptions options;
    options.Tuning.DaubPattern = {12};
    Match.SetUp(options);
    Match->DaubingTool.Daub(Square(0, 0), true);
    const int number = Square(0, 0).GetValue();
    TestTree tree("PPUndaubSquareNode");
    EXPECT_EQ(tree.Ticks(), "C");
    for (const int index : {0, 12}) {
        tree.Blackboard.InsertEntry<BingoSquare*>("Square_Selected", &Square(0, index));
        EXPECT_EQ(tree.Ticks(), "C");
    }
    EXPECT_EQ(Match->Cards[0].DaubedBitmask, 0);
    EXPECT_EQ(Square(0, 0).GetValue(), number);
    EXPECT_EQ(GetColumnOfBall(Square(0, 12).GetValue()), 2) << "what was free from the start needs a number";
}

TEST_F(PowerPlayNodes, ChangeTheRules) {
    const BingoGameStatsHandler& stats = Match->BingoGameStatsHandler;
    TestTree once("PPActivateScoreModifier m_ScoreModifier=1.5");
    EXPECT_EQ(once.Ticks(), "C");
    EXPECT_EQ(stats.ScoreModifier, 1.5);
    EXPECT_EQ(TestTree("PPDeactivateScoreModifier").Ticks() + once.Ticks(), "CC");
    EXPECT_EQ(stats.ScoreModifier, 1);

    const int limit = stats.BingoCounter.BingoLimit();
    for (const char* const extra : {"2", "-1"})
        EXPECT_EQ(TestTree(std::string("PPSetExtraBingoModifier m_ExtraBingos=") + extra).Ticks(), "C");
    EXPECT_EQ(stats.BingoCounter.BingoLimit(), limit + 2);

    const std::pair<std::string, std::string> cases[] = {{"PPHasCardCount m_Min=2 m_Max=2", "C"},
                                                         {"PPHasCardCount m_Min=3 m_Max=4", "F"},
                                                         {"PPHasCardCount m_Max=1", "F"},
                                                         {"PPDelayOpponentCalls", "F"},
                                                         {"PPGetPowerPlayMeterIcon m_IconIndex=2", "C"},
                                                         {"PPGetPowerPlayMeterIcon m_IconIndex=3", "F"}};
    for (const auto& [outline, ends] : cases)
        EXPECT_EQ(TestTree(outline).Ticks(), ends) << outline;
}

TEST_F(PowerPlayNodes, PlaceABonusWhenItsIconLands) {
    TestTree tree(R"(
        SequenceNode
          GetSquareNode m_CardIndex=1 m_CardRowIndex=2
          PPPlaceSquareBonus m_BonusType=1024 m_Quantity=3 m_Sprite=star m_BehaviourId=9)");
    EXPECT_EQ(tree.Ticks(), "C");
    Match.PlayFor(0.9);
    EXPECT_FALSE(Square(1, 2).GetBonus());
    Match.PlayFor(0.2);
    const BingoSquareBonus bonus = Square(1, 2).GetBonus().value();
    EXPECT_EQ(std::tie(bonus.Bonus, bonus.Quantity, bonus.BehaviourId, bonus.Sprite),
              std::tuple(1024, 3, 9, "star"));
}

// A mistake in a tree must never end the match.
class AnyNode : public UiTest {
  public:
    // Nodes that need screens, the guide or the account; other tests run them.
    static bool NeedsTheWholeGame(std::string_view name) {
        return name.starts_with("Open") || name.starts_with("TutorialShow") ||
               name.starts_with("TutorialHide") || name == "SocialIsConnected" ||
               name == "IsLoggedInFacebookNode";
    }

    Registered<BingoInventoryTest, IBingoInventory> Inventory{BingoService::Inventory};
    Registered<Blackboard> WorldState{BingoService::WorldState};
};

// Matches that follow each other.
class Session {
  public:
    Session() { AddStoredPowerPlays(_match); }
    std::string Play(int seed);  // returns the transcript

  private:
    void SetUp(int seed);

    TestMatch _match;
    Transcript _transcript{_match};
};

void Session::SetUp(int seed) {
    TestMatchOptions options{.Seed = seed, .Cards = 1 + seed % 4, .Tuning = RichTuning()};
    constexpr const char* Goals[] = {BnRequirementType::Bingo, BnRequirementType::GetBingos,
                                     BnRequirementType::DoubleBingo};
    options.Tuning.Requirements = {{Goals[seed % 3], "", 1}};
    options.Tuning.HopperSpeed = 0.2;
    options.Tuning.BonusBall[0].ChanceBall = 20;
    options.Tuning.PowerPlayMeter = std::make_shared<BnPowerPlayMeterDto>(
        BnPowerPlayMeterDto{{1, 2, 3, 4, 5, 6}, BnItemDefId::TREATS, BnItemDefId::SOFT_CURRENCY, 6});
    _match.Inventory.Quantities = {{BnItemDefId::TREATS, 9}};
    _transcript.Restart();
    _match.SetUp(options);
}

// Runs random nodes, one after another, on one blackboard with odd numbers, while the player taps at random.
std::string Session::Play(int seed) {
    SetUp(seed);
    std::vector<std::string> names;
    for (const auto& [name, nodeClass] : ReflectionCache::FindDerivedTypes<BehaviourTreeNode>())
        if (name.find("Popup") == name.npos && name.find("Scene") == name.npos &&
            !AnyNode::NeedsTheWholeGame(name))
            names.push_back(name);
    SyncRandom random(1 + seed, 1000 + seed * 1000);
    const auto pick = [&](const auto& items) { return items[random.Range(0, int(std::size(items)))]; };
    constexpr int Numbers[] = {-9, -1, 0, 0, 1, 1, 2, 4, 4, 12, 76, 1024, 3072};

    Blackboard shared;
    for (int i = 0; i < 100; ++i) {
        BingoCard& card = *FindCard(random.Range(0, int(_match->Cards.size())));
        BingoSquare* const square = &card.Squares[random.Range(0, BingoCard::NumberSquares)];
        for (const char* const key :
             {"SQUARE_SELECTED", "Selected_Square", "squareSource", "squareSelected", "SquareKey"})
            shared.InsertEntry<BingoSquare*>(key, square);
        for (const char* const key :
             {"AddBallCount", "BallCount", "KeyCount", "LAST_BALL_VALUE", "NEXT_BLOCKER_TYPE",
              "POWER_PLAY_METER_ICON_INDEX", "PresetBallValue", "PresetBallBonusType", "PresetBallBonusCount",
              "BLOCKER_COMPONENT_HASH", "CardIndexEntryKey"})
            shared.InsertEntry<int>(key, pick(Numbers));
        shared.InsertEntry<std::string>("Selection_Type", ToText(BingoCardSelection(random.Range(0, 4))));
        shared.InsertEntry<CardSelection>("Object_Selected", {card.Id, square->CardSquareIndex});
        shared.InsertEntry<BingoCard*>("Card_To_Update", FindCard(0));
        shared.InsertEntry<BlackboardList>("m_ListKey", MakeList(GetSquares(card)));

        std::string outline = pick(names);
        for (const MemberEntry& member : BehaviourTreeNode::Make(outline)->Members())
            if (&member.ValueType() == &TypeOf<int>() || &member.ValueType() == &TypeOf<float>())
                outline += fmt::format(" {}={}", member.Name, pick(Numbers));
            else if (&member.ValueType() == &TypeOf<bool>())
                outline += fmt::format(" {}={}", member.Name, random.Range(0, 2) ? "True" : "False");
        TestTree tree(outline);
        tree.Blackboard.Cascade(shared);
        EXPECT_NO_THROW(tree.Tick()) << outline;
        _match->TapSquare(*square);
        _match->CallBingo(card);
        if (_match->BonusBingosHandler.TakeOffer())
            _match->BonusBingosHandler.ApplyBonusBingos();
        _match->PowerPlayMeter.SelectIcon(random.Range(0, 6));
        EXPECT_NO_THROW(_match.PlayFor(0.1)) << outline;
        shared = tree.Blackboard;
        // Nodes use these two keys for several types.
        shared.UnregisterKey(shared.RegisterKey("EntryKey"));
        shared.UnregisterKey(shared.RegisterKey("TestValue"));
    }
    BingoSquare& last = _match->Cards[0].Squares[7];  // the match is broken off while its bomb explodes
    last.SetBonus(BingoSquareBonus{.Bonus = RoomBonus::BOMB});
    _match->RoomBonusManager.CollectSquareBonus(last);
    _transcript.AddOutcome();
    return _transcript.Text;
}

TEST_F(AnyNode, SurvivesAnEmptyBlackboard) {
    const TestMatch match;
    for (const auto& [name, nodeClass] : ReflectionCache::FindDerivedTypes<BehaviourTreeNode>()) {
        if (NeedsTheWholeGame(name))
            continue;
        SCOPED_TRACE(name);
        TestTree tree(name);
        EXPECT_NO_THROW(tree.Ticks(3));
    }
}

TEST_F(AnyNode, SurvivesOddValuesAndLeavesNoTrace) {
    const LogTest warnings;
    constexpr int Matches = 40;
    std::vector<std::string> firstMatches;
    for (int seed = 0; seed < Matches; ++seed)
        firstMatches.push_back(Session().Play(seed));
    Session session;
    for (int seed = 0; seed < Matches; ++seed)
        ASSERT_EQ(session.Play(seed), firstMatches[seed]) << "match " << seed << " inherits something";
}

}  // namespace bingo
