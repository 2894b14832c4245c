#include "foundation/Routine.h"

#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "foundation/LogTest.h"
#include "foundation/RoutineRunner.h"

namespace bingo {

// An object that detects bitwise copies of itself, and a missing or repeated destructor call.
class Tracked {
  public:
    Tracked(std::string name = "too long to be kept without memory of its own") : Name(std::move(name)) {
        ++Alive;
    }
    Tracked(const Tracked& other) : Name(other.Name) { ++Alive; }
    Tracked(Tracked&& other) noexcept : Name(std::move(other.Name)) { ++Alive; }
    ~Tracked() {
        EXPECT_EQ(_self, this);
        _self = nullptr;
        --Alive;
    }
    std::string Name;
    static inline int Alive = 0;

  private:
    const Tracked* _self = this;
};

struct Options {
    Tracked Owner;
    std::string Note;
    int Count = 0;
};

Routine<int> Number(int value) {
    co_await NextStep();
    co_return value;
}
Routine<int> Length(Tracked tracked) {
    co_await NextStep();
    co_return int(tracked.Name.size());
}
Routine<int> LengthOfReferred(const Tracked& tracked) {
    co_await NextStep();
    co_return int(tracked.Name.size());
}
Routine<int> Sum(Options options) {
    co_await NextStep();
    co_return int(options.Owner.Name.size() + options.Note.size()) + options.Count;
}
Routine<std::string> Shout(std::string text) {
    co_await NextStep();
    co_return text + "!";
}
Routine<std::vector<int>> Balls() {
    co_await NextStep();
    co_return std::vector<int>{1, 2, 3};
}
Routine<std::unique_ptr<int>> Owned(int value) {
    co_await NextStep();
    co_return std::make_unique<int>(value);
}
Routine<int> FailAtOnce() {
    throw std::runtime_error("at once");
    co_return 0;
}
Routine<int> Fail() {
    co_await NextStep();
    throw std::runtime_error("later");
}
Routine<int> Depth(int levels) {
    co_return levels == 0 ? co_await Number(0) : 1 + co_await Depth(levels - 1);
}
Routine<int> CatchBoth() {
    int caught = 0;
    try {
        co_await FailAtOnce();
    } catch (const std::runtime_error&) {
        ++caught;
    }
    try {
        co_await Fail();
    } catch (const std::runtime_error&) {
        ++caught;
    }
    co_return caught;
}

// Uses of co_await with the result and the number of steps. Some fail with g++ 12, which copies temporaries
// bit by bit.
struct Case {
    const char* Name;
    std::function<Routine<int>()> Flow;
    int Result;
    int Steps;
};
const Case Cases[] = {
    {"temporary by value", []() -> Routine<int> { co_return co_await Length(Tracked("abc")); }, 3, 2},
    {"converted temporary", []() -> Routine<int> { co_return co_await Length(std::string("abc")); }, 3, 2},
    {"temporary by reference", []() -> Routine<int> { co_return co_await LengthOfReferred(Tracked("abc")); },
     3, 2},
    {"record made in the call",
     []() -> Routine<int> { co_return co_await Sum({.Owner = Tracked("x"), .Note = "y", .Count = 2}); }, 4,
     2},
    {"two in one sum", []() -> Routine<int> { co_return co_await Number(5) + co_await Number(6); }, 11, 3},
    {"one within the other", []() -> Routine<int> { co_return co_await Number(co_await Number(9)); }, 9, 3},
    {"either of two",
     []() -> Routine<int> {
         co_return co_await Number(1) ? co_await Length(Tracked("12345")) : co_await Length(Tracked("1"));
     },
     5, 3},
    {"second not needed",
     []() -> Routine<int> { co_return co_await Number(1) || co_await Length(Tracked()); }, 1, 2},
    {"texts in one sum",
     []() -> Routine<int> {
         const std::string text = "a" + co_await Shout("bcd") + co_await Shout(std::string(40, 'x'));
         co_return int(text.size());
     },
     46, 3},
    {"loop over a result",
     []() -> Routine<int> {
         int sum = 0;
         for (const int ball : co_await Balls())
             sum += ball;
         co_return sum;
     },
     6, 2},
    {"loop condition",
     []() -> Routine<int> {
         int count = 0;
         while (co_await Number(count) < 3)
             ++count;
         co_return count;
     },
     3, 5},
    {"owned result", []() -> Routine<int> { co_return *co_await Owned(8); }, 8, 2},
    {"local over a step",
     []() -> Routine<int> {
         const Tracked tracked("abc");
         co_await NextStep();
         co_return int(tracked.Name.size());
     },
     3, 2},
    {"caught exceptions", CatchBoth, 2, 2},
    {"many levels", [] { return Depth(5000); }, 5000, 2},
};

TEST(Routine, ReturnsResultsInAnyExpression) {
    for (const Case& each : Cases) {
        Routine<int> routine = each.Flow();
        int steps = 1;
        while (routine.Advance())
            ++steps;
        EXPECT_EQ(routine.Result(), each.Result) << each.Name;
        EXPECT_EQ(steps, each.Steps) << each.Name;
    }
    EXPECT_EQ(Tracked::Alive, 0);
}

TEST(Routine, LoopWithoutStepsDoesNotGrowTheStack) {
    const auto noPause = []() -> Routine<int> { co_return 1; };
    const auto loop = [&]() -> Routine<int> {
        int sum = 0;
        while (sum < 200'000)  // far more than a stack would hold
            sum += co_await noPause();
        co_return sum;
    };
    Routine<int> routine = loop();
    EXPECT_FALSE(routine.Advance());
    EXPECT_EQ(routine.Result(), 200'000);
}

TEST(Routine, DestructionMidwayFreesItsObjects) {
    {
        Routine<int> routine = Length(Tracked());
        routine.Advance();
    }
    EXPECT_EQ(Tracked::Alive, 0);
}

class RoutineRunnerTest : public testing::Test {
  protected:
    void Start(RoutineRunner::Flow flow) {
        Runner.Enqueue(
            std::move(flow), [this] { Log += "done "; }, [this](const std::exception&) { Log += "failed "; });
    }
    void StepTwice() {
        for (int i = 0; i < 2; ++i) {
            Runner.Step();
            Log += "| ";
        }
    }

    std::string Log;
    LogTest Logged;
    RoutineRunner Runner;
};

TEST_F(RoutineRunnerTest, KeepsCapturesAndStartsInTheNextStep) {
    const auto name = std::make_shared<std::string>("flow ");
    Start([this, name]() -> Routine<> {
        Start([this]() -> Routine<> {
            Log += "inner ";
            co_return;
        });
        co_await NextStep();
        Log += *name;
    });
    StepTwice();
    EXPECT_EQ(Log, "| flow done inner done | ");
    EXPECT_EQ(name.use_count(), 1);
}

TEST_F(RoutineRunnerTest, ReportsFailuresAndRunsTheRest) {
    Start([]() -> Routine<> { throw std::runtime_error("no flow at all"); });
    Log += "| ";
    Start([]() -> Routine<> { co_await Fail(); });
    Runner.Enqueue([]() -> Routine<> { co_return; }, [] { throw std::runtime_error("handler"); });
    Runner.Enqueue([]() -> Routine<> { co_await FailAtOnce(); });
    Start([]() -> Routine<> { co_return; });
    StepTwice();
    EXPECT_EQ(Log, "failed | done | failed | ");
    EXPECT_EQ(Logged.Texts, (std::vector<std::string>{"handler", "at once"}));
    EXPECT_EQ(Runner.CountStarted(), 5);
    EXPECT_EQ(Runner.CountCompleted(), 5);
    EXPECT_EQ(Runner.CountSuccessful(), 2);
}

}  // namespace bingo
