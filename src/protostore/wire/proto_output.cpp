#include "protostore/wire/proto_output.h"

#include <algorithm>

namespace grindle {

void ProtoOutput::EndLength(size_t start) {
    const size_t length = Size() - start;
    int extra = 0;  // bytes of the length beyond the one that was kept
    while (length >> (7 * (extra + 1))) ++extra;
    if (extra) {
        Take(extra);
        uint8_t* body = buffer_.get() + start;
        std::memmove(body + extra, body, length);
    }
    PutVarUlong(buffer_.get() + start - 1, length);  // there is room, and nothing may move now
}

void ProtoOutput::Grow(size_t count) {
    const size_t size = Size();
    const size_t capacity = std::max({size_t{5120}, 2 * size, size + count});
    std::unique_ptr<uint8_t[]> grown(new uint8_t[capacity]);
    if (size) std::memcpy(grown.get(), buffer_.get(), size);
    buffer_ = std::move(grown);
    end_ = buffer_.get() + size;
    limit_ = buffer_.get() + capacity;
}

}  // namespace grindle
