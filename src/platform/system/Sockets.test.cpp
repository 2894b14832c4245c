#include "platform/system/Sockets.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <poll.h>
#include <sys/socket.h>

#include <thread>

namespace bingo {

TEST(Ping, ReachesOnlyValidAddresses) {
    const std::pair<const char*, bool> cases[] = {
        {"127.0.0.1", true}, {"localhost:1", true}, {"https://localhost/bingo?a=1", true},
        {"", false},         {"no where", false},   {"file:///etc/passwd", false},
    };
    for (const auto& [address, responds] : cases) {
        Ping ping(address);
        while (!ping.IsDone(0.1))
            std::this_thread::yield();
        EXPECT_EQ(ping.Milliseconds() >= 0, responds) << address;
    }
}

TEST(DatagramSocket, SendsEachTextAsOneDatagram) {
    const Socket receiver(SOCK_DGRAM);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    ASSERT_EQ(::bind(receiver.Descriptor, reinterpret_cast<sockaddr*>(&address), size), 0);
    ::getsockname(receiver.Descriptor, reinterpret_cast<sockaddr*>(&address), &size);

    DatagramSocket socket("127.0.0.1", ntohs(address.sin_port));
    socket.Send("one ball");
    socket.Send("and another");
    for (const std::string sent : {"one ball", "and another"}) {
        pollfd arrival{receiver.Descriptor, POLLIN, 0};
        ASSERT_EQ(::poll(&arrival, 1, 10'000), 1);
        char text[100];
        EXPECT_EQ(std::string(text, ::recv(receiver.Descriptor, text, sizeof text, 0)), sent);
    }
}

}  // namespace bingo
