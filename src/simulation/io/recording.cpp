/*
 * Turns the frames of a match into a byte log and plays such a log back into a world. The recorder
 * listens to FrameStartReceived and appends one record per frame: code, sender, length, then the
 * frame number and its entries. Playback gathers bytes from the setup's recording or a growing
 * download in input_. TickPlayback() has PlayRecord() take whole records from it, and PlayFrame()
 * drives WorldIO through OnFrameStart(), OnFrameMessage() and OnFrameEnd(), in that order. An
 * incomplete record stays in input_, while a broken frame ends the playback.
 */
#include "simulation/io/recording.h"

#include <algorithm>

#include "simulation/core/world.h"
#include "simulation/core/world_errors.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/world_io.h"

namespace grindle {
namespace {
// A code byte, a sender byte and at least one byte of length.
constexpr int kShortestRecord = 3;
}

void WorldIORecorder::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    world.IO->FrameStartReceived.Add(Bind<&WorldIORecorder::OnFrameStartReceived>(this));
}

void WorldIORecorder::OnFrameStartReceived(int frame, std::span<const uint8_t> entries) {
    const auto written = [](BufferIO& buffer) {
        buffer.SetPosition(0);
        return buffer.Unread();
    };
    // The record's length stands before the frame number but includes it, so the number is encoded
    // first to learn its size: 1 byte of number and 20 bytes of entries give a length of 21.
    number_.ResetPositionAndLength();
    number_.Write(static_cast<uint32_t>(frame));
    const std::span<const uint8_t> number = written(number_);
    head_.ResetPositionAndLength();
    head_.Write(WorldIO::CODE_SERVER_FRAME);
    head_.Write(uint8_t{0});
    head_.Write(static_cast<uint32_t>(number.size() + entries.size()));
    head_.Write(number);
    head_.Write(entries);
    recording_.Append(written(head_));  // at once: others may be reading
}

void WorldIOPlayback::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    if (Setup->SetupTO.recording) Append(*Setup->SetupTO.recording);
    // Without a download the position stays 0, so TickPlayback() reports catching up right after
    // the first record.
    if (Setup->StreamingSpectatorInput) {
        caughtUpAfterPosition_ = Setup->StreamingSpectatorCaughtUpPosition;
    }
}

void WorldIOPlayback::Append(std::span<const uint8_t> bytes) {
    // The bytes go to the end, then the read position is put back: at position 40 of 100 bytes, 25
    // more leave a range from 40 with 85 to read.
    const int position = input_.Position();
    input_.SetPosition(input_.EndPosition());
    input_.Write(bytes);
    input_.SetRange(position, input_.EndPosition() - position);
}

void WorldIOPlayback::Take(const ByteLog& download) {
    const std::vector<uint8_t> fresh = download.GetBytes(taken_);
    if (fresh.empty()) return;
    // Counted before Append(), so that the new piece is left out.
    framesBehind_ = CountFrames();
    taken_ += static_cast<int>(fresh.size());
    Append(fresh);
}

int WorldIOPlayback::CountFrames() const {
    // A copy does the reading, which leaves the position of input_ where it is.
    BufferIO records = input_;
    int frames = 0;
    while (records.Available() >= kShortestRecord) {
        const uint8_t code = records.ReadByte();
        records.ReadByte();  // the sender
        uint32_t length = 0;
        // Compared as unsigned: a huge length cast to int could turn negative and pass.
        if (!records.TryReadUint(length) || length > static_cast<uint32_t>(records.Available())) {
            break;
        }
        records.SkipRead(length);
        frames += code == WorldIO::CODE_SERVER_FRAME;
    }
    return frames;
}

void WorldIOPlayback::TickPlayback() {
    constexpr int kFramesPerCall = 50;
    if (const ByteLog* download = Setup->StreamingSpectatorInput) Take(*download);
    framesLeft_ = kFramesPerCall;
    // The budget is tested before PlayRecord(), so running out of it leaves hasRecord_ true and
    // IsOver() does not mistake it for the end. CaughtUpToLive() is tested after, so a call still
    // plays one record once the world is up to date.
    while (!failed_ && framesLeft_ > 0 && (hasRecord_ = PlayRecord()) &&
           !World->IO->CaughtUpToLive()) {
        if (input_.Position() >= caughtUpAfterPosition_) {
            World->IO->OnFramesCaughtUpToLive();
            return;
        }
    }
}

