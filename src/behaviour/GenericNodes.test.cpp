#include "behaviour/GenericNodes.h"

#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "behaviour/TreeTest.h"
#include "platform/scene/Scene.h"
#include "player/BasicInventory.h"

namespace bingo {

TEST(GenericNodes, ResultsDependOnTheMembers) {
    const std::pair<std::string, std::string> cases[] = {
        {"BehaviourTreeNode", "C"},
        {"DebugLogNode", "C"},
        {"ReturnStateNode", "F"},
        {"ReturnStateNode m_IsRunning=True", "R"},
        {"ReturnStateNode m_IsRunning=True m_IsSuccess=True", "C"},
        {"WaitFramesNode", "CC"},
        {"WaitFramesNode numFramesToWait=2", "RRCRRC"},
        {"WaitNFramesNode numFramesToWait=1", "RCRC"},
        {"WaitFramesNode numFramesToWait=-1", "RRR"},
        {"WaitNode", "CC"},
        {"WorldStateTrueNode", "F"},
        {"WorldStateTestIntNode", "C"},
        {"WorldStateTestIntNode testAgainst=1", "F"},
        {"WorldStateTestStringNode", "C"},
        {"WorldStateTestStringNode testAgainst=a", "F"},
        {"WorldStateTestThreshold", "F"},
        {"WorldStateTestThreshold m_Threshold=1", "C"},
        {"WorldStateTestValueNode", "F"},
    };
    for (const auto& [outline, ends] : cases)
        EXPECT_EQ(TestTree(outline).Ticks(static_cast<int>(ends.size())), ends) << outline;
}

TEST(GenericNodes, EmptyTextIsAValue) {
    TestTree tree("WorldStateTestStringNode");
    tree.Blackboard.InsertEntry<std::string>("TestValue", "");
    EXPECT_EQ(tree.Ticks(), "F");
}

TEST(GenericNodes, CountsDownAndReloads) {
    TestTree tree("ReturnSuccessNTimesNode");
    tree.Blackboard.InsertEntry<int>("Count", 2);
    tree.Blackboard.InsertEntry<int>("CountInit", 2);
    EXPECT_EQ(tree.Ticks(6), "CCFCCF");
    EXPECT_EQ(tree.Blackboard.GetEntry<int>("Count", 0), 2);
}

TEST(GenericNodes, StoreAndCopyValues) {
    TestTree tree(R"(
        SequenceNode
          SetWorldStateIntNode m_EntryKey=a m_EntryValue=5
          DecrementNode m_EntryKey=a
          WorldStateCopyValueNode m_SourceValue=a m_TargetValue=b
          SetWorldStateNode m_EntryKey=a
          SetWorldStateBoolNode m_EntryKey=c m_IsTrue=True
          WorldStateTrueNode m_EntryKey=c
          SetBoolNode m_EntryKey=c)");
    EXPECT_EQ(tree.Ticks(), "C");
    EXPECT_EQ(tree.Blackboard.GetEntry<int>("a", -1), -1);
    EXPECT_EQ(tree.Blackboard.GetEntry<int>("b", -1), 4);
    EXPECT_FALSE(tree.Blackboard.GetEntry<bool>("c", true));
}

TEST(GenericNodes, StoreAndCompareValuesSetByCode) {
    const std::tuple<std::any, std::any, std::string> cases[] = {{5, 5, "C"},
                                                                 {5, 6, "F"},
                                                                 {5, std::int64_t(5), "F"},
                                                                 {std::string("a"), std::string("a"), "C"},
                                                                 {{}, {}, "F"}};
    for (const auto& [stored, expected, ends] : cases) {
        TestTree tree("SequenceNode\n  SetWorldStateNode\n  WorldStateTestValueNode");
        dynamic_cast<SetWorldStateNode&>(*tree.Root->Children()[0]).m_EntryValue = stored;
        dynamic_cast<WorldStateTestValueNode&>(*tree.Root->Children()[1]).m_EntryValue = expected;
        EXPECT_EQ(tree.Ticks(), ends);
    }
}

TEST(GenericNodes, WaitsInRealTime) {
    Clock clock;
    Scene scene(clock);
    BingoService::Application = &scene;
    TestTree tree("WaitNode m_WaitMilliseconds=500");
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(tree.Ticks(), "R");
        for (int step = 0; step < Clock::StepsPerSecond / 2; ++step) {
            EXPECT_EQ(tree.Ticks(), "R");
            clock.AdvanceStep();
        }
        EXPECT_EQ(tree.Ticks(), "C");
    }
    BingoService::Application = nullptr;
}

TEST(GenericNodes, PlaySoundsThatHaveAName) {
    struct Speaker : AudioManagerPassthrough {
        std::string Played;
        void PlaySfx(const std::string& name) override { Played += name + ';'; }
    };
    Registered<Speaker, IAudioManager> speaker{BingoService::Audio};
    TestTree tree(R"(
        SequenceNode
          PlayAudioSample
          PlayAudioSample m_SampleName=daub
          PlayAudioSampleFromBBKey)");
    EXPECT_EQ(tree.Ticks(), "C");
    tree.Blackboard.InsertEntry<std::string>("AUDIO_SAMPLE", "bingo");
    EXPECT_EQ(tree.Ticks(), "C");
    EXPECT_EQ(speaker->Played, "daub;daub;bingo;");
}

TEST(GenericNodes, ReadAndChangeTheInventory) {
    Registered<BasicInventory, IBingoInventory> purse{BingoService::Inventory};
    purse->SetQuantity(18, 3);
    TestTree tree(R"(
        SequenceNode
          HasInventoryQuantity m_ItemId=18 m_ItemQuantity=2
          InventoryAddQuantityNode m_ItemId=18 m_ItemQuantity=-2)");
    EXPECT_EQ(tree.Ticks(2), "CF");
    EXPECT_EQ(purse->GetQuantity(18), 1);
}

}  // namespace bingo
