#pragma once
#include <ctime>
#include <functional>
#include <set>

#include "foundation/Random.h"
#include "main/LocalGameTest.h"

namespace bingo {

// A violation of what must hold.
struct Fault {
    std::string What;
};

std::string GetKind(const SceneObject& object);  // name without digits: "Level1" to "Level60" are one kind

// The game that the monkey plays, with its random numbers. After each step it checks the log, and that the
// monkey is neither stuck nor frozen.
class Cage : public LocalGameTest {
  public:
    using Diary = std::function<void(const std::string& line)>;
    // A tap may have to wait for a slow request, one that times out after 30 seconds, and its own.
    static constexpr double StuckSeconds = 75;
    static constexpr int FrozenSeconds = 10;  // for a step, with the taps and the restart before it

    Cage(int seed, Diary diary);
    ~Cage();

    Scene& Stage() { return Game->Stage(); }
    double Now() const { return Time.FixedTime(); }
    void Note(const std::string& act) const;
    // Reports a fault where the code must not throw. Wait then throws it, unless ExpectsErrors.
    void Complain(const std::string& fault);

    void UsePixels();  // draws real pixels; call it before the first launch
    void Resize(int width, int height);

    void Wait(double seconds);                 // at least one step, unless the game has ended; throws a Fault
    std::function<void()> AfterStep;           // called before the checks of each step
    std::vector<SceneObject*> FindTappable();  // what can be tapped now
    void ResetStuckTimer() { _lastTappable = Now(); }

    bool Happens(double share) { return Chance.Range(1'000'000) < share * 1'000'000; }
    double Between(double min, double max) { return RandomFloat(Chance, float(min), float(max)); }
    template <class T>
    T OneOf(std::initializer_list<T> choices) {
        return choices.begin()[Chance.Range(int(choices.size()))];
    }

    SystemRandom Chance;
    double ErrorsExcusedUntil = 0;  // after a server failure
    bool ExpectsErrors = false;     // the server corrupts its responses
    std::set<std::string> ScreensSeen;

  private:
    struct Display;
    void OnLog(const LogMessage& message);
    void Watch();

    Diary _diary;
    LogListener _listenerBefore;
    std::optional<std::string> _complaint;  // the first fault that Complain was given
    std::unique_ptr<Display> _display;
    double _lastTappable = 0;
    std::clock_t _lastStep = std::clock();  // computing time: what else the machine does doesn't count
};

}  // namespace bingo
