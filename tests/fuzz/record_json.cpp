#include "foundation/core/errors.h"
#include "known_records.h"
#include "protostore/json/tessel_json.h"

// Any text, read as every kind of record: the first two bytes choose it.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace grindle;
    if (size < 2) return 0;
    const auto& types = KnownRecords();
    const RecordType& type = *types[(data[0] + 256 * data[1]) % types.size()];
    try {
        const std::string_view text(reinterpret_cast<const char*>(data) + 2, size - 2);
        const AnyBox read = TesselJson::Deserialize(text, type);
        TesselJson::Deserialize(TesselJson::Serialize(read.Item()), type);
    } catch (const Error&) {
    }
    return 0;
}
