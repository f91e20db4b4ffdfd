#include <cstdlib>
#include <vector>

#include "net/match/protocol/room_messages.h"
#include "net/match/relay/relay_stream.h"

using namespace grindle;

namespace {

// Reads a message, which gives either that or an Error, which the reader of the stream logs.
template <class Message>
void Read(std::span<const uint8_t> bytes) {
    try {
        Message::Read(bytes);
    } catch (const Error&) {
    }
}

// A match that stops the program when its frames do not come whole, once and in order.
struct Match : IInputSyncReaderDelegate {
    static void Expect(bool right) {
        if (!right) std::abort();
    }
    void OnMessage(int, uint8_t, BufferIO&) override { Expect(!isInFrame); }
    void OnFrameStart(int frame, std::span<const uint8_t>) override {
        Expect(hasStarted && !std::exchange(isInFrame, true) && frame == ++frames);
    }
    void OnFrameMessage(int, uint8_t code, BufferIO& input) override {
        Expect(isInFrame);
        if (code % 2 == 0) input.ReadUint();  // may throw
    }
    void OnFrameEnd() override { Expect(std::exchange(isInFrame, false)); }
    void OnFramesStarted(int) override { Expect(!std::exchange(hasStarted, true)); }
    void OnFramesCaughtUpToLive() override { Expect(hasStarted); }
    void OnFramesStopped(int) override {}
    void OnFramesPaused() override {}
    void OnFramesResumed() override { Expect(hasStarted); }
    void OnFramesResumeFailed(bool) override {}

    int frames = 0;
    bool hasStarted = false;
    bool isInFrame = false;
};

}  // namespace

// Whatever a relay, a room or another player may send.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const std::span<const uint8_t> bytes(data, size);
    Read<FrameSyncRequest>(bytes);
    Read<SyncAnswer>(bytes);
    Read<StopVote>(bytes);
    Read<RoomHistoryPage>(bytes);

    Match match;
    IInputSyncWriter::MessageSignal offStream;
    size_t requests = 0;
    RelayStream stream(
        SystemClock(), [&](uint32_t) { ++requests; }, offStream);
    stream.Start(match);
    stream.Catchup();
    BufferIO input(bytes);
    size_t used = 0;
    while (auto message = TryReadSyncMessage(input)) {
        used += 3 + static_cast<size_t>(message->payload.Available());
        stream.Handle(*message);
    }
    if (used > size || requests > size + 1) std::abort();  // more than there was
    return 0;
}
