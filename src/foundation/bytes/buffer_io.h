#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace grindle {

// The bytes of everything that a match sends, records or replays.
//
// A buffer is a window on a storage that it may share with others: views cost nothing, and a buffer
// that grows leaves the old storage to them. It reads and writes at its position; what is written
// is also added to the end, so a buffer is either filled or read through, not both at once.
//
// Numbers are varints (seven bits a byte, lowest first), signed ones in zigzag form first; texts
// and byte fields have their length in front. Every reader checks the end before it reads anything.
class BufferIO {
  public:
    using Storage = std::vector<uint8_t>;

    explicit BufferIO(int initialSize = 0)
        : storage_(std::make_shared<Storage>(static_cast<size_t>(initialSize))) {}
    // A copy of the bytes, ready to be read.
    explicit BufferIO(std::span<const uint8_t> bytes)
        : storage_(std::make_shared<Storage>(bytes.begin(), bytes.end())),
          end_(static_cast<int>(bytes.size())) {}
    explicit BufferIO(std::shared_ptr<Storage> storage)
        : storage_(std::move(storage)), end_(static_cast<int>(storage_->size())) {}

    int Position() const { return position_; }
    int EndPosition() const { return end_; }
    int Available() const { return end_ - position_; }
    // SetRange throws when the range does not lie in the storage.
    void SetRange(int position, int length);
    void SetPosition(int position) { SetRange(position, end_ - position); }
    void ResetPositionAndLength() { position_ = end_ = 0; }
    std::span<const uint8_t> Unread() const {
        return {storage_->data() + position_, static_cast<size_t>(Available())};
    }
    std::vector<uint8_t> GetBytes(int startPosition) const;

    uint8_t ReadByte();
    bool ReadBool();
    int ReadInt16R();  // big-endian, unsigned
    int ReadInt32R();  // big-endian
    uint32_t ReadUint();
    int ReadInt();
    // Without a whole varint at the position this returns false and consumes nothing.
    bool TryReadUint(uint32_t& value);
    std::vector<uint8_t> ReadBytes(uint32_t length);
    std::vector<uint8_t> ReadSizedBytes() { return ReadBytes(ReadUint()); }
    std::string ReadString();  // valid UTF-8, whatever was sent
    // The next bytes as a buffer of their own, without copying.
    BufferIO ReadView(uint32_t length);
    void SkipRead(uint32_t length);

    void Write(uint8_t value) { *Take(1) = value; }
    void Write(bool value) { *Take(1) = value; }
    void Write(uint32_t value);
    void Write(int value) { Write(Zig(value)); }
    void WriteInt16R(int value);
    void WriteInt32R(int value);
    void WriteSized(std::span<const uint8_t> bytes);
    void Write(std::string_view text);
    void Write(const char* text) { Write(std::string_view(text)); }
    void Write(std::span<const uint8_t> bytes);

    // Drops the first bytes of a queue that was mostly read; no less than half of it.
    void ShiftToLeft(int amount);

    static constexpr uint32_t Zig(int value) {
        return (static_cast<uint32_t>(value) << 1) ^ static_cast<uint32_t>(value >> 31);
    }
    static constexpr int Zag(uint32_t value) {
        return static_cast<int>(value >> 1) ^ -static_cast<int>(value & 1);
    }

  private:
    void CheckEoF(uint32_t length) const;
    // The length of the varint at the position; 0 when there is no whole one.
    int PeekVarint(bool negatives, uint32_t& value) const;
    uint32_t ReadVarint(bool negatives);
    uint8_t* Take(int count);

    std::shared_ptr<Storage> storage_;
    int position_ = 0;
    int end_ = 0;
};

}  // namespace grindle
