// bingo-server: the online services on this machine. The game starts it unless its settings name another.
#include <poll.h>
#include <unistd.h>

#include <cstdlib>
#include <iostream>

#include "online/LocalServer.h"
#include "platform/system/Device.h"
#include "server/AllServices.h"
#include "server/HttpServer.h"
#include "server/RouteList.h"

namespace bingo {
namespace {

constexpr const char* Usage = R"(usage: bingo-server [OPTIONS]
  --port N          8080 by default; 0 takes any free one
  --file FILE       where it keeps everything; with "" it keeps nothing
  --progress N      new accounts have won rooms 1 to N
  --streak-days N   new accounts have a streak of N days
  --streak-missed N and have missed N days since
  --no-streak       no daily rewards and no calendar
  --seed N          for its random numbers
  --match-seed N    all rooms are open, and each match has this seed
  --routes          only lists all routes, with their requests and responses
  --reports         only lists the exceptions, surveys and events in its file, the newest first
BINGO_CHECKSUM_SECRET is the secret that signs the requests; give the game the same as client.ChecksumSecret.
Purchases need BINGO_RECEIPT_SECRET (client.ReceiptSecret), claims for adverts BINGO_CLIENT_SECRET (client.ClientSecret).)";

struct Options : ServerOptions {
    int Port = 8080;
    bool IsForGame = false;  // reads the time from stdin, and ends with the game
    bool ListsRoutes = false;
    bool ListsReports = false;
};

std::string GetEnvironment(const char* name) {
    const char* const value = std::getenv(name);
    return value ? value : "";
}

Options ReadOptions(int count, char** arguments) {
    Options options{{.File = Device::OfThisMachine().PersistentDataFolder / LocalServer::FileName,
                     .ReceiptSecret = GetEnvironment("BINGO_RECEIPT_SECRET"),
                     .ClientSecret = GetEnvironment("BINGO_CLIENT_SECRET")}};
    for (int i = 1; i < count; ++i) {
        const std::string name = arguments[i];
        const auto takeNumber = [&] {
            const std::optional<int> number = FromText<int>(++i < count ? arguments[i] : "");
            return number ? *number : throw std::runtime_error(name + " takes a whole number");
        };
        if (name == "--routes")
            options.ListsRoutes = true;
        else if (name == "--reports")
            options.ListsReports = true;
        else if (name == "--for-game")
            options.IsForGame = true;
        else if (name == "--port")
            options.Port = takeNumber();
        else if (name == "--file" && i + 1 < count)
            options.File = arguments[++i];
        else if (name == "--progress")
            options.Progress = takeNumber();
        else if (name == "--streak-days" && options.Streak)
            options.Streak->Days = takeNumber();
        else if (name == "--streak-missed" && options.Streak)
            options.Streak->DaysMissed = takeNumber();
        else if (name == "--no-streak")
            options.Streak.reset();
        else if (name == "--seed")
            options.Seed = takeNumber();
        else if (name == "--match-seed")
            options.MatchSeed = takeNumber();
        else
            throw std::runtime_error(Usage);
    }
    if (options.Port < 0 || options.Port > 65535)
        throw std::runtime_error("A port is a number from 0, for any, to 65535");
    return options;
}

// Reads the time from stdin. The game writes it before it sends a request, so it is there in time.
void FollowGame(Clock& clock) {
    char line[DateLength + 1];
    pollfd input{STDIN_FILENO, POLLIN, 0};
    while (::poll(&input, 1, 0) == 1 && ::read(STDIN_FILENO, line, sizeof line) == sizeof line)
        if (Date now; DateFromText({line, DateLength}, now))
            clock.SetUtcNow(now);
}

void WaitForEndOfGame() {
    pollfd hangUp{STDIN_FILENO, 0, 0};
    while (::poll(&hangUp, 1, -1) != 1)
        continue;
}

// Works even while a game uses the file.
std::string ReadReports(const Options& options) {
    if (!exists(options.File))
        throw std::runtime_error("There is no file " + options.File.string());
    const Clock clock;
    Services services(MakeSecret(), clock, options);
    AddAllServices(services);
    return ListReports(services);
}

// Runs until a signal ends it, or the game that has started it. Both are safe at any time: each request is
// saved before its response is sent.
[[noreturn]] void Run(const Options& options) {
    const std::string secret = GetEnvironment("BINGO_CHECKSUM_SECRET");
    if (secret.empty())
        throw std::runtime_error(Usage);

    Clock clock(options.IsForGame ? Clock::Pace::WithSteps : Clock::Pace::RealTime);
    std::optional<Services> services(std::in_place, secret, clock, options);
    AddAllServices(*services);
    HttpServer server(*services, options.Port, [&] {
        if (options.IsForGame)
            FollowGame(clock);
    });
    std::cout << server.Url() << std::endl;

    if (options.IsForGame)
        WaitForEndOfGame();
    else
        ::pause();

    // Closes the file, which merges SQLite's side files into it. Open connections are dropped.
    const auto turn = server.TakeTurn();
    services.reset();
    std::_Exit(0);
}

}  // namespace
}  // namespace bingo

int main(int count, char** arguments) {
    bingo::Options options;
    try {
        options = bingo::ReadOptions(count, arguments);
        if (options.ListsRoutes)
            std::cout << bingo::ListRoutes();
        else if (options.ListsReports)
            std::cout << bingo::ReadReports(options);
        else
            bingo::Run(options);
    } catch (const std::exception& error) {
        // The game reads stdout, and shows the error to the player.
        (options.IsForGame ? std::cout : std::cerr) << error.what() << '\n';
        return 1;
    }
}
