#include "ui/RagTag.h"

#include <gmock/gmock.h>

#include "platform/SceneTest.h"

namespace bingo {

using testing::ElementsAre;

// A mailbox whose template says where its parts are.
struct MailboxTest : RagTagScreen {
    void DeclareTags(RagTagCollection& tags) override {
        tags.Inject("Row", Rows);
        tags.Inject("Title", Title);
        tags.Bind("CloseButton", {this, &MailboxTest::OnClose});
    }
    void OnClose() { ++CloseCount; }

    std::vector<Ref<SceneObject>> Rows;
    Ref<Label> Title;
    int CloseCount = 0;
};
FIELDS(MailboxTest, BASE(RagTagScreen))

using RagTagTest = SceneTest;

TEST_F(RagTagTest, ScreenFindsItsPartsWhereverTheyAre) {
    MailboxTest& mailbox = *Build(R"(
        <Object With="MailboxTest">
          <Object><Label With="RagTag" TagId="Title"/></Object>
          <Object Active="false"><Button Name="CloseButton" With="RagTag" Size="50,50"/></Object>
          <Object Name="List"><Object Name="Row" With="RagTag"/><Object Name="Row" With="RagTag"/></Object>
        </Object>)")
                                .Find<MailboxTest>();
    EXPECT_TRUE(mailbox.Title);
    EXPECT_EQ(mailbox.Rows.size(), 2u);

    SceneObject& list = *mailbox.Object().FindChild("List");
    SceneObject& late = list.Children()[0]->CloneInto(list);
    EXPECT_EQ(mailbox.Rows.size(), 3u);
    late.Destroy();
    Stage.Step();
    EXPECT_EQ(mailbox.Rows.size(), 2u);

    SceneObject& button = *mailbox.Object().FindDescendant("CloseButton");
    button.Parent()->SetActive(true);
    Tap(button);
    EXPECT_EQ(mailbox.CloseCount, 1);
}

TEST_F(RagTagTest, ActionsRunInTheOrderOfTheirPriority) {
    auto& tags = *Build(R"(
        <Object With="RagTagCollection">
          <Object Name="A" With="RagTag" TagId="Lamp"/><Object Name="B" With="RagTag" TagId="Lamp"/>
        </Object>)")
                      .Find<RagTagCollection>();
    std::vector<std::string> notes;
    const auto note = [&](const std::string& what) {
        return [&notes, what](RagTag& tag) { notes.push_back(what + " " + tag.Object().Name); };
    };
    tags.RegisterAction("Lamp", 5, note("replaced"));
    EXPECT_THAT(notes, ElementsAre("replaced B", "replaced A"));
    tags.RegisterAction("Lamp", 5, note("later"));
    tags.RegisterAction("Lamp", 1, note("first"), note("off"));
    notes.clear();

    SceneObject& lamp = tags.Object().Children()[0]->CloneInto(tags.Object());
    EXPECT_THAT(notes, ElementsAre("first A", "later A"));
    lamp.Destroy();
    Stage.Step();
    EXPECT_EQ(notes.back(), "off A");
    Stage.Close();
}

TEST_F(RagTagTest, FirstCollectionKeepsItsId) {
    constexpr const char* Xml =
        R"(<Object With="RagTagCollection" CollectionId="Hud"><Object Name="Bar" With="RagTag"/></Object>)";
    SceneObject& first = Build(Xml);
    SceneObject& second = Build(Xml);
    second.Destroy();
    Stage.Step();
    EXPECT_EQ(RagTagCollection::TryGetTagCollection("Hud"), first.Find<RagTagCollection>());
    EXPECT_EQ(RagTagCollection::TryGetTagCollection("Hud")->GetRegisteredTags("Bar").size(), 1u);
    EXPECT_EQ(RagTagCollection::TryGetTagCollection("Hud")->GetRegisteredTags("Other").size(), 0u);

    first.Destroy();
    Stage.Step();
    EXPECT_EQ(RagTagCollection::TryGetTagCollection("Hud"), nullptr);
}

}  // namespace bingo
