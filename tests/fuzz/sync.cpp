#include <string_view>

#include "foundation/core/errors.h"
#include "net/backend/game/sync.h"
#include "protostore/json/service_error.h"
#include "protostore/json/tessel_json.h"

using namespace grindle;

// Whatever the game service may say to a login, as an answer and as a refusal.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const std::string_view text(reinterpret_cast<const char*>(data), size);
    try {
        TesselJson::Deserialize<SyncResponse>(text);
    } catch (const Error&) {
    }
    try {
        TesselJson::Deserialize<ServiceError>(text);
    } catch (const Error&) {
    }
    return 0;
}
