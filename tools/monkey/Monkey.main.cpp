// bingo-monkey: runs the monkey, each seed in a process of its own.
#include "tools/monkey/Monkey.h"

#include <fmt/ranges.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstring>
#include <deque>
#include <iostream>

#include "app/assets/SceneObjectPool.h"
#include "foundation/text/StringTools.h"
#include "ui/UIScreen.h"

namespace bingo {
namespace {

constexpr const char* Usage = R"(usage: bingo-monkey SEED[-LAST] [options]
    --minutes 30   of the game, for each seed
    --fuzz         the server spoils its responses
    --stay         avoids ending the game, so that slow leaks have hours to grow
    --diary        prints every action, not only the last ones before a failure
)";
constexpr unsigned HangSeconds = 120;  // of real time, without a new line in the diary
constexpr std::size_t LastActs = 60;

struct Options {
    Monkey::Options Monkey;
    int LastSeed = 0;
    double Minutes = 30;
    bool PrintsDiary = false;
    std::string Words;  // the arguments after the seed, to repeat a run
};

Options ReadOptions(const std::vector<std::string>& words) {
    const auto require = [](const auto& value) { return value ? *value : throw std::runtime_error(Usage); };
    if (words.empty())
        throw std::runtime_error(Usage);
    Options options;
    const std::size_t dash = words[0].find('-');
    options.Monkey.Seed = require(FromText<int>(words[0].substr(0, dash)));
    options.LastSeed = require(FromText<int>(words[0].substr(dash + 1)));
    for (std::size_t i = 1; i < words.size(); ++i) {
        options.Words += " " + words[i];
        if (words[i] == "--fuzz")
            options.Monkey.Fuzzes = true;
        else if (words[i] == "--stay")
            options.Monkey.StaysOn = true;
        else if (words[i] == "--diary")
            options.PrintsDiary = true;
        else if (words[i - 1] == "--minutes")
            options.Minutes = require(FromText<double>(words[i]));
        else if (words[i] != "--minutes" || i + 1 == words.size())
            throw std::runtime_error(Usage);
    }
    return options;
}

// The first letter of a line is its kind: an action, a part of the fault, a screen seen, a popup of the game,
// or the seconds played.
int PlayAndReport(const Options& options, std::FILE* pipe) {
#if !__has_feature(address_sanitizer)
    constexpr rlimit Memory{2'000'000'000, 2'000'000'000};  // a corrupted number may ask for all memory
    ::setrlimit(RLIMIT_AS, &Memory);
#endif
    const auto report = [pipe](char kind, std::string_view text) {
        for (const std::string_view line : Split(text, '\n'))
            fmt::print(pipe, "{}{}\n", kind, line);
        std::fflush(pipe);
        ::alarm(HangSeconds);
    };
    Monkey monkey(options.Monkey, [&](const std::string& act) { report('a', act); });
    const std::optional<Fault> fault = monkey.Play(options.Minutes * 60);
    if (fault)
        report('f', fault->What);
    for (const std::string& screen : monkey.Cage.ScreensSeen)
        report('s', screen);
    for (const auto& [name, type] : ReflectionCache::FindDerivedTypes<Component>())
        if (BingoService::Pool->GetPool(name) && dynamic_cast<Popup*>(type.Make().get()))
            report('p', name);
    report('t', ToText(monkey.Cage.Now()));
    return fault ? 1 : 0;
}

struct Totals {
    int Seeds = 0, Failures = 0;
    double Seconds = 0;
    std::map<std::string, int> Screens;  // in how many seeds each was seen
};

// Uses a process per seed, so that a crash or hang still leaves its last actions, and seeds don't affect each
// other.
void RunApart(const Options& options, Totals& totals) {
    const ThrowAwayFolder folder;  // for all that a crash leaves behind
    int ends[2];
    std::fflush(stdout);
    const pid_t child = ::pipe(ends) == 0 ? ::fork() : -1;
    if (child < 0)
        throw std::runtime_error(fmt::format("No process for the monkey: {}", std::strerror(errno)));
    if (child == 0) {
        ::setenv("TMPDIR", folder.Path().c_str(), true);
        ::close(ends[0]);
        std::exit(PlayAndReport(options, ::fdopen(ends[1], "w")));
    }
    ::close(ends[1]);

    std::FILE* const pipe = ::fdopen(ends[0], "r");
    std::deque<std::string> acts;
    std::string fault;
    for (char line[4096]; std::fgets(line, sizeof line, pipe);) {
        const std::string_view text = line + 1;
        if (line[0] == 'a' && options.PrintsDiary)
            std::cout << text;
        else if (line[0] == 'a' && (acts.emplace_back(text), acts.size() > LastActs))
            acts.pop_front();
        else if (line[0] == 'f')
            fault += text;
        else if (line[0] == 's' || line[0] == 'p')
            totals.Screens[std::string(Trim(text))] += line[0] == 's';
        else if (line[0] == 't')
            totals.Seconds += FromText<double>(Trim(text)).value_or(0);
    }
    std::fclose(pipe);
    int status = 0;
    ::waitpid(child, &status, 0);
    ++totals.Seeds;
    if (status == 0)
        return;

    ++totals.Failures;
    if (fault.empty())
        fault = !WIFSIGNALED(status) ? "it has crashed, or a sanitizer has spoken\n"
                : WTERMSIG(status) == SIGALRM
                    ? "it hangs\n"
                    : fmt::format("it has crashed: {}\n", ::strsignal(WTERMSIG(status)));
    std::cout << fmt::format("Seed {} FAILED: {}Last actions:\n{}To repeat it: bingo-monkey {}{}\n\n",
                             options.Monkey.Seed, fault, fmt::join(acts, ""), options.Monkey.Seed,
                             options.Words);
}

void PrintTotals(const Totals& totals) {
    std::string seen, unseen;
    for (const auto& [name, seeds] : totals.Screens)
        if (seeds > 0)
            seen += fmt::format(" {} ({})", name, seeds);
        else
            unseen += " " + name;
    std::cout << fmt::format("Screens seen, and in how many seeds:{}\nNever met:{}\n", seen, unseen)
              << fmt::format("{} seeds, {:.1f} hours of the game, {} failed\n", totals.Seeds,
                             totals.Seconds / 3600, totals.Failures);
}

}  // namespace
}  // namespace bingo

int main(int count, char** arguments) {
    try {
        bingo::Totals totals;
        for (auto options = bingo::ReadOptions({arguments + 1, arguments + count});
             options.Monkey.Seed <= options.LastSeed; ++options.Monkey.Seed)
            RunApart(options, totals);
        PrintTotals(totals);
        return totals.Failures > 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 2;
    }
}
