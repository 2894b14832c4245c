// From an invitation to a relation, through both clients and the manager.
#include "player/RelationManager.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "foundation/LogTest.h"
#include "online/spare/relations/RelationClient.h"
#include "player/AccountTest.h"

namespace bingo {
namespace {

using testing::ElementsAre;
using testing::EndsWith;
using testing::IsEmpty;
using testing::Key;

constexpr std::uint8_t Friend = 1;
constexpr auto WithAnn = R"({"id":30,"relationType":1,"dest_user":{"id":"8","displayName":"Ann"}})";

std::string Invitation(int id, const char* status = "Pending") {
    return fmt::format(R"({{"id":{},"invitationType":1,"invitationTypeName":"core_friend","status":"{}"}})",
                       id, status);
}
std::string Output(const std::string& text = fmt::format("[{}]", WithAnn)) {
    return fmt::format(R"({{"invitationId":5,"output":{}}})", ToJson(text));
}

class RelationTest : public AccountTest {
  protected:
    RelationTest() { StartAgain(); }

    // Allows two invitations and two relations. A list that is null means that nothing has changed.
    void StartAgain(const std::string& invitations = "null", const std::string& relations = "null") {
        End();
        Invitations = std::make_unique<InvitationClient>(Factory, &Disk);
        Relations = std::make_unique<RelationClient>(Factory, *Invitations, &Disk);
        Accounts->RelationClient = Relations.get();
        Manager = std::make_unique<RelationManager>(*Accounts);
        Invitations->RefreshAll().Execute();
        Expect("/inviteget", R"({"cacheHashes":null})",
               R"({"invitationLimits":[{"invitationType":1,"max":2}],"invites":)" + invitations + "}");
        Relations->Start(FromJson<RelationGetAllResponse>(
            R"({"cacheHashes":{"Relation":"a"},"relationLimits":[{"relationType":1,"max":2}],"relations":)" +
            relations + "}"));
    }
    void End() {
        Manager.reset();
        Relations.reset();
        Invitations.reset();
    }
    void Expect(const std::string& path, const std::string& body, const std::string& response) {
        EXPECT_EQ(Sent().Method + " " + Sent().Url + " " + Sent().Body,
                  "POST " + Factory.ServerRootUrl + path + " " + body);
        Respond(response);
    }
    void ShowFriends(const std::string& relations) {
        Manager->Initialize(Friend);
        Expect("/relgetalltype", R"({"relationType":1})",
               R"({"relationLimit":2,"relations":[)" + relations + "]}");
    }
    static std::string RefusalOf(auto request) {
        std::string refusal;
        request.WithSuccessHandler(
            [&](const auto& response) { refusal = ToText(response.responseStatus) + ": " + response.debug; });
        request.Execute();
        return refusal;
    }

