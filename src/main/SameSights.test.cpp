#include <regex>

#include "gameevent/popup/PopupGameEventPreGameplay.h"
#include "main/GameTest.h"
#include "main/Look.h"
#include "online/records/Account.h"
#include "online/records/ExternalIdentity.h"
#include "player/User.h"
#include "server/AllServices.h"
#include "server/social/Neighbours.h"
#include "social/account/BingoSocialAccountLink.h"
#include "social/account/PopupAccountProfile.h"
#include "social/faces/FaceTest.h"
#include "ui/StandardPopups.h"

namespace bingo {

// A restart leaves only what the server and the disk have kept. So the game must look the same before and
// after it, also if another account was played before.
class SameSightsTest : public GameTest {
  protected:
    using Sights = std::map<std::string, std::string>;  // by the buttons that lead there

    Sights LookAround() {
        Sights sights;
        EXPECT_TRUE(GoBackToMap() && ComeToRest());
        for (const std::string& way : std::vector<std::string>{
                 "ButtonNews", "ButtonMailbox",  // first, since the map counts what is in them
                 "", "ButtonChallenge", "ButtonCollection", "ButtonCollection Character3001", "ButtonEvent",
                 "ButtonOptions", "ButtonOptions ButtonAccountLogin", "ButtonPowerPlays", "ButtonWheel",
                 "diamondStoreButton", "treatsStoreButton",
                 fmt::format("Level{}", BingoService::User->GetProgress())}) {
            for (const std::string_view button : Split(way, ' '))
                EXPECT_TRUE(button.empty() || TapOn(std::string(button)));
            PlayFor(2);  // until all faces have arrived
            sights[way] = Describe();
            PressBack();
            EXPECT_TRUE(GoBackToMap());
        }
        return sights;
    }
    static void ExpectSame(const Sights& before, const Sights& after) {
        for (const auto& [way, sight] : before)
            EXPECT_EQ(sight, after.at(way)) << way;
    }

    Result GoBackToMap() {  // also from the map of an event
        return PlayUntil([&] {
            BackOut();
            if (const auto way = FindTapPlace(Game->Stage(), "ButtonStoryMap"))
                Tap(Game->Stage(), *way);
            return IsMapInSight() && !Top<UIScreen>();
        });
    }
    Result ArrivesAs(std::int64_t userId) {
        return PlayUntil([&] { return BingoService::User->GetZeltaUserId() == userId; });
    }
    Result ConnectAsOtter() {
        return Play(
            "until StandInDialog/Otter ButtonConnect ButtonFacebookLink ButtonOptions\n"
            "tap StandInDialog/Otter");
    }

  private:
    std::string Describe() {  // without times
        static const std::regex Times(R"(second [\d.]+|\d+:[\d:]+)");
        const SceneObject& root = Game->Stage().Root;
        std::string sight =
            std::regex_replace(Look(Game->Stage()), Times, "") + "  faces: " + ShownFaces(root);
        for (const Sprite* const sprite : root.FindAllBelow<Sprite>())
            if (sprite->IsRunning())
                sight += "\n  " + sprite->Object().Name + ": " + sprite->Image;
        return sight;
    }
};

TEST_F(SameSightsTest, RestartsAndOtherAccountsChangeNothing) {
    Start({.Progress = 15, .Items = {{BnItemDefId::SPIN, 0}}});
    const std::int64_t own = UserId();
    const ExternalAuthentication mail{"Email", "deer@example.com", "secret#1"};
    const std::int64_t other = Server().Ask(CreateUserRequest{"Other", {mail}}).user->zarnUserId;
    Server().Db.Transact([&] { WinRoomsUpTo(Server(), other, 20); });

    // Leave traces in many features.
    ASSERT_TRUE(ConnectAsOtter() && WaitFor<PopupAccountProfile>() && ComeToRest());
    ASSERT_TRUE(TapOn("buttonCollectReward") && ComeToRest() && TapOn("ButtonEvent") && TapOn("ButtonJoin") &&
                WaitFor<PopupGameEventPreGameplay>() && TapOn("CardSelectButton_2") && WaitForFirstBall() &&
                EndMatch(3) && GoBackToMap() && PlayMatch(16, 2));
    ASSERT_TRUE(Play("until ButtonOptions ButtonRescue ButtonContinue ButtonOk ButtonClose"));
    const Sights before = LookAround();
    Restart();
    const Sights after = LookAround();
    ExpectSame(before, after);

    // Linked only now, and unlinked below, since the first account would show this friend.
    Server().Identities.Link(other, "Facebook", LogInAs(Server(), "Deer").UserId);
    BingoSocialAccountLink{WrapperType::QuillmereSocial, mail.id, mail.token}.SwitchAccount();
    ASSERT_TRUE(ArrivesAs(other) && TapOn("StandInDialog/Deer"));
    const Sights others = LookAround();
    Restart();
    ExpectSame(others, LookAround());

    ASSERT_TRUE(TapOn("ButtonOptions") && TapOn("ButtonFacebookUnlink") && TapOn("Button2") && ComeToRest());
    ASSERT_TRUE(ConnectAsOtter() && WaitFor<PopupConfirm>() && TapOn("Button2") && ArrivesAs(own));
    ExpectSame(after, LookAround());
}

}  // namespace bingo
