#include "foundation/containers/Blackboard.h"

#include <gmock/gmock.h>

namespace bingo {

TEST(Blackboard, KeysWithTheSameNameShareAnEntry) {
    Blackboard board;
    KeyTo<int> writer = "Count";
    KeyTo<int> reader = "Count";
    KeyTo<std::string> other = "Title";
    for (BlackboardKey* key : {&static_cast<BlackboardKey&>(writer), &static_cast<BlackboardKey&>(other),
                               &static_cast<BlackboardKey&>(reader)})
        board.RegisterKey(*key);

    EXPECT_EQ(board.Get(reader), 0);
    board.Set(writer, 5);
    EXPECT_EQ(board.Get(reader), 5);
    EXPECT_EQ(board.GetEntry<int>("Count", 1), 5);
    EXPECT_FALSE(board.ContainsValue(other));
}

TEST(Blackboard, ReadingAnotherTypeThrows) {
    Blackboard board;
    board.InsertEntry<int>("RoomID", 3);
    EXPECT_THAT(
        [&] { board.GetEntry<std::int64_t>("RoomID", 0); },
        testing::ThrowsMessage<std::logic_error>("The blackboard entry \"RoomID\" holds a int, not a long."));
}

TEST(Blackboard, NullPointerClearsTheEntry) {
    Blackboard board;
    KeyTo<int*> key = "Target";
    board.RegisterKey(key);
    int target = 1;
    board.Set(key, &target);
    EXPECT_EQ(board.Get(key), &target);
    board.Set(key, nullptr);
    EXPECT_FALSE(board.ContainsValue(key));
    EXPECT_EQ(board.Get(key), nullptr);
}

TEST(Blackboard, UnregisteredKeyThrowsOnlyOnReads) {
    Blackboard board;
    const KeyTo<int> key = "Count";
    board.Set(key, 5);
    EXPECT_EQ(board.GetEntry<int>("Count", 1), 1);
    EXPECT_THROW(board.Get(key), std::logic_error);
}

TEST(Blackboard, ReusesIdsOnlyAfterClear) {
    Blackboard board;
    KeyTo<int> first = "a";
    board.RegisterKey(first);
    board.RegisterKey("b");
    board.UnregisterKey(first.Id);
    board.UnregisterKey(7);
    EXPECT_THROW(board.Get(first), std::logic_error);
    EXPECT_EQ(board.GetRegistrationName(0), std::nullopt);
    EXPECT_EQ(board.GetRegistrationName(1), "b");

    Blackboard copy = board;
    EXPECT_EQ(copy.RegisterKey("a"), 2);
    EXPECT_EQ(copy.RegisterKey("c"), 3);
    copy.Clear();
    EXPECT_EQ(copy.RegisterKey("c"), 0);
}

TEST(Blackboard, CascadeCopiesEntriesByName) {
    Blackboard from;
    from.InsertEntry<int>("x", 5);
    from.RegisterKey("empty");
    from.InsertEntry<bool>("new", true);

    Blackboard to;
    to.InsertEntry<int>("other", 2);
    to.InsertEntry<int>("empty", 3);
    KeyTo<int> x = "x";
    to.RegisterKey(x);
    to.Cascade(from);

    EXPECT_EQ(to.Get(x), 5);
    EXPECT_EQ(to.GetEntry<int>("other", 0), 2);
    EXPECT_EQ(to.GetEntry<int>("empty", 0), 0) << "an entry without a value overwrites too";
    EXPECT_TRUE(to.GetEntry<bool>("new", false));
}

}  // namespace bingo
