#pragma once

#include <map>

#include "net/match/contract/input_sync_reader_delegate.h"
#include "net/match/support/recorded_reader.h"
#include "simulation/support/test_match.h"

namespace grindle {

// Plays the frames in a world and keeps the hash of each.
struct WorldReader : IInputSyncReaderDelegate {
    explicit WorldReader(TestClient& client) : world(client.world) {}

    void OnMessage(int sender, uint8_t code, BufferIO& input) override {
        world.IO->OnMessage(sender, code, input);
    }
    void OnFrameStart(int frame, std::span<const uint8_t> entries) override {
        world.IO->OnFrameStart(frame, entries);
    }
    void OnFrameMessage(int sender, uint8_t code, BufferIO& input) override {
        world.IO->OnFrameMessage(sender, code, input);
    }
    void OnFrameEnd() override {
        world.IO->OnFrameEnd();
        hashes[world.Frame()] = world.GetStateHashCode();
    }
    void OnFramesStarted(int ms) override { events.OnFramesStarted(ms); }
    void OnFramesCaughtUpToLive() override {
        world.IO->OnFramesCaughtUpToLive();
        events.OnFramesCaughtUpToLive();
    }
    void OnFramesStopped(int ms) override { events.OnFramesStopped(ms); }
    void OnFramesPaused() override { events.OnFramesPaused(); }
    void OnFramesResumed() override { events.OnFramesResumed(); }
    void OnFramesResumeFailed(bool next) override { events.OnFramesResumeFailed(next); }

    GameWorld& world;
    std::map<int, int> hashes;
    RecordedReader events;
};

}  // namespace grindle
