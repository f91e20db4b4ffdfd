#include <cstdlib>

#include "foundation/core/errors.h"
#include "known_records.h"
#include "protostore/records/proto_item.h"

// Whatever a file or a peer may hold, read as every kind of record: the first two bytes choose it.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace grindle;
    if (size < 2) return 0;
    const auto& types = KnownRecords();
    const RecordType& type = *types[(data[0] + 256 * data[1]) % types.size()];
    AnyBox read;
    try {
        read = FromBytes({data + 2, size - 2}, type);
    } catch (const Error&) {
        return 0;
    }
    // A record that was read can be stored, and is the same when it is read again.
    const Bytes stored = read.Item()->ToBytes();
    if (FromBytes(stored, type).Item()->ToBytes() != stored) std::abort();
    return 0;
}
