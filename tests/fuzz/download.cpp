/*
 * Runs the input through decompression twice, raw under a 1 MiB cap and after a round trip, then
 * parses the result as a config record.
 */
#include <cstdlib>

#include "config/root/game_config.h"
#include "config/root/lang_config.h"
#include "config/social/news.h"
#include "foundation/bytes/gzip.h"
#include "foundation/core/errors.h"

using namespace grindle;

// Whatever a download may hold, taken for gzip and for what was compressed.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const std::span<const uint8_t> bytes(data, size);
    constexpr size_t kCap = 1 << 20;
    try {
        if (Gunzip(bytes, kCap).size() > kCap) std::abort();
    } catch (const Error&) {
    }
    try {
        const std::vector<uint8_t> content = Gunzip(Gzip(bytes), size);
        // The last byte chooses the record: 7 % 3 = 1 gives LangConfig. Empty input has no last
        // byte, hence the fixed 0.
        const RecordType* databases[] = {&GameConfig::kType, &LangConfig::kType,
                                         &NewsConfig::kType};
        FromBytes(content, *databases[size > 0 ? content.back() % 3 : 0]);
    } catch (const Error&) {
    }
    return 0;
}
