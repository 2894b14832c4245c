// Measures how long whole frames take, of 1280×800 or more on a large display: a match with four cards, first
// with every square daubed, then while all cards win, with confetti and stamps that turn gold; the story map,
// dragged from end to end; the store over it; the wheel; a list of a thousand friends; a match that counts
// for a challenge; and a screen of 150 sprites and 150 labels, then with 20 tweens and 500 particles. Runs
// once with a display and its graphics card, if there is one, and once without. Between the two, prints the
// memory in use after each match.
#include <fmt/core.h>
#include <malloc.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <ctime>

#include "app/settings/ServiceConfig.h"
#include "collection/CharacterProgress.h"
#include "collection/CollectionDisplayController.h"
#include "collection/wheel/CollectionWheelController.h"
#include "collection/wheel/CollectionWheelSpinner.h"
#include "foundation/CountAllocations.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "main/BingoApplicationStandard.h"
#include "map/BingoSceneMapStory.h"
#include "match/MatchConfig.h"
#include "match/display/MatchStage.h"
#include "platform/drawing/Window.h"
#include "platform/scene/Template.h"
#include "platform/scene/Tweens.h"
#include "platform/widgets/Particles.h"
#include "rewards/challenge/ChallengeManager.h"
#include "server/ServerContent.h"
#include "social/invite/FriendPickers.h"
#include "store/screen/PopupStore.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"
#include "ui/Navigation.h"
#include "ui/ScreenManager.h"

namespace bingo {
namespace {

double ThreadMilliseconds() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

double MegabytesInUse() {
    const auto heap = mallinfo2();
    return double(heap.uordblks + heap.hblkhd) / 1e6;
}

struct Screen {
    explicit Screen(const ScreenOptions& options) : View("Benchmark", options, Machine) {
        Stage.Screen = &View.Screen();
    }
    double MeasureFrame() {
        const double before = ThreadMilliseconds();
        Stage.Step();
        View.Draw(Stage);
        return ThreadMilliseconds() - before;
    }
    // Returns the median, which other load on the machine or a lucky frame hardly changes.
    double MeasureUsual() {
        std::array<double, 300> frames;
        std::ranges::generate(frames, [this] { return MeasureFrame(); });
        std::ranges::sort(frames);
        return frames[frames.size() / 2];
    }
    int CountAllocations() {
        const int before = Allocations;
        MeasureFrame();
        return Allocations - before;
    }

