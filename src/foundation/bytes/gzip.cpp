/*
 * Packs and unpacks whole blocks of gzip data in memory with zlib. Deflater and Inflater own the
 * library's state, so it is released on a throw too. Gzip needs a single call, as its output has a
 * known bound; Gunzip cannot know the size ahead and enlarges its output in a loop.
 */
#include "foundation/bytes/gzip.h"

#include <zlib.h>

#include <algorithm>
#include <limits>

#include "foundation/core/errors.h"

namespace grindle {
namespace {

// Adding 16 to the window bits makes zlib use the gzip header and trailer in place of its own.
constexpr int kGzipFormat = 16 + MAX_WBITS;
constexpr size_t kPieceSize = 4096;

// The library's cursor over bytes; it never writes to its input.
void SetInput(z_stream& stream, std::span<const uint8_t> bytes) {
    // The cast below would silently cut a larger size.
    if (bytes.size() > std::numeric_limits<uInt>::max()) throw Error("Too much data for gzip.");
    stream.next_in = const_cast<Bytef*>(bytes.data());
    stream.avail_in = static_cast<uInt>(bytes.size());
}

struct Deflater : z_stream {
    // Zeroed fields make zlib use its own allocator. If the constructor throws, the destructor
    // does not run.
    Deflater() : z_stream{} {
        if (deflateInit2(this, Z_DEFAULT_COMPRESSION, Z_DEFLATED, kGzipFormat, 8,
                         Z_DEFAULT_STRATEGY) != Z_OK) {
            throw Error("Cannot compress.");
        }
    }
    ~Deflater() { deflateEnd(this); }
};

struct Inflater : z_stream {
    Inflater() : z_stream{} {
        if (inflateInit2(this, kGzipFormat) != Z_OK) throw Error("Cannot inflate.");
    }
    ~Inflater() { inflateEnd(this); }
};

}  // namespace

std::vector<uint8_t> Gzip(std::span<const uint8_t> bytes) {
    Deflater stream;
    SetInput(stream, bytes);
    // The bound depends on the settings of the stream, so it is asked for after the stream is set
    // up.
    std::vector<uint8_t> gzip(deflateBound(&stream, bytes.size()));
    stream.next_out = gzip.data();
    stream.avail_out = static_cast<uInt>(gzip.size());
    if (deflate(&stream, Z_FINISH) != Z_STREAM_END) throw Error("Cannot compress.");
    gzip.resize(stream.total_out);
    return gzip;
}

std::vector<uint8_t> Gunzip(std::span<const uint8_t> gzip, size_t maxSize) {
    Inflater stream;
    SetInput(stream, gzip);
    std::vector<uint8_t> content;
    int result = Z_OK;
    while (result != Z_STREAM_END) {
        // The output's room doubles each time, but exceeds the allowed size by a byte at most.
        const size_t used = stream.total_out;
        // With a maxSize of 10000 the room is 4096, 8192, then 10001. The extra byte is what
        // reveals content that is too large.
        content.resize(std::min(std::max(2 * used, kPieceSize), maxSize + 1));
        // Set anew each round, as resize may have moved the bytes.
        stream.next_out = content.data() + used;
        stream.avail_out = static_cast<uInt>(content.size() - used);
        result = inflate(&stream, Z_NO_FLUSH);
        if (result != Z_OK && result != Z_STREAM_END) {
            // Z_BUF_ERROR means no progress; as there is always room for output, the input must
            // have run out.
            throw Error(result == Z_BUF_ERROR ? "The gzip data is cut off."
                                              : "This is no intact gzip data.");
        }
        if (stream.total_out > maxSize) throw Error("The gzip data holds too much.");
    }
    // This refuses a second gzip member too, though the format allows several in a row.
    if (stream.avail_in > 0) throw Error("Something follows the gzip data.");
    content.resize(stream.total_out);
    return content;
}

}  // namespace grindle
