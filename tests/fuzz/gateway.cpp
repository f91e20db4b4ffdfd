#include <algorithm>

#include "net/backend/gateway/frames.h"
#include "net/backend/rpc/rpc.h"
#include "net/backend/users/user_messages.h"

using namespace grindle;

// Whatever a gateway may send: its stream in pieces as long as the first byte says, and in it the
// answers of its services.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    if (size < 1) return 0;
    const size_t piece = std::max<size_t>(data[0], 1);
    std::span<const uint8_t> rest(data + 1, size - 1);
    FrameCutter cutter;
    const auto read = [](const std::vector<uint8_t>& body) {
        const NetworkResponse response = NetworkResponse::Decode(body);
        FromBytes<BatchResponse>(response.payload);
        FromBytes<BaseResp>(response.payload);
    };
    try {
        while (!rest.empty()) {
            const auto next = rest.first(std::min(piece, rest.size()));
            rest = rest.subspan(next.size());
            cutter.Take(next, read);
        }
    } catch (const Error&) {
    }
    return 0;
}
