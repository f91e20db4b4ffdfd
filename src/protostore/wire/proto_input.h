#pragma once

#include <chrono>
#include <cstdint>
#include <limits>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "protostore/wire/wire_type.h"

namespace grindle {

using Bytes = std::vector<uint8_t>;

// Reads the wire format of all records: a cursor over bytes that somebody else owns. A record's
// loop takes the next field number with ReadFieldHeader, then calls the reader of the field's
// encoding, or Skip for a field it does not know. Every fault of the data throws; nothing is read
// beyond the bytes, whatever they say.
class ProtoInput {
  public:
    explicit ProtoInput(std::span<const uint8_t> bytes)
        : bytes_(bytes.data()), available_(bytes.size()) {}

    // The next field number; 0 when the record has no more fields.
    int ReadFieldHeader();
    void Skip();

    int32_t ReadInt();
    int32_t ReadIntZ();
    uint32_t ReadUint();
    int64_t ReadLong();
    int64_t ReadLongZ();
    uint64_t ReadUlong();
    float ReadFloat();
    double ReadDouble();
    bool ReadBool();
    std::string ReadString();
    Bytes ReadBytes();
    std::chrono::milliseconds ReadTimeSpan() { return std::chrono::milliseconds(ReadLong()); }
    // A nested record lies between StartSubItem and EndSubItem, which checks that it was read to
    // its last byte.
    struct SubItemToken {
        int64_t lastEnd;  // where the outer record ends; for a group its field number, negated
    };
    SubItemToken StartSubItem();
    void EndSubItem(SubItemToken token);

    // Looks ahead into a nested record: RestoreCheckpoint stands before its length again.
    struct CheckpointItem {
        int fieldNumber;
        int64_t position;
        size_t available;
        int64_t blockEnd;
        int depth;
        WireType wireType;
    };
    CheckpointItem StartCheckPoint();
    void RestoreCheckpoint(const CheckpointItem& checkpoint);

    // Repeated fields: whether the next field is another element of the one just read. If so its
    // key is consumed, and the element is read with the wire type of the first.
    bool TryReadListItem();

    // Packed lists: a block of elements without keys.
    struct PackedBlock {
        int64_t start;
        int64_t size;
    };
    PackedBlock StartPacked(WireType elements);
    bool HasMore(const PackedBlock& block) const { return position_ < block.start + block.size; }
    void EndPacked(const PackedBlock& block) const;

    int FieldNumber() const { return fieldNumber_; }
    WireType CurrentWireType() const { return wireType_; }
    // Goes back to a list's field, when reading an element moved on through other fields.
    void ReturnTo(int fieldNumber, WireType wireType) {
        fieldNumber_ = fieldNumber;
        wireType_ = wireType;
    }

  private:
    static constexpr int64_t kNoBound = std::numeric_limits<int64_t>::max();

    struct Varint {
        uint64_t value;
        int size;  // 0: there are no bytes left
    };
    Varint PeekUint32(bool trimNegative) const {
        const bool isShort = available_ > 0 && bytes_[position_] < 0x80;
        return isShort ? Varint{bytes_[position_], 1} : PeekLongUint32(trimNegative);
    }
    Varint PeekLongUint32(bool trimNegative) const;
    uint32_t ReadUint32Varint(bool trimNegative) {
        const Varint read = PeekUint32(trimNegative);
        if (read.size == 0) ThrowEndOfStream();
        Advance(read.size);
        return static_cast<uint32_t>(read.value);
    }
    [[noreturn]] static void ThrowEndOfStream();
    uint64_t ReadUint64Varint();
    template <class T>
    T ReadFixed();
    void Advance(size_t count) {
        position_ += static_cast<int64_t>(count);
        available_ -= count;
    }
    size_t ReadLength();
    // The bytes of a text or a byte field in place.
    std::string_view ReadBlock();
    void Enter();

    const uint8_t* bytes_;
    int64_t position_ = 0;
    size_t available_;             // from position_ to the end of all bytes
    int64_t blockEnd_ = kNoBound;  // where the current record ends
    int fieldNumber_ = 0;
    int depth_ = 0;
    WireType wireType_ = WireType::None;
};

}  // namespace grindle