bool WorldIOPlayback::IsOver() const {
    return failed_ || (!hasRecord_ && !Setup->StreamingSpectatorInput);
}

// Plays the next record. False when it is not whole yet; it is tried again with more bytes.
bool WorldIOPlayback::PlayRecord() {
    if (input_.Available() < kShortestRecord) return false;
    const int start = input_.Position();
    const uint8_t code = input_.ReadByte();
    const int sender = input_.ReadByte();
    uint32_t length = 0;
    if (!input_.TryReadUint(length) || length > static_cast<uint32_t>(input_.Available())) {
        // A download that ends in the middle of a record goes on with its next file.
        if (!Setup->StreamingSpectatorInput) {
            Logger::Error(WorldErrorCodes::StreamError,
                          "Not enough input available to read. Size =", length,
                          ", available =", input_.Available(), ", posBeforeRead:", start);
        }
        input_.SetPosition(start);
        return false;
    }
    BufferIO record = input_.ReadView(length);
    if (code == WorldIO::CODE_SERVER_GAME_OVER) {
        Log("World end code received.");
        World->End();
    } else if (code == WorldIO::CODE_SERVER_FRAME) {
        --framesLeft_;
        // Frames of the newest piece are played too but were not in the count, so it stops at 0.
        framesBehind_ = std::max(framesBehind_ - 1, 0);
        PlayFrame(std::move(record));
    } else {
        Error("Not expecting code ", code, " in io playback.");
        World->IO->OnMessage(sender, code, record);
    }
    return true;
}

void WorldIOPlayback::PlayFrame(BufferIO record) {
    uint32_t frame = 0;
    if (!record.TryReadUint(frame)) return Fail("Frame without a number.");
    const std::span<const uint8_t> bytes = record.Unread();
    if (!ReadEntries(record, entries_)) return Fail("Broken frame " + std::to_string(frame));
    // An exception from a message, or from the step of the world, costs only itself, as when the
    // match was played.
    const auto guarded = [this](const auto& action) {
        try {
            action();
        } catch (const std::exception& error) {
            Error(error.what());
        }
    };
    const bool verbose = Setup->OnFrameStart(static_cast<int>(frame));
    guarded([&] { World->IO->OnFrameStart(static_cast<int>(frame), bytes); });
    for (Entry& entry : entries_) {
        guarded([&] { World->IO->OnFrameMessage(entry.sender, entry.code, entry.payload); });
    }
    // Runs even if a message threw, so the world still takes its step and ticking_ is cleared.
    guarded([&] { World->IO->OnFrameEnd(); });
    if (verbose) {
        World->DoFullWorldVerboseLog();
        Error("Setup wanted to throw a verbose error.");
    }
}

// A frame's messages are read before any is applied: a frame is never half applied.
bool WorldIOPlayback::ReadEntries(BufferIO& record, std::vector<Entry>& entries) {
    entries.clear();
    // Three shapes occur: the stop code stands alone, the timeline code is followed by one number,
    // and any other code by sender, length and payload. The first two are skipped.
    while (record.Available() > 0) {
        const uint8_t code = record.ReadByte();
        if (code == WorldIO::CODE_SERVER_STOPPED) continue;
        uint32_t number = 0;
        if (code == WorldIO::CODE_SERVER_TIMELINE_ID_CODE) {
            if (!record.TryReadUint(number)) return false;
            continue;
        }
        if (record.Available() < 1) return false;
        const int sender = record.ReadByte();
        if (!record.TryReadUint(number) || number > static_cast<uint32_t>(record.Available())) {
            return false;
        }
        entries.push_back({sender, code, record.ReadView(number)});
    }
    return true;
}

void WorldIOPlayback::Fail(const std::string& message) {
    Logger::Error(WorldErrorCodes::StreamError, message, "Playback stops.");
    failed_ = true;
}

}  // namespace grindle
