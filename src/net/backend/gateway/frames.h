#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <vector>

#include "net/backend/gateway/gateway.h"

namespace grindle {

// Messages between the program and the gateway travel as frames: the length of the rest, the length
// of the header, both in four bytes with the highest first, then the header and the payload.

std::vector<uint8_t> MakeFrame(const ProtoItem& header, std::span<const uint8_t> payload);

// A frame's parts, from all but its first length. Throws when they do not fit into it.
struct FrameParts {
    std::span<const uint8_t> header;
    std::span<const uint8_t> payload;

    static FrameParts Of(std::span<const uint8_t> body);
};

// A message from the gateway.
struct NetworkResponse {
    Box<ServerClientMessageHeader> header;
    std::vector<uint8_t> payload;  // no longer compressed
    bool hasWaited = false;        // for the program, which slept; the time in it is long past

    // Reads a frame without its first length; throws when it is none.
    static NetworkResponse Decode(std::span<const uint8_t> body);
};

// The largest size of a frame, and of what its payload holds.
constexpr size_t kMaxFrameSize = 16 << 20;

// Cuts the stream from the gateway into frames.
class FrameCutter {
  public:
    // Takes the next bytes and hands over each frame that they complete, without its first length.
    // Throws a SocketError for a length that no frame has.
    void Take(std::span<const uint8_t> bytes,
              const std::function<void(std::vector<uint8_t> body)>& onFrame);
    // Whether the stream has stopped inside a frame.
    bool IsHalfway() const { return lengthBytes_ > 0; }

  private:
    int lengthBytes_ = 0;  // bytes of the length that have come
    uint32_t length_ = 0;
    std::vector<uint8_t> body_;
};

}  // namespace grindle