    Device Machine;
    Window View;
    Clock Time;
    Scene Stage{Time};
};

void DaubAll(BingoGame& game) {
    for (BingoCard& card : game.Cards)
        for (BingoSquare& square : card.Squares)
            game.DaubingTool.Daub(square, true);
}

void MeasureMatch(const ScreenOptions& options) {
    const auto start = std::chrono::steady_clock::now();
    Screen screen(options);
    MatchStage match(screen.Stage);
    const auto begin = [&] {
        match.Begin({.CardNumber = 4, .CardSeed1 = 1, .CardSeed2 = 2, .GameSeed1 = 3, .GameSeed2 = 4},
                    ServerContent::Shipped()->FindRoom(1)->Matches.at(4));
        DaubAll(*match.Game);
    };

    begin();
    screen.MeasureFrame();
    const std::chrono::duration<double, std::milli> untilShown = std::chrono::steady_clock::now() - start;
    fmt::print("{}, four cards: first frame after {:.0f} ms", screen.Machine.GraphicsName,
               untilShown.count());
    const double quiet = screen.MeasureUsual();
    fmt::print(", then {:.2f} ms with {} allocations", quiet, screen.CountAllocations());

    constexpr int WinningFrames = 45;
    double winning = 1e9;
    for (int i = 0; i < 10; ++i) {
        begin();
        match.Game->DaubingTool.BingoAllCards();
        double sum = 0;
        for (int frame = 0; frame < WinningFrames; ++frame)
            sum += screen.MeasureFrame();
        winning = std::min(winning, sum / WinningFrames);
    }
    fmt::print(", {:.2f} ms while all cards win\n", winning);
}

// Plays whole matches, and draws two frames a second.
void MeasureMemory(const ScreenOptions& options) {
    Screen screen(options);
    MatchStage match(screen.Stage);
    BingoGame& game = *match.Game;
    fmt::print("MB in use after each of ten matches:");
    for (int seed = 1; seed <= 10; ++seed) {
        match.Begin({.CardNumber = 4, .CardSeed1 = seed, .CardSeed2 = 2, .GameSeed1 = seed, .GameSeed2 = 4},
                    ServerContent::Shipped()->FindRoom(2)->Matches.at(4));
        while (game.CanPlayOn()) {
            game.DaubingTool.DaubSquaresCalled();
            game.DaubingTool.BingoAllCards();
            match.PlayFor(0.5);
            screen.View.Draw(screen.Stage);
        }
        fmt::print(" {:.1f}", MegabytesInUse());
    }
    fmt::print("\n");
}

void MeasureParts(const ScreenOptions& options) {
    Screen screen(options);
    const auto add = [&](const char* xml) -> SceneObject& {
        return Template("Part.xml", xml).Instantiate(screen.Stage.Root);
    };
    const auto addRows = [&](const char* xml, int count) {
        for (int i = 0; i < count; ++i)
            add(xml).Position = {float(i % 15 - 7) * 84, float(i / 15 - 2) * 84};
    };
    add(R"(<Sprite Image="room-garden"/>)");
    addRows(R"(<Sprite Image="square" Size="84">
                 <Sprite Image="stamp" Size="76"/>
                 <Label Caption="38" FontSize="56" Tint="#3B1E5E"/>
                 <Label Position="0,-30" Caption="12" FontSize="22" Shadow="#160D3C"/>
               </Sprite>)",
            75);
    const double quiet = screen.MeasureUsual();
    fmt::print("{}, 150 sprites and 150 labels: {:.2f} ms with {} allocations\n", screen.Machine.GraphicsName,
               quiet, screen.CountAllocations());

    addRows(R"(<Sprite Image="power-ready" With="TweenScale" To="1.03" Repeat="PingPong"/>)", 20);
    add(R"(<Particles Images="confetti-star confetti-leaf confetti-curl confetti-flower" Size="1280,800"
                      Burst="500" Rate="500" Lifetime="1" Speed="100" PictureRotation="0,360"
                      Spin="-180,180"/>)");
    fmt::print("{}, 150 sprites, 150 labels, 20 tweens and 500 particles: {:.2f} ms\n",
               screen.Machine.GraphicsName, screen.MeasureUsual());
}

// The whole game, with a player on the map who has won half of the rooms.
struct WholeGame {
    explicit WholeGame(const ScreenOptions& options) : View("Benchmark", options, Machine) {
        Game.Main({.Progress = 30, .Date = FromText<Date>("2027-01-09T12:00")});  // a day with a sale
        const auto isOnMap = [&] {
            const SceneObject* const hit = Stage.Touch.Hit({0, 250});
            return hit && hit->FindAbove<MapSceneStory>();
        };
        while (Time.FixedTime() < 10 || !isOnMap()) {
            if (Time.FixedTime() > 60)
                throw std::runtime_error("The player doesn't reach the map");
            auto* const popup = dynamic_cast<Popup*>(BingoService::Screen->GetTopScreen());
            if (popup && !popup->IsTransitioning() && BingoService::SceneMapStory->IsLoaded())
                popup->Close();  // whatever popup greets the player
            PlayFor(1);
        }
    }
    void PlayFor(int steps) {
        for (int step = 0; step < steps; ++step) {
            Web.Wait();
            Stage.Step();
        }
    }

    // Measures the second of two drags, since the first one still renders the sprites.
    void MeasureDrag(const char* what, const std::function<Vector2(int frame)>& finger,
                     const std::function<void()>& prepare) {
        std::array<double, 900> frames;
        for (int pass = 0; pass < 2; ++pass) {
            prepare();
            Stage.Step();
            Stage.Touch.Press(finger(0), 0);
            for (int frame = 0; frame < std::ssize(frames); ++frame) {
                const double before = ThreadMilliseconds();
                Stage.Touch.Move(finger(frame + 1), 0);
                Stage.Step();
                View.Draw(Stage);
                frames[frame] = ThreadMilliseconds() - before;
            }
            Stage.Touch.Release(0);
        }
        std::ranges::sort(frames);
        fmt::print("{}, {} while it is dragged: {:.2f} ms, and {:.2f} ms at most in 99 of 100 frames\n",
                   Machine.GraphicsName, what, frames[frames.size() / 2], frames[frames.size() * 99 / 100]);
    }

