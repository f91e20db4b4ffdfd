/*
 * Reads protobuf wire bytes from memory, one field at a time. ReadFieldHeader stores the number
 * and wire type of the next field, and the caller then reads the value with a method that accepts
 * that wire type, or calls Skip, before asking for the next header. StartSubItem and EndSubItem
 * bracket a nested record by moving blockEnd_ and depth_, and TryReadListItem and the packed pair
 * handle lists. The position, the bounds and the current wire type are shared by all these
 * methods, so their order matters; malformed input ends in an exception.
 */
#include "protostore/wire/proto_input.h"

#include <cstring>

#include "foundation/core/errors.h"
#include "foundation/text/unicode.h"

namespace grindle {
namespace {

// Records nest a few levels deep; bytes that nest further were made to exhaust the stack.
constexpr int kDeepest = 100;

// Being noreturn, it lets the readers below end on it without returning a value.
[[noreturn]] void ThrowWireType() {
    throw Error("bad wire");
}

// Undoes zigzag: the lowest bit is the sign and the rest the size. For 3 it takes 1 ^ -1, which is
// -2; 0, 1, 2 give 0, -1, 1.
int32_t Zag(uint32_t value) {
    return static_cast<int32_t>(value >> 1) ^ -static_cast<int32_t>(value & 1);
}
int64_t Zag(uint64_t value) {
    return static_cast<int64_t>(value >> 1) ^ -static_cast<int64_t>(value & 1);
}

}  // namespace

// Decodes without moving on; the caller advances by the size returned, and size 0 means that the
// input is at its end. The first byte must have its top bit set, as it is not tested here. AC 02
// gives 0x2C + (2 << 7) = 300 with size 2.
ProtoInput::Varint ProtoInput::PeekLongUint32(bool trimNegative) const {
    if (available_ == 0) return {0, 0};
    const uint8_t* at = bytes_ + position_;
    uint32_t value = at[0] & 0x7F;
    for (int i = 1; i < 4; ++i) {
        if (available_ <= static_cast<size_t>(i)) throw EndOfStreamError();
        value |= static_cast<uint32_t>(at[i] & 0x7F) << (7 * i);
        if (at[i] < 0x80) return {value, i + 1};
    }
    if (available_ < 5) throw EndOfStreamError();
    // Four bytes have given 28 bits, so only the low four bits of the fifth still fit; the shift
    // drops the others, and the next check looks at them.
    value |= static_cast<uint32_t>(at[4]) << 28;
    if ((at[4] & 0xF0) == 0) return {value, 5};
    // A negative int32 takes ten bytes, as its 64-bit form does.
    static constexpr uint8_t kNegativeEnd[] = {0xFF, 0xFF, 0xFF, 0xFF, 0x01};
    // For -1 the bytes are nine FF and a 01: the low 32 bits are complete after five bytes, and
    // the other five must be pure sign extension.
    if (trimNegative && (at[4] & 0xF0) == 0xF0 && available_ >= 10 &&
        std::memcmp(at + 5, kNegativeEnd, 5) == 0) {
        return {value, 10};
    }
    throw OverflowError();
}

void ProtoInput::ThrowEndOfStream() {
    throw EndOfStreamError();
}

uint64_t ProtoInput::ReadUint64Varint() {
    uint64_t value = 0;
    for (int i = 0; i < 10; ++i) {
        if (available_ == 0) throw EndOfStreamError();
        const uint8_t byte = bytes_[position_];
        Advance(1);
        // Nine bytes have given 63 bits, so the tenth may only add the last one. This also rejects
        // a tenth byte that asks for an eleventh.
        if (i == 9 && byte > 1) throw OverflowError();
        value |= static_cast<uint64_t>(byte & 0x7F) << (7 * i);
        if (byte < 0x80) break;
    }
    return value;
}

template <class T>
T ProtoInput::ReadFixed() {
    if (available_ < sizeof(T)) throw EndOfStreamError();
    T value;
    // Copied instead of cast, because the value may start at an odd address.
    std::memcpy(&value, bytes_ + position_, sizeof value);  // little-endian, as our machines are
    Advance(sizeof value);
    return value;
}

int ProtoInput::ReadFieldHeader() {
    // Returns 0 at the end of the current block, group or input. The EndGroup type stays set until
    // EndSubItem or Skip has checked and cleared it, so calling again meanwhile gives 0 too.
    if (position_ == blockEnd_ || wireType_ == WireType::EndGroup) return 0;
    const Varint key = PeekUint32(false);
    if (key.size == 0) {
        fieldNumber_ = 0;
        wireType_ = WireType::None;
        return 0;
    }
    Advance(key.size);
    // The low three bits are the wire type and the rest is the field number: key 0x12 is field 2
    // with a length-prefixed value.
    wireType_ = static_cast<WireType>(key.value & 7);
    fieldNumber_ = static_cast<int>(key.value >> 3);
    // 0 is what this method returns for the end, so it can't be accepted as a field number.
    if (fieldNumber_ == 0) {
        throw Error("Invalid field in source data: " + std::to_string(fieldNumber_));
    }
    return wireType_ == WireType::EndGroup ? 0 : fieldNumber_;
}

void ProtoInput::Skip() {
    switch (wireType_) {
        case WireType::Varint:
            ReadUint64Varint();
            return;
        case WireType::Fixed64:
            ReadFixed<uint64_t>();
            return;
        case WireType::Fixed32:
            ReadFixed<uint32_t>();
            return;
        case WireType::String: {
            const size_t length = ReadUint32Varint(false);
            if (length > available_) {
                // An unknown field that is cut off ends the input: what was read before it counts.
                position_ = 0;
                available_ = 0;
            } else {
                Advance(length);
            }
            return;
        }
        case WireType::StartGroup: {
            // Remembered because the headers inside the group overwrite fieldNumber_, and the end
            // key must carry the same number.
            const int group = fieldNumber_;
            Enter();
            while (ReadFieldHeader() != 0) Skip();
            --depth_;
            if (wireType_ != WireType::EndGroup || fieldNumber_ != group) ThrowWireType();
            // Without this the next ReadFieldHeader would still see EndGroup and return 0.
            wireType_ = WireType::None;
            return;
        }
        default:
            ThrowWireType();
    }
}

// The wire type from the key decides how the value is read, so a field sent as fixed bytes is
// accepted too. A 64-bit value that does not fit throws instead of being cut.
int32_t ProtoInput::ReadInt() {
    switch (wireType_) {
        case WireType::Varint:
            return static_cast<int32_t>(ReadUint32Varint(true));
        case WireType::SignedVarint:
            return Zag(ReadUint32Varint(true));
        case WireType::Fixed32:
            return ReadFixed<int32_t>();
        case WireType::Fixed64: {
            const auto value = ReadFixed<int64_t>();
            if (value < INT32_MIN || value > INT32_MAX) throw OverflowError();
            return static_cast<int32_t>(value);
        }
        default:
            ThrowWireType();
    }
}

int32_t ProtoInput::ReadIntZ() {
    // The key says Varint for zigzag values as well, so only the caller knows the difference. The
    // change lasts until the next header, and so covers the following elements of a list.
    if (wireType_ == WireType::Varint) wireType_ = WireType::SignedVarint;
    return ReadInt();
}

uint32_t ProtoInput::ReadUint() {
    switch (wireType_) {
        case WireType::Varint:
            // Unlike ReadInt, this does not take the ten-byte form of a negative number and throws
            // on it.
            return ReadUint32Varint(false);
        case WireType::Fixed32:
            return ReadFixed<uint32_t>();
        case WireType::Fixed64: {
            const auto value = ReadFixed<uint64_t>();
            if (value > UINT32_MAX) throw OverflowError();
            return static_cast<uint32_t>(value);
        }
        default:
            ThrowWireType();
    }
}

int64_t ProtoInput::ReadLong() {
    switch (wireType_) {
        case WireType::Varint:
            return static_cast<int64_t>(ReadUint64Varint());
        case WireType::SignedVarint:
            return Zag(ReadUint64Varint());
        case WireType::Fixed32:
            // Read as signed so that a negative value keeps its sign when widened; ReadUlong
            // widens with zeros instead.
            return ReadFixed<int32_t>();
        case WireType::Fixed64:
            return ReadFixed<int64_t>();
        default:
            ThrowWireType();
    }
}

int64_t ProtoInput::ReadLongZ() {
    if (wireType_ == WireType::Varint) wireType_ = WireType::SignedVarint;
    return ReadLong();
}

uint64_t ProtoInput::ReadUlong() {
    switch (wireType_) {
        case WireType::Varint:
            return ReadUint64Varint();
        case WireType::Fixed32:
            return ReadFixed<uint32_t>();
        case WireType::Fixed64:
            return ReadFixed<uint64_t>();
        default:
            ThrowWireType();
    }
}

float ProtoInput::ReadFloat() {
    if (wireType_ == WireType::Fixed32) return ReadFixed<float>();
    if (wireType_ == WireType::Fixed64) return static_cast<float>(ReadFixed<double>());
    ThrowWireType();
}

double ProtoInput::ReadDouble() {
    if (wireType_ == WireType::Fixed32) return ReadFixed<float>();
    if (wireType_ == WireType::Fixed64) return ReadFixed<double>();
    ThrowWireType();
}

bool ProtoInput::ReadBool() {
    const uint32_t value = ReadUint();
    if (value > 1) throw Error("Unexpected boolean value");
    return value == 1;
}

// Checks the length against the bytes left, so callers can take that many without another check.
size_t ProtoInput::ReadLength() {
    const size_t length = ReadUint32Varint(false);
    if (length > available_) throw EndOfStreamError();
    return length;
}

// The view points into the input and holds only as long as those bytes do.
std::string_view ProtoInput::ReadBlock() {
    if (wireType_ != WireType::String) ThrowWireType();
    const size_t length = ReadLength();
    const std::string_view block(reinterpret_cast<const char*>(bytes_ + position_), length);
    Advance(length);
    return block;
}

std::string ProtoInput::ReadString() {
    return ValidUtf8(ReadBlock());
}

Bytes ProtoInput::ReadBytes() {
    const std::string_view block = ReadBlock();
    return Bytes(block.begin(), block.end());
}

// Level 100 is still allowed and 101 throws. Each call needs a matching decrement, which
// EndSubItem and Skip make.
void ProtoInput::Enter() {
    if (++depth_ > kDeepest) ThrowWireType();
}

// The token tells EndSubItem how to finish: the outer block's end, zero or more, for a record with
// a length, or the negated field number for a group.
ProtoInput::SubItemToken ProtoInput::StartSubItem() {
    Enter();
    if (wireType_ == WireType::String) {
        const uint32_t length = ReadUint32Varint(false);
        if (length > INT32_MAX) throw InvalidOperationError("Record too long.");
        const SubItemToken token{blockEnd_};
        blockEnd_ = position_ + length;
        return token;
    }
    if (wireType_ == WireType::StartGroup) {
        wireType_ = WireType::None;
        return {-int64_t{fieldNumber_}};
    }
    // At the start of the input all bytes together are the record, without a key or length.
    if (position_ == 0) return {blockEnd_};
    ThrowWireType();
}

void ProtoInput::EndSubItem(SubItemToken token) {
    --depth_;
    // An end key is right only for a group, and only with the number that opened it: a group of
    // field 3 has the token -3 and must end with field 3.
    if (wireType_ == WireType::EndGroup) {
        if (token.lastEnd >= 0) throw ArgumentError("token");
        if (-token.lastEnd != fieldNumber_) throw ArgumentError("Wrong group was ended");
        wireType_ = WireType::None;
        return;
    }
    // Catches a record that ran past the block around it: with an outer end of 20, one that starts
    // at 15 with length 8 stops at 23. A group without its end key fails here as well, as its
    // token is negative.
    if (position_ > token.lastEnd) {
        const std::string where =
            "value=" + std::to_string(token.lastEnd) + " ioIndex=" + std::to_string(position_);
        throw ArgumentError("Sub-message not read entirely " + where +
                            " header: " + std::to_string(ReadFieldHeader()));
    }
    // Catches a record left before its end, also when the input was cut off inside it.
    if (position_ != blockEnd_ && blockEnd_ != kNoBound) {
        throw ArgumentError("Sub-message not read correctly");
    }
    blockEnd_ = token.lastEnd;
}

ProtoInput::CheckpointItem ProtoInput::StartCheckPoint() {
    // Saved before StartSubItem moves anything, so after RestoreCheckpoint the same record can be
    // started and read again.
    const CheckpointItem checkpoint{fieldNumber_, position_, available_,
                                    blockEnd_,    depth_,    wireType_};
    StartSubItem();
    return checkpoint;
}

// Puts depth_ and blockEnd_ back too, so it takes the place of EndSubItem for the record that was
// begun.
void ProtoInput::RestoreCheckpoint(const CheckpointItem& checkpoint) {
    fieldNumber_ = checkpoint.fieldNumber;
    position_ = checkpoint.position;
    available_ = checkpoint.available;
    blockEnd_ = checkpoint.blockEnd;
    depth_ = checkpoint.depth;
    wireType_ = checkpoint.wireType;
}

// Takes the next key only if it has the current field number; any other key is left for
// ReadFieldHeader. wireType_ stays as it was for the element before.
bool ProtoInput::TryReadListItem() {
    if (position_ >= blockEnd_) return false;
    const Varint key = PeekUint32(false);
    if (key.size == 0 || static_cast<int>(key.value >> 3) != fieldNumber_) return false;
    Advance(key.size);
    return true;
}

ProtoInput::PackedBlock ProtoInput::StartPacked(WireType elements) {
    const auto size = static_cast<int64_t>(ReadLength());
    // The key of a packed list gives the type of the whole block, so the type of its elements has
    // to be set for the value readers to accept them.
    wireType_ = elements;
    return {position_, size};
}

void ProtoInput::EndPacked(const PackedBlock& block) const {
    const int64_t read = position_ - block.start;
    // The last element may cross the end of the block: with a size of 3 and 4 bytes read, the
    // message reports 1 too many.
    if (read != block.size) {
        throw ArgumentError("Read too many, expecting to read " + std::to_string(block.size) +
                            " but read " + std::to_string(read - block.size) + " too many");
    }
}

}  // namespace grindle
