#pragma once
#include <functional>
#include <set>

#include "foundation/Random.h"
#include "main/LocalGameTest.h"

namespace bingo {

// What the game must never do. It is no std::exception, so that no guard of the game takes it.
struct Fault {
    std::string What;
};

std::string GetKind(const SceneObject& object);  // its name without digits: sixty lanterns are one kind

// The game that the monkey plays, his chance, and all that is watched in each step: the log, and that he is
// not stuck.
class Cage : public LocalGameTest {
  public:
    using Diary = std::function<void(const std::string& line)>;
    static constexpr double StuckSeconds = 60;

    Cage(int seed, Diary diary);
    ~Cage();

    Scene& Stage() { return Game->Stage(); }
    double Now() const { return Time.FixedTime(); }
    void Note(const std::string& act) const;
    void Complain(const std::string& fault);  // where nothing may be thrown: it is, after this step

    void UsePixels();  // before the first launch. Else his canvas only notes what is drawn
    void Resize(int width, int height);

    void Wait(double seconds);            // a step at least, but none once the game has ended. Throws a Fault
    std::function<void()> AfterStep;      // of those
    std::vector<SceneObject*> LookOut();  // what he can tap now
    void ResetPatience() { _lastTappable = Now(); }

    bool Happens(double share) { return Chance.Range(1'000'000) < share * 1'000'000; }
    double Between(double min, double max) { return RandomFloat(Chance, float(min), float(max)); }
    template <class T>
    T OneOf(std::initializer_list<T> choices) {
        return choices.begin()[Chance.Range(int(choices.size()))];
    }

    SystemRandom Chance;
    double ErrorsExcusedUntil = 0;  // since the server has failed the game
    bool IsLiedTo = false;          // by the server, so any error is in order
    std::set<std::string> ScreensSeen;

  private:
    struct Display;
    void Hear(const LogMessage& message);
    void Watch();

    Diary _diary;
    LogListener _listenerBefore;
    std::optional<std::string> _complaint;  // the first
    std::unique_ptr<Display> _display;
    double _lastTappable = 0;
};

}  // namespace bingo
