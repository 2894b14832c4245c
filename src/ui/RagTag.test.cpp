#include "ui/RagTag.h"

#include <gmock/gmock.h>

#include "platform/scene/SceneTest.h"
#include "platform/widgets/Controls.h"

namespace bingo {

using testing::ElementsAre;

// A mailbox that finds its parts by their tags.
struct MailboxTest : RagTagScreen {
    void DeclareTags(RagTagAssembler& tags) override {
        tags.Inject("Row", Rows);
        tags.Inject("Title", Title);
        tags.Inject("Row", RowTags);
        tags.Button("CloseButton", {this, &MailboxTest::OnClose});
    }
    void OnClose() { ++CloseCount; }

    std::vector<Ref<SceneObject>> Rows;
    std::vector<Ref<RagTag>> RowTags;
    Ref<Label> Title;
    int CloseCount = 0;
};
FIELDS(MailboxTest, BASE(RagTagScreen))

using RagTagTest = SceneTest;

TEST_F(RagTagTest, ScreenFindsItsTaggedParts) {
    MailboxTest& mailbox = *Build(R"(
        <Object With="RagTagCollection MailboxTest" CollectionId="Mailbox">
          <Object><Label With="RagTag" TagId="Title"/></Object>
          <Object Name="Picture" With="RagTag" TagId="CloseButton"/>
          <Object Active="false"><Button Name="CloseButton" With="RagTag" Size="50,50"/></Object>
          <Object Name="List"><Object Name="Row" With="RagTag"/><Object Name="Row" With="RagTag"/></Object>
        </Object>)")
                                .Find<MailboxTest>();
    EXPECT_TRUE(mailbox.Title);
    EXPECT_EQ(mailbox.Rows.size(), 2u);
    EXPECT_THAT(Logged.Texts, ElementsAre(testing::HasSubstr("Picture has the tag of a button")));

    SceneObject& list = *mailbox.Object().FindChild("List");
    SceneObject& late = list.Children()[0]->CloneInto(list);
    EXPECT_EQ(mailbox.Rows.size(), 3u);
    late.Destroy();
    Stage.Step();
    EXPECT_EQ(mailbox.Rows.size(), 2u);
    EXPECT_EQ(mailbox.RowTags.size(), 2u);
    EXPECT_THAT(RagTagCollection::TryGetTagCollection("Mailbox")->Keys(),
                ElementsAre("CloseButton", "Row", "Title"));

    SceneObject& button = *mailbox.Object().FindDescendant("CloseButton");
    button.Parent()->SetActive(true);
    button.Find<RagTag>()->RefreshTag(true);
    Tap(button);
    EXPECT_EQ(mailbox.CloseCount, 1);
}

TEST_F(RagTagTest, ActionsRunByPriority) {
    auto& tags = *Build(R"(
        <Object With="RagTagCollection">
          <Object Name="A" With="RagTag" TagId="Lamp"/><Object Name="B" With="RagTag" TagId="Lamp"/>
        </Object>)")
                      .Find<RagTagCollection>();
    std::string notes;
    const auto note = [&](const std::string& what) {
        return [&notes, what](const Ref<RagTag>& tag) { notes += what + tag->Object().Name + ' '; };
    };
    const auto takeNotes = [&] { return std::exchange(notes, {}); };
    const auto replaced = note("replaced"), later = note("later"), first = note("first"), off = note("off");
    using enum RagTagCollection::ActionType;

    tags.RegisterAction("Lamp", &replaced, 5, OnRegister);
    EXPECT_EQ(takeNotes(), "replacedB replacedA ");
    tags.RegisterAction("Lamp", &later, 5, OnRegister);
    tags.RegisterAction("Lamp", &off, 5, OnUnregister);
    EXPECT_EQ(takeNotes(), "laterB laterA ");
    tags.RegisterAction("Lamp", &first, 1, OnRegister);
    EXPECT_EQ(takeNotes(), "firstB laterB firstA laterA ");

    tags.Object().Children()[0]->CloneInto(tags.Object()).Destroy();
    Stage.Step();
    EXPECT_EQ(takeNotes(), "firstA laterA offA ");

    tags.UnregisterAction("Lamp", &later, OnRegister);
    EXPECT_EQ(takeNotes(), "firstB firstA ");
    tags.UnregisterActions("Lamp");
    tags.Object().Children()[0]->CloneInto(tags.Object());
    Stage.Close();
    EXPECT_EQ(takeNotes(), "");
}

TEST_F(RagTagTest, FindsHiddenAndMovedTags) {
    const SceneObject& object = Build(R"(
        <Object>
          <Object Name="Map" With="RagTagCollection">
            <Label Name="Sign" With="RagTag" Active="false"/><Object Name="Sign" With="RagTag" Active="false"/>
          </Object>
          <Object Name="Hud" With="RagTagCollection"/>
        </Object>)");
    auto& map = *object.FindChild("Map")->Find<RagTagCollection>();
    auto& hud = *object.FindChild("Hud")->Find<RagTagCollection>();
    EXPECT_TRUE(map.GetRegisteredTags("Sign").empty());
    map.RunActionOnComponent<Label>("Sign", [](Label& label) { label.Caption += "here"; });
    EXPECT_EQ(object.FindBelow<Label>()->Caption, "here");

    const auto signs = map["Sign"];
    signs[0]->Object().SetParent(hud.Object());
    signs[0]->RefreshTag(true);
    signs[1]->Object().Destroy();
    Stage.Step();
    EXPECT_EQ(hud["Sign"].size(), 1u);
    EXPECT_TRUE(map["Sign"].empty());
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
