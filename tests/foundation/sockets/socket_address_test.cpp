#include "foundation/sockets/socket_address.h"

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <netdb.h>

#include <atomic>
#include <cstring>
#include <thread>

#include "foundation/http/http_client.h"
#include "foundation/sockets/socket_error.h"
#include "support/wait_until.h"

using namespace std::chrono_literals;

namespace {

constexpr const char* kSlowHost = "slow.example";
std::atomic<bool> mayBeFound = false;
std::atomic<int> searches = 0;
constexpr const char* kLostHost = "lost.example";
constexpr auto kLost = 60s;

}  // namespace

// The name service of the system, but one host is found when the test says so, and one hardly.
extern "C" int getaddrinfo(const char* host, const char* port, const addrinfo* wanted,
                           addrinfo** found) {
    using Search = int (*)(const char*, const char*, const addrinfo*, addrinfo**);
    static const auto search = reinterpret_cast<Search>(dlsym(RTLD_NEXT, "getaddrinfo"));
    const bool isNumeric = wanted && (wanted->ai_flags & AI_NUMERICHOST) != 0;
    if (!host || isNumeric) return search(host, port, wanted, found);
    if (std::strcmp(host, kLostHost) == 0) {
        std::this_thread::sleep_for(kLost);
    } else if (std::strcmp(host, kSlowHost) == 0) {
        ++searches;
        mayBeFound.wait(false);
        host = "127.0.0.1";
    }
    return search(host, port, wanted, found);
}

namespace grindle {
namespace {

TEST(SocketAddressTest, WhoAsksAgainGoesOnWithTheSearchUnderWay) {
    const auto find = [](SteadyTime::duration patience) {
        return FindAddresses(kSlowHost, 443, {}, SteadyTime::clock::now() + patience);
    };
    const auto answer = [](bool comes) {
        mayBeFound = comes;
        mayBeFound.notify_all();
    };
    // The time given is too short for the name service, again and again.
    for (int i = 0; i < 3; ++i) EXPECT_THROW(find(10ms), SocketTimeOut);
    answer(true);
    EXPECT_EQ(find(10s).front(), SocketAddress::Parse("127.0.0.1", 443));
    EXPECT_EQ(searches, 1);

    // The answer may also come while nobody waits for it.
    answer(false);
    EXPECT_THROW(find(0s), SocketTimeOut);
    answer(true);
    EXPECT_TRUE(WaitUntil([&] {
        try {
            return find(0s).size() == 1;
        } catch (const SocketTimeOut&) {
            return false;
        }
    }));
    EXPECT_EQ(searches, 2);
}

// A slow name service holds up neither a request that has no time left, nor the program's end.
TEST(SocketAddressTest, NobodyWaitsForANameThatHttpLooksFor) {
    const SteadyTime start = SteadyTime::clock::now();
    {
        const auto client = MakeHttpClient();
        const std::string url = "http://" + std::string(kLostHost);
        const auto given = client->Send({.url = url, .secondsGiven = 0.1});
        while (!given->Finished()) std::this_thread::sleep_for(10ms);
        client->Send({.url = url});
        std::this_thread::sleep_for(100ms);
    }
    EXPECT_LT(SteadyTime::clock::now() - start, kLost / 2);
}

}  // namespace
}  // namespace grindle
