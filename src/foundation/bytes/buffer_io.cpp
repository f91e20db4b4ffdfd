/*
 * Reads and writes at position_, which moves past what was handled, in a storage bounded by end_.
 * Reads of a given size pass CheckEoF before position_ moves; varints go through PeekVarint, which
 * measures them without consuming anything. Writes get their room from Take, which replaces the
 * storage when it is too small and moves position_ and end_ together. Texts and sized fields are
 * built from these: a varint length, then the bytes.
 */
#include "foundation/bytes/buffer_io.h"

#include <algorithm>
#include <cstring>

#include "foundation/core/errors.h"
#include "foundation/text/unicode.h"

namespace grindle {

// Available() is negative when position_ is past end_; without the lower bound of 0 the cast would
// make that a huge allowance.
void BufferIO::CheckEoF(uint32_t length) const {
    // Lengths are compared unsigned, so that none from outside can pass as negative.
    if (length > static_cast<uint32_t>(std::max(Available(), 0))) throw EndOfStreamError();
}

void BufferIO::SetRange(int position, int length) {
    const auto size = static_cast<int64_t>(storage_->size());
    // The sum is made in 64 bits, as two large ints would overflow. The limit is the storage, not
    // end_, so a range may reach past the present end.
    if (position < 0 || length < 0 || int64_t{position} + length > size) throw EndOfStreamError();
    position_ = position;
    end_ = position + length;
}

// The start counts from the beginning of the storage, whatever position_ is. A start at or past
// the end gives no bytes.
std::vector<uint8_t> BufferIO::GetBytes(int startPosition) const {
    if (startPosition >= end_) return {};
    return {storage_->begin() + startPosition, storage_->begin() + end_};
}

uint8_t BufferIO::ReadByte() {
    CheckEoF(1);
    return (*storage_)[position_++];
}

bool BufferIO::ReadBool() {
    const uint8_t value = ReadByte();
    if (value > 1) throw Error("Unexpected boolean value");
    return value == 1;
}

int BufferIO::ReadInt16R() {
    CheckEoF(2);
    // The high byte is read in a statement of its own, because C++ does not fix which side of |
    // runs first. 12 34 gives 0x1234.
    const int high = ReadByte();
    return high << 8 | ReadByte();
}

int BufferIO::ReadInt32R() {
    CheckEoF(4);
    // Unsigned halves keep the top bit out of signed arithmetic: FF FF FF FE becomes 0xFFFFFFFE,
    // which is -2.
    const auto high = static_cast<uint32_t>(ReadInt16R());
    return static_cast<int>(high << 16 | static_cast<uint32_t>(ReadInt16R()));
}

// AC 02 gives 0x2C | 2 << 7 = 300 and the length 2. On a result of 0, value may already hold some
// of the bits, so callers have to look at the length first.
int BufferIO::PeekVarint(bool negatives, uint32_t& value) const {
    const std::span<const uint8_t> bytes = Unread();
    value = 0;
    for (size_t i = 0; i < 4; ++i) {
        if (i >= bytes.size()) return 0;
        value |= static_cast<uint32_t>(bytes[i] & 0x7F) << (7 * i);
        if (bytes[i] < 0x80) return static_cast<int>(i) + 1;
    }
    if (bytes.size() < 5) return 0;
    // Four bytes have given 28 bits, so the fifth has room for 4 more. Anything in its upper half
    // is a further byte or a number over 32 bits, and the shift drops it from value.
    value |= static_cast<uint32_t>(bytes[4]) << 28;
    if ((bytes[4] & 0xF0) == 0) return 5;
    // Some writers give a negative number ten bytes.
    static constexpr uint8_t kNegativeEnd[] = {0xFF, 0xFF, 0xFF, 0xFF, 0x01};
    // The ten bytes are the 32-bit word with its sign extended to 64 bits. The low 32 bits are in
    // value already, so the rest is compared and not decoded. Unsigned reads pass false and refuse
    // this form.
    const bool isNegative = negatives && (bytes[4] & 0xF0) == 0xF0 && bytes.size() >= 10 &&
                            std::equal(kNegativeEnd, kNegativeEnd + 5, bytes.begin() + 5);
    return isNegative ? 10 : 0;
}

uint32_t BufferIO::ReadVarint(bool negatives) {
    uint32_t value;
    const int size = PeekVarint(negatives, value);
    if (size == 0) throw EndOfStreamError();
    position_ += size;
    return value;
}

uint32_t BufferIO::ReadUint() {
    return ReadVarint(false);
}

int BufferIO::ReadInt() {
    return Zag(ReadVarint(true));
}

// A varint too large for 32 bits gives false as well, not just one whose end has not arrived. The
// size is then 0, so position_ stays.
bool BufferIO::TryReadUint(uint32_t& value) {
    const int size = PeekVarint(false, value);
    position_ += size;
    return size != 0;
}

std::vector<uint8_t> BufferIO::ReadBytes(uint32_t length) {
    CheckEoF(length);
    const uint8_t* from = storage_->data() + position_;
    position_ += static_cast<int>(length);
    return {from, from + length};
}

std::string BufferIO::ReadString() {
    const uint32_t length = ReadUint();
    // The length is already consumed here: when this throws, position_ stands behind it and not at
    // the start of the field.
    CheckEoF(length);
    const auto* from = reinterpret_cast<const char*>(storage_->data()) + position_;
    position_ += static_cast<int>(length);
    return ValidUtf8({from, length});
}

BufferIO BufferIO::ReadView(uint32_t length) {
    CheckEoF(length);
    BufferIO view(storage_);
    view.position_ = position_;
    position_ += static_cast<int>(length);
    // The constructor set the end to that of the whole storage; without this the view could read
    // on into the bytes that follow it.
    view.end_ = position_;
    return view;
}

void BufferIO::SkipRead(uint32_t length) {
    CheckEoF(length);
    position_ += static_cast<int>(length);
}

// Makes room for count bytes at position_ and returns where they go. The pointer holds until the
// storage is next replaced. Doubling keeps many small writes from copying the buffer each time: a
// full storage of 8 that needs 9 grows to 16.
uint8_t* BufferIO::Take(int count) {
    const size_t needed = static_cast<size_t>(position_) + static_cast<size_t>(count);
    if (needed > storage_->size()) {
        if (needed > INT32_MAX) throw OverflowError();
        auto grown = std::make_shared<Storage>(std::max(2 * storage_->size(), needed));
        std::copy(storage_->begin(), storage_->end(), grown->begin());
        storage_ = std::move(grown);
    }
    uint8_t* at = storage_->data() + position_;
    position_ += count;
    // Writing over bytes that were there does not make the buffer longer than its storage.
    const size_t end = static_cast<size_t>(end_) + static_cast<size_t>(count);
    // A full buffer of 16, set back to 0 and given 4 bytes, would end at 20 and stays at 16.
    end_ = static_cast<int>(std::min(end, storage_->size()));
    return at;
}

void BufferIO::Write(uint32_t value) {
    // The cast picks the overload that writes one raw byte; without it this would call itself for
    // ever. 300 is written as AC 02, and 0 as a single 00.
    for (; value > 0x7F; value >>= 7) Write(static_cast<uint8_t>(value | 0x80));
    Write(static_cast<uint8_t>(value));
}

void BufferIO::WriteInt16R(int value) {
    uint8_t* at = Take(2);
    at[0] = static_cast<uint8_t>(value >> 8);
    at[1] = static_cast<uint8_t>(value);
}

void BufferIO::WriteInt32R(int value) {
    WriteInt16R(value >> 16);
    WriteInt16R(value);
}

void BufferIO::Write(std::span<const uint8_t> bytes) {
    // An empty span may have a null pointer, which memcpy must not get even for no bytes.
    if (bytes.empty()) return;
    // The written bytes may lie in this buffer's own storage, which is let go when it grows.
    const std::shared_ptr<Storage> source = storage_;
    std::memcpy(Take(static_cast<int>(bytes.size())), bytes.data(), bytes.size());
}

void BufferIO::WriteSized(std::span<const uint8_t> bytes) {
    Write(static_cast<uint32_t>(bytes.size()));
    Write(bytes);
}

void BufferIO::Write(std::string_view text) {
    WriteSized({reinterpret_cast<const uint8_t*>(text.data()), text.size()});
}

// With an end of 10, a position of 8 and an amount of 6, bytes 6 to 9 move to the front, the end
// becomes 4 and the position 2. The move is made in place, so views on the same storage see other
// bytes afterwards.
void BufferIO::ShiftToLeft(int amount) {
    if (amount < end_ / 2) {
        throw ArgumentError("Doesn't support shift more than half of length amount to shift: " +
                            std::to_string(amount) + " length: " + std::to_string(end_));
    }
    if (amount > end_) throw EndOfStreamError();
    std::copy(storage_->begin() + amount, storage_->begin() + end_, storage_->begin());
    end_ -= amount;
    position_ = std::max(position_ - amount, 0);
}

}  // namespace grindle
