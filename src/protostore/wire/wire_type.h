#pragma once

#include <cstdint>

namespace grindle {

// How a value lies on the wire: the low three bits of each key.
enum class WireType : int32_t {
    None = -1,  // no field read yet, or the last block was closed
    Varint = 0,
    Fixed64 = 1,
    String = 2,  // a length, then that many bytes: texts, bytes, records, packed lists
    StartGroup = 3,
    EndGroup = 4,
    Fixed32 = 5,
    SignedVarint = 8,  // never on the wire: the current varint is zigzag-encoded
};

}  // namespace grindle
