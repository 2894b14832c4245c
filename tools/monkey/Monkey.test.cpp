#include "tools/monkey/Monkey.h"

#include <gmock/gmock.h>

#include "analytics/adverts/PopupPromptAdWatch.h"
#include "app/AppStateController.h"
#include "online/records/BnCommon.h"
#include "player/IBingoInventory.h"
#include "server/Services.h"
#include "ui/PopupSystem.h"

namespace bingo {
namespace {

using testing::HasSubstr;
using Sabotage = std::function<void()>;

// Returns the diary and any fault.
std::string Play(const Monkey::Options& options, double seconds, const std::string& cue = "",
                 const Sabotage& sabotage = {}) {
    std::string diary;
    Monkey monkey(options, [&](const std::string& line) {
        if (line.find("held:") == line.npos)  // memory use varies
            diary += line + "\n";
        if (sabotage && line.find(cue) != line.npos)
            sabotage();
    });
    const std::optional<Fault> fault = monkey.Play(seconds);
    return fault ? diary + "FAULT: " + fault->What : diary;
}

class MonkeyTest : public testing::TestWithParam<Monkey::Options> {};

TEST_P(MonkeyTest, FindsNoFault) {
    EXPECT_THAT(Play(GetParam(), 120), Not(HasSubstr("FAULT")));
}

INSTANTIATE_TEST_SUITE_P(Seeds, MonkeyTest,
                         testing::Values(Monkey::Options{1}, Monkey::Options{2}, Monkey::Options{10},
                                         Monkey::Options{.Seed = 4, .Fuzzes = true},
                                         Monkey::Options{.Seed = 5, .Fuzzes = true}));

TEST(Monkey, ASeedRepeatsARun) {
    EXPECT_EQ(Play({.Seed = 1}, 40), Play({.Seed = 1}, 40));
}

TEST(Monkey, FindsPlantedFaults) {
    const auto playWith = [](const char* cue, const Sabotage& sabotage) {
        return Play({.Seed = 1}, 20, cue, sabotage);
    };
    EXPECT_THAT(playWith("for the map", [] { LogException(std::runtime_error("ouch")); }),
                HasSubstr("FAULT: the log says: ouch"));
    EXPECT_THAT(playWith("for the map", [] { BingoService::Popup->InteractionBlocker->SetBlocking(true); }),
                HasSubstr("nothing to tap"));
    EXPECT_THAT(playWith("for the map",
                         [] {
                             AppStateController::EnterAppState(AppStateName::GamePlay);
                             BingoPopup::Show<PopupPromptAdWatch>();
                         }),
                HasSubstr("covers a match"));
    EXPECT_THAT(playWith("map is idle", [] { BingoService::Inventory->AddQuantity(BnItemDefId::TREATS, 1); }),
                HasSubstr("but the server says"));
}

TEST(Ledger, FindsItemsGivenTwice) {
    Cage cage(1, [](const std::string&) {});
    cage.Launch({.Progress = 1});
    while (!cage.IsMapInSight())
        cage.Step();
    const auto& packs = cage.Server().Content->Tables.Packs;
    const std::int64_t pack =
        std::ranges::find_if(packs, [](auto& it) { return !it.Takes.empty(); })->Transaction;
    const auto buy = [&](int timesGiven) {
        cage.Server().Items.SetQuantity(cage.UserId(), BnItemDefId::SOFT_CURRENCY, 5000);
        const WebRequest request{.Url = "/runitx",
                                 .Body = ToJson(RunItemTxRequest{.id = ToText(pack), .runCount = 1})};
        Ledger(cage).Watch(request, [&](const WebRequest&) {
            cage.Server().Items.Run(cage.UserId(), pack, timesGiven);
            return WebResponse();
        });
        cage.Wait(0);
    };
    EXPECT_NO_THROW(buy(1));
    EXPECT_THROW(buy(2), Fault);
}

TEST(Growth, FindsFiguresThatKeepRising) {
    const auto grows = [](const std::function<void(Scene&, int round)>& act) {
        Clock time;
        Scene scene(time);
        scene.Root.AddChild("SceneObjectPool");
        scene.Root.AddChild("Grid");
        try {
            Growth growth;
            for (int round = 0; round < 40; ++round) {
                act(scene, round);
                growth.Check(Growth::Measure(scene));
            }
            return false;
        } catch (const Fault&) {
            return true;
        }
    };
    Event<> event;
    const auto listener = [] {};
    std::vector<std::string> kept;
    EXPECT_TRUE(
        grows([](Scene& scene, int round) { scene.Root.Children()[1]->AddChild("Row" + ToText(round)); }));
    EXPECT_TRUE(grows([&](Scene&, int) { event.Add(&listener); }));
    EXPECT_TRUE(grows([&](Scene&, int) { kept.emplace_back(Growth::KilobytesOfRise * 1024, 'x'); }));
    EXPECT_FALSE(grows([&](Scene& scene, int) {  // a pool fills
        scene.Root.Children()[0]->AddChild("Ball").AddChild("Face");
        event.Add(&listener);
    }));
    EXPECT_FALSE(grows([&](Scene&, int round) { round % 8 ? event.Add(&listener) : void(event = {}); }));
}

}  // namespace
}  // namespace bingo