    LogTest Logged;
    ClientCache Disk{"7", Folder / "cache"};
    std::unique_ptr<InvitationClient> Invitations;
    std::unique_ptr<RelationClient> Relations;
    std::unique_ptr<RelationManager> Manager;
};

TEST_F(RelationTest, AcceptedInvitationsBecomeRelations) {
    Invitations->Send(8, Friend).Execute();
    Expect("/invitesend", R"({"dest_user_id":8,"invitationType_id":1})",
           R"({"sentInvite":)" + Invitation(5) + "}");
    EXPECT_EQ(Invitations->GetInvitationsHandledBy(*Relations).at(0).id, 5);

    Invitations->RefreshAll().Execute();
    Respond(fmt::format(R"({{"invites":[{}],"invitationHandlerOutputs":[{}]}})", Invitation(5, "Accepted"),
                        Output()));
    EXPECT_EQ(Relations->GetRelations(Friend).at(0).id, 30);
    ShowFriends(WithAnn);
    EXPECT_EQ(Manager->Friends().at("8").displayName, "Ann");

    StartAgain();
    EXPECT_EQ(Invitations->GetInvitations(Friend).at(0).status, InvitationStatus::Accepted);
    EXPECT_FALSE(Relations->GetRelation(30)) << "only a start saves relations";
    StartAgain("null", fmt::format("[{}]", WithAnn));
    StartAgain();
    EXPECT_TRUE(Relations->GetRelation(30));
    EXPECT_EQ(ToJson(*Disk.LoadCacheHash()), R"({"Relation":"a"})");
    ShowFriends(WithAnn);
    EXPECT_EQ(Manager->FriendsToRelations().at(8).id, 30);

    Relations->Remove(30)
        .WithSuccessHandler([&](const RelationRemoveResponse& response) {
            Manager->HandleRelationRemoveSuccessDispatch.Raise(response);
        })
        .Execute();
    Expect("/relremove", R"({"id":30})", fmt::format(R"({{"deletedRelation":{}}})", WithAnn));
    EXPECT_FALSE(Relations->GetRelation(30));
    EXPECT_THAT(Manager->Friends(), IsEmpty());
    EXPECT_THAT(Manager->FriendsToRelations(), IsEmpty());
    EXPECT_THAT(Manager->FriendRelations(), IsEmpty());
}

TEST_F(RelationTest, RemovesAnsweredButNotCancelledInvitations) {
    StartAgain(fmt::format("[{},{},{},{}]", Invitation(5), Invitation(6), Invitation(7), Invitation(8)));
    Invitations->SetStatus(6, InvitationStatus::Rejected).Execute();
    Expect("/invitesetstatus", R"({"id":6,"status":"Rejected"})",
           R"({"altered":)" + Invitation(6, "Rejected") + "}");
    EXPECT_FALSE(Invitations->GetInvitation(6));

    Invitations->Cancel(7).Execute();
    Expect("/invitecancel", R"({"id":7})", R"({"canceled":)" + Invitation(7, "Cancelled") + "}");
    EXPECT_EQ(Invitations->GetInvitation(7)->status, InvitationStatus::Cancelled);

    Invitations->SetStatus(8, InvitationStatus::Accepted).Execute();
    Respond(R"({"responseStatus":"Failure_Expired","altered":)" + Invitation(8, "Expired") + "}");
    EXPECT_EQ(Invitations->GetInvitation(8)->status, InvitationStatus::Pending);
    EXPECT_THAT(Relations->GetRelations(Friend), IsEmpty());

    Invitations->SetStatus(5, InvitationStatus::Accepted).Execute();
    Respond(
        fmt::format(R"({{"altered":{},"invitationHandlerOutput":{}}})", Invitation(5, "Accepted"), Output()));
    EXPECT_FALSE(Invitations->GetInvitation(5));
    EXPECT_TRUE(Relations->GetRelation(30));
}

TEST_F(RelationTest, SendsNothingOverTheLimit) {
    StartAgain(fmt::format("[{},{},{}]", Invitation(1), Invitation(2, "Expired"), Invitation(3, "Rejected")),
               fmt::format("[{}]", WithAnn));
    Relations->Add(9, Friend).Execute();
    Expect("/reladd", R"({"dest_user":9,"relationType":1})",
           R"({"addedRelations":[{"id":31,"relationType":1}],"sentInvitations":[)" + Invitation(4) + "]}");

    const std::size_t sent = Web.Exchanges.size();
    EXPECT_EQ(RefusalOf(Invitations->Send(9, Friend)),
              "Failure_InvitationOverflow: Invitation not sent because InvitationCache says user is over the "
              "limit for the invitationType[id:1] (2 out of 2)");
    EXPECT_EQ(RefusalOf(Relations->Add(9, Friend)),
              "Failure_RelationOverflow: Relation not sent because RelationCache says user is over the limit "
              "for the relationType[id:1] (2 out of 2)");
    EXPECT_THAT(RefusalOf(Invitations->Send(9, 77)), EndsWith("[id:77] (0 out of 0)"));
    Async.Step();
    EXPECT_EQ(Web.Exchanges.size(), sent);
}

TEST_F(RelationTest, ChangedLimitsApplyAtOnce) {
    Invitations->OnInvitationLimitChanged(Friend, 0);
    Relations->OnRelationLimitChanged(Friend, 0);
    EXPECT_THAT(RefusalOf(Invitations->Send(9, Friend)), EndsWith("(0 out of 0)"));
    EXPECT_THAT(RefusalOf(Relations->Add(9, Friend)), EndsWith("(0 out of 0)"));

    Invitations->OnInvitationLimitChanged(77, 1);
    Relations->OnRelationLimitChanged(77, 1);
    Invitations->OnInvitationReceived({.id = 5, .invitationType = 77});
    Relations->OnRelationReceived({.id = 30, .relationType = 77});
    EXPECT_THAT(RefusalOf(Invitations->Send(9, 77)), EndsWith("(1 out of 1)"));
    EXPECT_THAT(RefusalOf(Relations->Add(9, 77)), EndsWith("(1 out of 1)"));

    Invitations->OnInvitationRemoved(*Invitations->GetInvitation(5));
    Relations->OnRelationRemoved(*Relations->GetRelation(30));
    Invitations->Send(9, 77).Execute();
    Expect("/invitesend", R"({"dest_user_id":9,"invitationType_id":77})", "{}");
    Relations->Add(9, 77).Execute();
    Expect("/reladd", R"({"dest_user":9,"relationType":77})", "{}");
}

TEST_F(RelationTest, FlushedCachesKeepIdsAndSavedData) {
    StartAgain("null", fmt::format("[{}]", WithAnn));
    RelationCache cache(&Disk, "Relation");
    RelationCache::Limits limits;
    limits[Friend] = 2;
    cache.Start({}, limits, {});
    cache.Flush();
    EXPECT_TRUE(cache.OfType(Friend).IsAbsent());
    EXPECT_EQ(cache.Limit(Friend), 0);
    EXPECT_TRUE(cache.Find(30));
    EXPECT_EQ(ToJson(cache.GetCacheHashes().value()), R"({"Relation":"a"})");
    EXPECT_FALSE(RelationCache(nullptr, "Relation").GetCacheHashes());
}

TEST_F(RelationTest, SkipsStrayAndInvalidOutputs) {
    Invitations->Send(8, Friend).Execute();
    Invitations->Cancel(5).Execute();
    Invitations->SetStatus(5, InvitationStatus::Accepted).Execute();
    Relations->Remove(30).Execute();
    for (int i = 0; i < 4; ++i)
        Respond(R"({"invitationHandlerOutput":)" + Output() + "}");
    Invitations->Cancel(5).Execute();
    Respond(fmt::format(R"({{"canceled":{},"invitationHandlerOutput":{}}})", Invitation(5), Output("[{")));
    EXPECT_THAT(Relations->GetRelations(Friend), IsEmpty());
    EXPECT_EQ(Logged.Texts.size(), 1u);
}

TEST_F(RelationTest, FailedRefreshesKeepTheValidFriends) {
    const auto failTwice = [&] {
        Manager->RefreshFriends();
        Respond(R"({"responseStatus":"Failure"})");
        Manager->RefreshFriends();
        Unplug();
    };
    Manager->Initialize(Friend);
    Unplug();
    failTwice();
    EXPECT_FALSE(Manager->FriendsReceived());

    Relations->OnRelationReceived({.id = 29, .relationType = Friend});
    Relations->OnRelationReceived({.id = 40, .relationType = 2});
    ShowFriends(std::string(WithAnn) + R"(, {"id":31,"relationType":1,"dest_user":{"id":"bob"}},
        {"id":32,"relationType":1}, {"id":33,"relationType":257,"dest_user":{"id":"9"}},
        {"id":34,"relationType":1,"dest_user":{"id":"8"}})");
    failTwice();
    EXPECT_TRUE(Manager->FriendsReceived());
    EXPECT_THAT(Manager->Friends(), ElementsAre(Key("8")));
    EXPECT_EQ(Manager->FriendsToRelations().at(8).id, 34);
    EXPECT_THAT(Manager->FriendRelations(), ElementsAre(Key(30), Key(34)));
    EXPECT_EQ(Logged.Texts.size(), 2u);
    EXPECT_FALSE(Relations->GetRelation(29));
    EXPECT_TRUE(Relations->GetRelation(40));
}

TEST_F(RelationTest, ClientsMayEndDuringARequest) {
    const std::string all = fmt::format(
        R"({{"invites":[{0}],"sentInvite":{0},"canceled":{0},"altered":{0},"invitationHandlerOutput":{1},
            "relations":[{2}],"addedRelations":[{2}],"deletedRelation":{2}}})",
        Invitation(5), Output(), WithAnn);
    Manager->Initialize(Friend);
    Relations->Add(8, Friend).Execute();
    Relations->Remove(30).Execute();
    Invitations->Cancel(5).Execute();
    Manager.reset();
    Relations.reset();
    for (int i = 0; i < 4; ++i)
        Respond(all);
    EXPECT_TRUE(Invitations->GetInvitation(5));

    Invitations->RefreshAll().Execute();
    Invitations->Send(8, Friend).Execute();
    Invitations->Cancel(5).Execute();
    Invitations->SetStatus(5, InvitationStatus::Accepted).Execute();
    End();
    for (int i = 0; i < 4; ++i)
        Respond(all);
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

}  // namespace
}  // namespace bingo
