/*
 * Numbers the user's inputs and holds the latest in a ring of slots for resending.
 * StartWritingNextDupedInput() must be followed by EndWritingNextDupedInput(), with the fields
 * written to the same buffer in between. A slot is sent again only while its index equals its
 * place in the series.
 */
#include "simulation/io/user_player_input_duping.h"

#include "foundation/core/errors.h"
#include "foundation/logging/logger.h"
#include "simulation/core/world_setup.h"

namespace grindle {

void UserPlayerInputDuping::StartWritingNextDupedInput(BufferIO& output) {
    if (writing_) {
        throw InvalidOperationError(
            "Called StartWritingNextDupedInput() without calling EndWritingNextDupedInput()");
    }
    inputs_.MoveNext().index = -1;
    output.ResetPositionAndLength();
    // The number sent is one above the index: index 4 goes out as 5, and ReceivedDedupedInput()
    // takes the one off again.
    output.Write(static_cast<uint32_t>(inputs_.HighestIndex() + 1));
    writing_ = &output;
}

void UserPlayerInputDuping::EndWritingNextDupedInput(uint8_t code) {
    if (!writing_) {
        throw InvalidOperationError(
            "Called EndWritingNextDupedInput() without calling StartWritingNextDupedInput()");
    }
    const BufferIO& message = *std::exchange(writing_, nullptr);
    Input& input = *inputs_.TryGetAtIndex(inputs_.HighestIndex());
    input.message = message.GetBytes(0);
    if (input.message.size() > kMaxLength) return;
    input.index = inputs_.HighestIndex();
    input.code = code;
    queue_(code, message);
}

void UserPlayerInputDuping::ReceivedDedupedInput(uint32_t inputIndex) {
    if (Input* input = inputs_.TryGetAtIndex(static_cast<int>(inputIndex) - 1)) input->index = -1;
}

void UserPlayerInputDuping::GoOnAfter(uint32_t inputIndex) {
    const int index = static_cast<int>(inputIndex) - 1;
    // After number 7 the ring moves to index 6, so the next input takes index 7 and number 8. It
    // never moves backwards.
    if (inputs_.HighestIndex() < index) inputs_.MoveTo(index);
}

void UserPlayerInputDuping::ResendRecentDupedInputs() {
    int count = 0;
    for (int i = inputs_.LowestIndex(); i <= inputs_.HighestIndex(); ++i) {
        const Input* input = inputs_.TryGetAtIndex(i);
        if (!input || input->index != i) continue;
        queue_(input->code, BufferIO(input->message));
        ++count;
    }
    if (count > 0) Logger::InfoCh(WorldSetup::CH, "ResendRecentDupedInputs count:", count);
}

}  // namespace grindle
