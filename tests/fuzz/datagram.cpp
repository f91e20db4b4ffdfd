#include <algorithm>
#include <chrono>
#include <cstdlib>

#include "net/match/transport/vexa_udp_session.h"

// Whatever a relay may send: the input is a row of datagrams, each with its length in front.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace grindle;
    const VexaUdpClientSettings settings{HostAndPort{}};
    size_t sent = 0;
    VexaUdpSession session(settings, [&](auto datagram) { sent += datagram.size(); });
    SteadyTime now{std::chrono::hours(1)};
    std::vector<uint8_t> stream;
    session.Start(now);
    session.Tick(now);

    std::span<const uint8_t> input(data, size);
    while (!input.empty() && session.Status().state != ConnectionState::NotConnected) {
        const size_t length = std::min<size_t>(input[0], input.size() - 1);
        now += std::chrono::milliseconds(50);
        session.Receive(BufferIO(input.subspan(1, length)), now, stream);
        session.Send(input.subspan(1, length), now);
        session.Tick(now);
        input = input.subspan(1 + length);
    }
    if (stream.size() > size) std::abort();  // bytes that nobody has sent
    return 0;
}
