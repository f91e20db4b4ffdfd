#pragma once

#include <cstdint>
#include <cstring>
#include <memory>
#include <span>
#include <string_view>

#include "protostore/wire/proto_input.h"

namespace grindle {

// Writes the wire format of all records into a buffer that grows. The length of a nested record is
// not known before its body is written; one byte is kept for it, which nearly always suffices.
class ProtoOutput {
  public:
    static constexpr uint32_t Zig(int32_t value) {
        return (static_cast<uint32_t>(value) << 1) ^ static_cast<uint32_t>(value >> 31);
    }
    static constexpr uint64_t Zig(int64_t value) {
        return (static_cast<uint64_t>(value) << 1) ^ static_cast<uint64_t>(value >> 63);
    }

    void WriteKey(uint32_t field, WireType type) {
        WriteVarUlong(uint64_t{field} << 3 | static_cast<uint64_t>(type));
    }
    // Writes the shortest varint.
    void WriteVarUlong(uint64_t value) { end_ = PutVarUlong(Reserve(10), value); }
    // A negative number takes ten bytes, in 32 bits as in 64.
    void WriteVarLong(int64_t value) { WriteVarUlong(static_cast<uint64_t>(value)); }
    void WriteBool(bool value) { *Take(1) = value; }
    template <class T>
    void WriteFixed(T value) {
        std::memcpy(Take(sizeof value), &value, sizeof value);
    }
    void WriteText(std::string_view text) {
        WriteVarUlong(text.size());
        text.copy(reinterpret_cast<char*>(Take(text.size())), text.size());
    }

    // StartLength and EndLength stand around the body of a nested record or a packed list.
    size_t StartLength() {
        Take(1);
        return Size();
    }
    void EndLength(size_t start);

    void Clear() { end_ = buffer_.get(); }
    size_t Size() const { return static_cast<size_t>(end_ - buffer_.get()); }
    std::span<const uint8_t> Written() const { return {buffer_.get(), Size()}; }
    Bytes GetBytes() const { return {buffer_.get(), end_}; }

  private:
    // Writes a varint, and returns where it ends.
    static uint8_t* PutVarUlong(uint8_t* to, uint64_t value) {
        while (value > 0x7F) {
            *to++ = static_cast<uint8_t>(value) | 0x80;
            value >>= 7;
        }
        *to++ = static_cast<uint8_t>(value);
        return to;
    }
    // Makes room for at least this many more bytes.
    uint8_t* Reserve(size_t count) {
        if (static_cast<size_t>(limit_ - end_) < count) Grow(count);
        return end_;
    }
    uint8_t* Take(size_t count) {
        uint8_t* at = Reserve(count);
        end_ += count;
        return at;
    }
    void Grow(size_t count);

    std::unique_ptr<uint8_t[]> buffer_;
    uint8_t* end_ = nullptr;
    uint8_t* limit_ = nullptr;
};

}  // namespace grindle
