#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/logging/log_message.h"

namespace grindle {

class BufferIO;

// Walks through the frames of a match as they were recorded or sent, and says what it finds. It
// stops where a frame is missing.
class VexaSyncStreamValidator {
  public:
    using Sink = std::function<void(LogLevel level, const std::string& line)>;
    explicit VexaSyncStreamValidator(Sink sink) : sink_(std::move(sink)) {}

    // Whether the stream is complete. Throws an Error where it breaks off.
    bool ParseBytes(std::span<const uint8_t> bytes) { return Walk(bytes, 0); }
    // Takes the frames as any of the forms below, as the record of a match, or as they are.
    bool ParseFile(std::span<const uint8_t> bytes);

    // Bytes from "199, 0, 1, 7".
    static std::vector<uint8_t> GetBytesFromString(std::string_view text);
    // Bytes from all lines that end in "Received 4 bytes: 199,0,1,7"; the last one comes first.
    static std::vector<uint8_t> FromLogToBytes(std::string_view text);

  private:
    struct Found {
        int64_t lastFrame = -1;
        std::vector<int> codes;  // in the order in which they were first seen
    };
    bool Walk(std::span<const uint8_t> bytes, int depth);
    bool ReadFrame(BufferIO& message, Found& found);
    void ReadEntry(BufferIO& frame, Found& found);
    void Describe(int code, BufferIO& payload);
    void Say(const std::string& line) { sink_(LogLevel::Info, line); }

    const Sink sink_;
};

}  // namespace grindle
