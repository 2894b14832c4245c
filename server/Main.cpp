// bingo-server: the online services on this machine. The game starts it by itself when its configuration
// names no others.
#include <fmt/format.h>
#include <unistd.h>

#include <cstdlib>
#include <thread>

#include "platform/Device.h"
#include "server/AllServices.h"
#include "server/HttpServer.h"
#include "server/RouteList.h"

namespace bingo {
namespace {

constexpr const char* Usage = R"(usage: bingo-server [--port N] [--state FILE]
       bingo-server --routes    lists all routes, with what travels there
The secret that signs the requests stands in BINGO_CHECKSUM_SECRET; give the game the same as client.ChecksumSecret.
)";

struct Options {
    int Port = 8080;
    std::filesystem::path StateFile = Device::OfThisMachine().PersistentDataFolder / "server.json";
    bool IsForGame = false;  // ends with its input
};

void Run(const Options& options) {
    const char* const secret = std::getenv("BINGO_CHECKSUM_SECRET");
    if (!secret)
        throw std::runtime_error(Usage);
    if (options.IsForGame)
        std::thread([] {
            for (char c = 0; ::read(STDIN_FILENO, &c, 1) > 0;) {
            }
            std::_Exit(0);  // all is saved with each answer
        }).detach();

    const Clock clock(Clock::Pace::RealTime);
    Services services(secret, clock, options.StateFile);
    AddAllServices(services);
    RunHttpServer(services, options.Port);
}

}  // namespace
}  // namespace bingo

int main(int count, char** arguments) {
    bingo::Options options;
    for (int i = 1; i < count; ++i) {
        const std::string_view name = arguments[i];
        const std::string_view value = i + 1 < count ? arguments[i + 1] : "";
        if (name == "--routes")
            return fmt::print("{}", bingo::ListRoutes()), 0;
        else if (name == "--for-game")
            options.IsForGame = true;
        else if (name == "--port" && bingo::FromText(bingo::TypeOf<int>(), &options.Port, value))
            ++i;
        else if (name == "--state" && !value.empty())
            options.StateFile = value, ++i;
        else
            return fmt::print(stderr, "{}", bingo::Usage), 2;
    }
    try {
        bingo::Run(options);
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
