#include "net/match/transport/sync_transport.h"

#include <gtest/gtest.h>

#include "foundation/core/errors.h"

namespace grindle {
namespace {

TEST(SyncTransport, SplitsAnAddressAtTheLastColon) {
    const struct {
        const char* text;
        const char* host;
        int port;
    } cases[] = {
        {"relay.example:9000", "relay.example", 9000},
        {"2001:db8::1:9000", "2001:db8::1", 9000},
        {"relay.example", "", 0},
        {":9000", "", 0},
        {"", "", 0},
    };
    for (const auto& [text, host, port] : cases) {
        const HostAndPort split = GetHostAndPort(text);
        EXPECT_EQ(split.host, host) << text;
        EXPECT_EQ(split.port, port) << text;
    }
    for (const char* text : {"relay.example:", "relay.example:90x", "relay.example:99999999999"}) {
        EXPECT_THROW(GetHostAndPort(text), ArgumentError) << text;
    }
}

}  // namespace
}  // namespace grindle
