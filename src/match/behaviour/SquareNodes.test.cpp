#include "behaviour/TreeTest.h"
#include "match/TranscriptTest.h"

namespace bingo {

using State = BingoSquareState;

TEST(SquareNodes, FindCardsAndSquares) {
    TestMatch match({.Cards = 2});
    const auto findCard = [](const char* index) {
        TestTree tree(std::string("GetBingoCardNode m_CardIndex=") + index);
        EXPECT_EQ(tree.Ticks(), "C");
        return tree.Blackboard.GetEntry<BingoCard*>("Card_Selected", nullptr);
    };
    EXPECT_EQ(findCard("7"), &match->Cards[1]);
    EXPECT_EQ(findCard("-2"), &match->Cards[0]);

    TestTree tree("GetSquareNode m_CardIndex=1 m_CardColumnIndex=4 m_CardRowIndex=2");
    EXPECT_EQ(tree.Ticks(), "C");
    EXPECT_EQ(tree.Blackboard.GetEntry<BingoSquare*>("Square_Selected", nullptr),
              &match->Cards[1].Squares[22]);
    for (const char* const place : {"m_CardColumnIndex=5", "m_CardRowIndex=-1", "m_CardIndex=2"})
        EXPECT_EQ(TestTree(std::string("GetSquareNode ") + place).Ticks(), "F") << place;

    TestTree value("BingoSquareValueNode");
    EXPECT_EQ(value.Ticks(), "F");
    value.Blackboard.InsertEntry<BingoSquare*>("Square", &match->Cards[1].Squares[22]);
    EXPECT_EQ(value.Ticks(), "C");
    EXPECT_EQ(value.Blackboard.GetEntry<int>("BallValue", 0), match->Cards[1].Squares[22].GetValue());

    TestTree byValue("HasCardSquareByValueNode");
    const int ballValue = match->Cards[1].Squares[7].GetValue();
    byValue.Blackboard.InsertEntry<int>("CARD_ID_LOOP", 1);
    byValue.Blackboard.InsertEntry<int>("LAST_BALL_VALUE", ballValue);
    EXPECT_EQ(byValue.Ticks(), "C");
    EXPECT_EQ(byValue.Blackboard.GetEntry<BingoSquare*>("SQUARE_SELECTED", nullptr),
              &match->Cards[1].Squares[7]);
    for (const int number : {0, 76}) {
        byValue.Blackboard.InsertEntry<int>("LAST_BALL_VALUE", number);
        EXPECT_EQ(byValue.Ticks(), "F");
    }
}

// The nodes take one square or a list of them, and fail with anything else.
TEST(SquareNodes, ChangeAndCheckStates) {
    TestMatch match;
    const auto squares = std::span(match->Cards[0].Squares).first(2);
    const std::any one = &squares[0];
    const std::any both =
        std::make_shared<std::vector<std::any>>(std::vector<std::any>{&squares[0], &squares[1]});
    const std::any none = std::make_shared<std::vector<std::any>>();

    const auto run = [](const std::string& node, const std::any& value) {
        TestTree tree(
            "SequenceNode\n  WorldStateCopyValueNode m_SourceValue=Given m_TargetValue=Squares\n  " + node);
        BlackboardKey key = "Given";
        tree.Blackboard.RegisterKey(key);
        tree.Blackboard.Set(key, value);
        return tree.Ticks();
    };
    EXPECT_EQ(run("SetSquareStateNode m_SquareKey=Squares m_SquareState=1", both), "C");
    EXPECT_EQ(run("SetSquareStateNode m_SquareKey=Squares m_SquareState=2", one), "C");
    EXPECT_TRUE(squares[0].HasStatesAll(State::DaubedUser | State::HasCalledBall));
    EXPECT_FALSE(squares[1].HasStatesAny(State::HasCalledBall));

    const std::string check = "CheckSquareStateNode m_SquareWithState=Squares m_SquareState=";
    EXPECT_EQ(run(check + "3", one), "C");
    EXPECT_EQ(run(check + "3", both), "C") << "one of them has both";
    EXPECT_EQ(run(check + "67", both), "F");
    EXPECT_EQ(run(check + "4", none), "F");
    EXPECT_EQ(run(check + "4", {}), "F");

    const std::string unset = "UnsetSquareStateNode m_SquareKey=Squares m_SquareState=1";
    EXPECT_EQ(run(unset, none), "C");
    EXPECT_EQ(run(unset, 7), "F");
    EXPECT_EQ(run(unset, both), "C");
    EXPECT_FALSE(squares[0].HasStatesAny(State::DaubedUser));
}

}  // namespace bingo
