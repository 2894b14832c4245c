#pragma once
#include <atomic>
#include <filesystem>
#include <string>
#include <vector>

#include "foundation/Log.h"
#include "platform/scene/Scene.h"

namespace bingo {

class UIScreen;

// A script of what a player does, for runs without a person. Each line follows the one before:
//
//     wait ButtonNext        until a tap would reach this object; Look.h explains the names
//     wait "Well done"       until this text is shown
//     wait 0.5               for half a second
//     tap ButtonNext         the middle of an object; or a point of the scene, whose middle is 0,0
//     press BingoSquare_07   like a tap, but the finger stays down; if it is down already, it slides there
//     release                lifts the finger
//     drag 300,0 -300,0      from an object or a point to another
//     type joe@example.com   into the selected input; \n at the end presses Enter
//     back                   presses the back key
//     play                   from now on daubs squares, opens mystery balls and calls bingos
//     fire                   like "play", and also fires a power play whenever one is ready
//     rest                   ends "play" and "fire"
//     win 3 ButtonNext ...   until room 3 is won: once a second taps the first of these objects that can be
//                            reached, or else the node of the next room
//     until Done Spin ...    waits for this object or "text", and meanwhile taps the others as "win" does
//     look                   prints the open screens, the tappable objects and all texts
//     tell                   from now on prints each screen and popup that opens
//     shot FILE.png          takes a picture, unless there is a window
//     end                    quits the game
//
// A line may begin with the second at which it runs, counted from the start: "2.5 tap ButtonNext". Empty
// lines and those that begin with # are ignored. A first line "#! --seed 7" gives options to the game.
//
// The script fails if a wait takes ten minutes of game time, a tap reaches nothing, or an error is logged.
class TapScript {
  public:
    TapScript(std::string file, std::string_view text);  // throws with file and line if invalid
    ~TapScript();
    TapScript(const TapScript&) = delete;

    static std::vector<std::string> ReadOptions(std::string_view text);

    std::function<void(const std::filesystem::path&)> TakeShot;  // optional: without it "shot" does nothing
    double TimeoutSeconds = 600;

    void Step(Scene& scene);  // runs the next line when due
    bool IsOver() const { return _next == _lines.size() || HasFailed(); }
    bool HasFailed() const { return !_failure.empty(); }
    const std::string& Failure() const { return _failure; }  // the line, the reason and the screen
    void Finish(const Scene& scene);  // at the end of the game; fails if lines are left

  private:
    struct Line {
        int Number;
        std::string Text;
        std::optional<double> Second;
        std::string Action;
        std::string Rest;
    };
    bool Do(const Line& line, Scene& scene);  // false if it needs more steps
    bool Wait(const std::string& what, const Scene& scene);
    bool Drag(const std::string& way, Scene& scene);
    bool Win(std::string_view roomAndWay, Scene& scene);
    bool Until(std::string_view targetAndWay, Scene& scene);
    void TapFirstOf(std::string_view paths, Scene& scene);
    void PlayOn(const Scene& scene);
    void PrintNewScreens(const Scene& scene);
    void OnLog(const LogMessage& message);
    void Fail(const std::string& reason, const Scene& scene);

    std::string _file;
    std::vector<Line> _lines;
    std::size_t _next = 0;
    int _steps = 0;  // taken by the current line
    double _waitingSince = 0;
    std::int64_t _progress = 0;
    Vector2 _dragFrom, _dragTo;
    bool _isPlaying = false;
    bool _isFiring = false;
    bool _isPressing = false;
    bool _printsScreens = false;
    std::vector<const UIScreen*> _screens;  // open in the last step
    double _busyUntil = 0;

    LogListener _listenerBefore;
    std::string _error;  // the first logged error, from any thread
    std::atomic<bool> _hasError = false;
    std::string _failure;
};

}  // namespace bingo
