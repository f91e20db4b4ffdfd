/*
 * Turns the calls to a reader delegate into one line of text, so that a test can compare a whole
 * course of events with a single string. A call adds its words behind a comma, and Take hands the
 * line over and begins a new one. The time given to OnFramesMissed stays out of the text and goes
 * into msSinceStart.
 */
#pragma once

#include <string>
#include <vector>

#include "net/match/contract/input_sync_reader_delegate.h"
#include "support/hex.h"

namespace grindle {

// Writes down what a writer tells the match, one word for each call.
struct RecordedReader : IInputSyncReaderDelegate {
    void OnMessage(int sender, uint8_t code, BufferIO& input) override {
        Add("message " + Entry(sender, code, input));
    }
    void OnFrameStart(int frame, std::span<const uint8_t>) override {
        Add("frame " + std::to_string(frame));
    }
    // Gives "110 from 2: AA BB", or just "110 from 2" when nothing is left to read. The same
    // message outside a frame has "message " in front.
    void OnFrameMessage(int sender, uint8_t code, BufferIO& input) override {
        Add(Entry(sender, code, input));
    }
    void OnFrameEnd() override { Add("end"); }
    void OnFramesStarted(int ms) override { Add("started " + std::to_string(ms)); }
    void OnFramesMissed(int ms) override { msSinceStart = ms; }
    void OnFramesCaughtUpToLive() override { Add("live"); }
    void OnFramesStopped(int ms) override { Add("stopped " + std::to_string(ms)); }
    void OnFramesPaused() override { Add("paused"); }
    void OnFramesResumed() override { Add("resumed"); }
    void OnFramesResumeFailed(bool next) override { Add(next ? "next round" : "failed"); }

    std::string Take() { return std::exchange(calls, {}); }

    std::string calls;  // "started 0, live, frame 1, ..."
    // The time that the relay has told after a break.
    int msSinceStart = 0;

  private:
    static std::string Entry(int sender, int code, BufferIO& input) {
        std::string text = std::to_string(code) + " from " + std::to_string(sender);
        if (input.Available() > 0) text += ": " + Text(input.Unread());
        return text;
    }
    void Add(const std::string& call) { calls += (calls.empty() ? "" : ", ") + call; }
};

}  // namespace grindle
