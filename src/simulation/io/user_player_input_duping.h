#pragma once

#include <cstdint>
#include <functional>

#include "foundation/bytes/buffer_io.h"
#include "foundation/bytes/circular_array_buffer.h"

namespace grindle {

// Keeps what the user did last until it came back in a frame, to send it again after a lost
// connection. Each input carries its number, and nobody applies the same number twice.
class UserPlayerInputDuping {
  public:
    static constexpr int NumInputsToKeep = 10;
    using Queue = std::function<void(uint8_t code, const BufferIO& message)>;

    explicit UserPlayerInputDuping(Queue queue) : queue_(std::move(queue)) {}

    // Empties the buffer and writes the input's number; the caller goes on with the fields.
    void StartWritingNextDupedInput(BufferIO& output);
    // Keeps a copy of the input and queues it. What is too long for that is neither kept nor sent.
    void EndWritingNextDupedInput(uint8_t code);

    // Sends the inputs again that have not come back, in the order in which they were first sent.
    void ResendRecentDupedInputs();
    void ReceivedDedupedInput(uint32_t inputIndex);
    // Gives the next input a higher number than this.
    void GoOnAfter(uint32_t inputIndex);

  private:
    static constexpr size_t kMaxLength = 504;
    struct Input {
        int index = -1;  // its place in the series; -1 once it came back
        uint8_t code = 0;
        std::vector<uint8_t> message;
    };

    CircularArrayBuffer<Input> inputs_{NumInputsToKeep};
    Queue queue_;
    BufferIO* writing_ = nullptr;
};

}  // namespace grindle
