#pragma once
#include <atomic>
#include <filesystem>
#include <string>
#include <vector>

#include "foundation/Log.h"
#include "platform/scene/Scene.h"

namespace bingo {

class UIScreen;

// What a player does, for runs that nobody plays. Each line follows the one before:
//
//     wait ButtonNext        until a tap would reach that object; Look.h tells how objects are named
//     wait "Well done"       until a label shows that text
//     wait 0.5               so many seconds
//     tap ButtonNext         the middle of an object; or a place of the scene, whose middle is 0,0
//     press BingoSquare_07   like a tap, but his finger stays down, or slides there if it is down already
//     release                until now
//     drag 300,0 -300,0      from an object or a place to another
//     type joe@example.com   into the input that is selected; \n is Enter
//     back                   the back key
//     play                   from now on he daubs what is called, opens mystery balls and calls his bingos
//     fire                   and he fires each power play as soon as it is ready, too
//     rest                   and from now on no more
//     win 3 ButtonNext ...   until he has won that room, each second he taps the first of these objects that
//                            he can reach, or else the lantern of the next room
//     until Done Spin ...    waits for that object or "text", and meanwhile taps these in the same way
//     look                   prints the open screens, all that can be tapped, and every text
//     tell                   from now on prints each screen and popup that opens
//     shot FILE.png          a picture, where there is no window
//     end                    quits the game
//
// A line that begins with a second, counted from the start, waits for it: "2.5 tap ButtonNext". Empty lines,
// and those that begin with #, are for the reader. A first line "#! --seed 7" gives options to the game.
//
// The script fails when a wait takes ten minutes of the game, a tap reaches nothing, or an error is logged.
class TapScript {
  public:
    TapScript(std::string file, std::string_view text);  // throws with file and line
    ~TapScript();
    TapScript(const TapScript&) = delete;

    static std::vector<std::string> ReadOptions(std::string_view text);

    std::function<void(const std::filesystem::path&)> TakeShot;  // none where no picture can be taken
    double PatienceSeconds = 600;

    void Step(Scene& scene);  // what is due by now
    bool IsOver() const { return _next == _lines.size() || HasFailed(); }
    bool HasFailed() const { return !_failure.empty(); }
    const std::string& Failure() const { return _failure; }  // the line, the reason and a look
    void Finish(const Scene& scene);                         // the game has ended: fails unless all was done

  private:
    struct Line {
        int Number;
        std::string Text;
        std::optional<double> Second;
        std::string Action;
        std::string Rest;
    };
    bool Do(const Line& line, Scene& scene);  // false while it takes more steps
    bool Wait(const std::string& what, const Scene& scene);
    bool Drag(const std::string& way, Scene& scene);
    bool Win(std::string_view roomAndWay, Scene& scene);
    bool Until(std::string_view targetAndWay, Scene& scene);
    void TapFirstOf(std::string_view paths, Scene& scene);
    void PlayOn(const Scene& scene);
    void TellOfScreens(const Scene& scene);
    void HearLog(const LogMessage& message);
    void Fail(const std::string& reason, const Scene& scene);

    std::string _file;
    std::vector<Line> _lines;
    std::size_t _next = 0;
    int _steps = 0;  // that the next line has taken
    double _waitingSince = 0;
    std::int64_t _progress = 0;
    Vector2 _dragFrom, _dragTo;
    bool _isPlaying = false;
    bool _isFiring = false;
    bool _isPressing = false;
    bool _isTelling = false;
    std::vector<const UIScreen*> _screens;  // that were open in the last step
    double _busyUntil = 0;

    LogListener _listenerBefore;
    std::string _error;  // the first of the log, from any thread
    std::atomic<bool> _hasError = false;
    std::string _failure;
};

}  // namespace bingo