    const ThrowAwayFolder Data;
    Device Machine{.PersistentDataFolder = Data.Path()};
    Window View;
    Clock Time;
    WebClient Web;
    HeadlessDesktop Outside;
    BingoApplicationStandard Game{{Machine, Time, View.Screen(), Web, Outside}};
    Scene& Stage = Game.Stage();
};

void MeasureMap(WholeGame& game) {
    game.MeasureDrag(
        "the map", [](int frame) { return Vector2{-12.3f * float(frame), 250}; },
        [] { BingoService::SceneMapStory->Scene->TryCentreOn(1, MapSceneStory::StrengthInstant); });
}

// Drags the store, with all its offers, to and fro.
void MeasureStore(WholeGame& game) {
    const auto open = [&] {
        BingoPopup::ShowDefaultStore();
        game.PlayFor(Clock::StepsPerSecond);
    };
    game.MeasureDrag(
        "the store", [](int frame) { return Vector2{150 * std::cos(float(frame) / 12), -50}; }, open);

    fmt::print("MB in use after each twenty visits to the store:");
    for (int visit = 1; visit <= 100; ++visit) {
        BingoPopup::CloseStore();
        game.PlayFor(Clock::StepsPerSecond);
        open();
        game.View.Draw(game.Stage);
        if (visit % 20 == 0)
            fmt::print(" {:.1f}", MegabytesInUse());
    }
    fmt::print("\n");
}

// Spins a hundred times, for a character with three items. Draws only two frames a second of most spins.
void MeasureWheel(WholeGame& game) {
    BingoFlowTools::CloseScreens();
    SetLastViewedCharacterId(3005);
    CollectionWheelController& wheel = *BingoPopup::ShowCollectionWheel(3005).WheelController;
    std::vector<double> frames;
    frames.reserve(1000);
    fmt::print("MB in use after each twenty spins:");
    for (int spin = 1; spin <= 100; ++spin) {
        for (int quiet = 0; quiet < 3; game.PlayFor(Clock::StepsPerSecond), ++quiet)
            if (!wheel.IsRunning()) {  // covered by a popup for the prize
                BingoService::Screen->PopScreen();
                quiet = 0;
            }
        wheel.SpinButton->OnClick();
        for (int frame = 0; wheel.WheelSpinner->IsSpinning(); ++frame) {
            game.Web.Wait();
            const double before = ThreadMilliseconds();
            game.Stage.Step();
            if (spin <= 5 || frame % 15 == 0)
                game.View.Draw(game.Stage);
            if (spin > 1 && spin <= 5)
                frames.push_back(ThreadMilliseconds() - before);
        }
        if (spin % 20 == 0)
            fmt::print(" {:.1f}", MegabytesInUse());
    }
    std::ranges::sort(frames);
    fmt::print("\n{}, the turning wheel: {:.2f} ms, and {:.2f} ms at most in 99 of 100 frames\n",
               game.Machine.GraphicsName, frames.at(frames.size() / 2), frames.at(frames.size() * 99 / 100));
}

// Drags a list from end to end, while the friends' pictures arrive from the server one by one.
void MeasureFriends(WholeGame& game) {
    std::vector<SocialUser> friends(1000);
    for (int id = 0; SocialUser & user : friends) {
        user.ZeltaUserId = ++id;
        user.FacebookUserId = fmt::format("friend-{}", id);
        user.FacebookUserName = fmt::format("Neighbour {}", id);
    }
    AvatarCollection& faces = BingoService::SocialUser->AvatarSocial;
    const std::string url = BingoService::Config->Query("client.ServerUrl", "") + "/social/pictures/fox.png";
    const auto arrived = std::make_shared<int>();
    Ref<PopupSocialFriendSelect> picker;
    const auto open = [&] {
        BingoFlowTools::CloseScreens();
        faces.Reset();
        for (const SocialUser& user : friends)
            faces.RequestQueue.Enqueue(user.FacebookUserId, url,
                                       [&faces, arrived](const std::string& id, const Pixels* face) {
                                           *arrived += face != nullptr;
                                           faces.TexturePacker.Add(id, face);
                                       });
        picker = &BingoPopup::Show<PopupSocialFriendSelect>([&](auto& it) { it.Init(friends, {}, 0, 0); });
        game.PlayFor(Clock::StepsPerSecond);
        *arrived = 0;
    };
    const auto finger = [&](int frame) {
        game.Web.Wait();  // downloads go on only during Wait
        return Vector2{-100, -50 + 50 * float(frame)};
    };
    game.MeasureDrag("a picker of 1,000 friends", finger, open);

    std::int64_t last = 0;
    for (const auto* row : picker->Object().FindAllBelow<BingoSocialFriendItem>())
        last = std::max(last, row->ItemState ? row->ItemState->User.ZeltaUserId : 0);
    fmt::print("It has come to friend {}, and {} faces have arrived\n", last, *arrived);
    faces.Reset();
}

// Plays four cards, with a challenge that counts something in every frame. Measures wall-clock time, since
// waiting for the disk takes no processor time.
void MeasureChallenge(WholeGame& game) {
    BingoFlowTools::CloseScreens();
    BingoService::Navigation->PlayMatch({.HasPlayed = true, .RoomId = 1, .CardNumber = 4});
    BingoGame& match = *BingoService::Game;
    for (const double end = game.Time.FixedTime() + 60; !match.IsDaubing; game.PlayFor(1))
        if (game.Time.FixedTime() > end)
            throw std::runtime_error("The match doesn't begin");
    BingoService::ChallengeManager->Init(std::make_shared<BnChallengeDto>(
        BnChallengeDto{.DateStarted = game.Time.UtcNow(),
                       .MinutesDuration = 60,
                       .Requirements = {{BnRequirementType::Daub, "", INT32_MAX}}}));
    DaubAll(match);

    std::array<double, 900> frames;
    std::array<double, Clock::StepsPerSecond> byPlaceInSecond{};  // shows work done once a second
    for (int frame = -90; frame < std::ssize(frames); ++frame) {  // the first frames still render the sprites
        const auto before = std::chrono::steady_clock::now();
        match.SendRequirement(BnRequirementType::Daub, 1);
        game.Stage.Step();
        game.View.Draw(game.Stage);
        const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - before;
        if (frame < 0)
            continue;
        frames[frame] = took.count();
        byPlaceInSecond[frame % Clock::StepsPerSecond] +=
            took.count() * Clock::StepsPerSecond / frames.size();
    }
    std::ranges::sort(frames);
    fmt::print(
        "{}, four cards with a challenge: {:.2f} ms, {:.2f} ms in the dearest frame of a second, and {:.2f} "
        "ms at most in 99 of 100 frames\n",
        game.Machine.GraphicsName, frames[frames.size() / 2], std::ranges::max(byPlaceInSecond),
        frames[frames.size() * 99 / 100]);
}

void Measure(const ScreenOptions& options) {
    MeasureMatch(options);
    {
        WholeGame game(options);
        MeasureMap(game);
        MeasureStore(game);
        MeasureWheel(game);
        MeasureFriends(game);
        MeasureChallenge(game);
    }
    MeasureParts(options);
}

}  // namespace
}  // namespace bingo

int main() {
    using namespace bingo;
    try {
        Measure({});
    } catch (const std::exception& error) {
        fmt::print("{}\n", error.what());
    }
    // Again without a display or graphics card, but still in a window, with its threads for sprites.
    setenv("SDL_VIDEODRIVER", "dummy", true);
    setenv("SDL_DISPLAY_USABLE_BOUNDS", "0,0,1920,1080", true);  // so that the window keeps its size
    MeasureMemory({});
    Measure({});
}
