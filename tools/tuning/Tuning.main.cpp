// bingo-tuning: plays matches as fast as possible and writes statistics of them. content/tuning/README.md
// explains how to use it.
#include <fmt/format.h>

#include <chrono>
#include <iostream>
#include <map>
#include <span>

#include "app/time/AsyncOperationRunner.h"
#include "foundation/StackTrace.h"
#include "tools/tuning/BingoFlowGameplayTuning.h"
#include "tools/tuning/TuningServices.h"

namespace bingo {
namespace {

// "-run a.json -verbose -csv data" gives three options, one of them empty. The last one needs a value.
using ArgumentMap = std::map<std::string, std::string, std::less<>>;
ArgumentMap GetArgumentMap(std::span<char*> arguments) {
    ArgumentMap map;
    std::optional<std::string> option;
    for (const std::string_view argument : arguments) {
        const bool isOption = argument.starts_with('-');
        if (option)
            map[*option] = isOption ? "" : argument;
        option = isOption ? std::optional(std::string(argument)) : std::nullopt;
    }
    return map;
}

void Usage() {
    std::cout
        << "Usage:\n"
           "HostClientTuning -run <path-to-run-config> -csv <path-to-tuning-csv> -out <path-to-output>\n";
}

// Runs the flow, and prints a summary for scripts even if a match fails. Returns whether all succeeded.
// Throws if a file can't be read.
bool Run(const std::string& runPath, const std::string& csvPath) {
    TuningServices services;
    const auto start = std::chrono::steady_clock::now();
    BingoFlowGameplayTuning flow;
    flow.Load(runPath, csvPath);

    AsyncOperationRunner runner(*services.Async);
    runner.TryRun([&] { return flow.Do(); });
    while (runner.IsRunning()) {
        services.Async->Step();
        services.Tick->Tick(Clock::StepSeconds);
    }
    try {
        if (runner.Exception())
            std::rethrow_exception(runner.Exception());
    } catch (const std::exception& error) {
        std::cout << error.what() << '\n' << StackTraceOf(error);
    }

    const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
    std::cout << fmt::format(
        "completed\n"
        "-- runs           {:8}\n"
        "-- matches        {:8}\n"
        "-- time total     {:8.4f} seconds\n"
        "-- time per match {:>8.4f} ms\n",
        flow.CurrentRun, flow.CurrentMatch, seconds.count(), seconds.count() / flow.CurrentMatch * 1000);
    return runner.IsComplete();
}

}  // namespace
}  // namespace bingo

int main(int count, char** arguments) {
    using namespace bingo;
    const ArgumentMap options = GetArgumentMap({arguments + 1, arguments + count});
    const auto run = options.find("-run");
    const auto csv = options.find("-csv");
    if (run == options.end() || csv == options.end())
        return Usage(), 1;
    try {
        return Run(run->second, csv->second) ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
