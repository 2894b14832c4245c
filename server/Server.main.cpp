// bingo-server: the online services on this machine. The game starts it by itself when its configuration
// names no others.
#include <unistd.h>

#include <cstdlib>
#include <iostream>
#include <limits>

#include "platform/system/Device.h"
#include "server/AllServices.h"
#include "server/HttpServer.h"
#include "server/RouteList.h"

namespace bingo {
namespace {

constexpr const char* Usage = R"(usage: bingo-server [--port N] [--state FILE]
       bingo-server --routes    lists all routes, with what travels there
The secret that signs the requests stands in BINGO_CHECKSUM_SECRET; give the game the same as client.ChecksumSecret.)";

struct Options {
    int Port = 8080;
    std::filesystem::path StateFile = Device::OfThisMachine().PersistentDataFolder / "server.json";
    bool IsForGame = false;  // ends with its input
    bool ListsRoutes = false;
};

Options ReadOptions(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string_view name = arguments[i];
        const bool hasValue = i + 1 < count;
        if (name == "--routes")
            options.ListsRoutes = true;
        else if (name == "--for-game")
            options.IsForGame = true;
        else if (name == "--port" && hasValue)
            options.Port = FromText<int>(arguments[++i]).value_or(-1);
        else if (name == "--state" && hasValue)
            options.StateFile = arguments[++i];
        else
            throw std::runtime_error(Usage);
    }
    if (options.Port < 0 || options.Port > 65535)
        throw std::runtime_error("A port is a number from 0, for any, to 65535");
    return options;
}

void Run(const Options& options) {
    const char* const secret = std::getenv("BINGO_CHECKSUM_SECRET");
    if (!secret || !*secret)
        throw std::runtime_error(Usage);

    const Clock clock(Clock::Pace::RealTime);
    Services services(secret, clock, options.StateFile);
    AddAllServices(services);
    const HttpServer server(services, options.Port);
    std::cout << server.Url() << std::endl;

    // All is saved with each answer, so a signal may end it at any time.
    if (options.IsForGame)
        std::cin.ignore(std::numeric_limits<std::streamsize>::max());
    else
        ::pause();
}

}  // namespace
}  // namespace bingo

int main(int count, char** arguments) {
    try {
        const bingo::Options options = bingo::ReadOptions(count, arguments);
        if (options.ListsRoutes)
            std::cout << bingo::ListRoutes();
        else
            bingo::Run(options);
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
