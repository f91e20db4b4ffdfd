#pragma once

#include <memory>
#include <string>
#include <vector>

#include "net/match/contract/input_sync_writer.h"
#include "net/match/contract/match_app.h"
#include "net/match/services/services.h"

namespace grindle {

// Watches a match, a finished one or one that is still played: it downloads the recording file by
// file, and the world plays that as it grows. No frame reaches the reader.
class VexaSyncSpectateInputClient : public IInputSyncWriter {
  public:
    explicit VexaSyncSpectateInputClient(IMatchApp& app) : app_(app) {}
    ~VexaSyncSpectateInputClient() override { Stop(); }

    void SetRoom(RoomPtr room) { room_ = std::move(room); }

    // Answers once the world has something to play up to: all of a finished match, or as much of
    // a running one as there is.
    void InitSync(InitCallback callback) override;
    void StartFrameSync(IInputSyncReaderDelegate& reader, int msPerFrame,
                        int roomHiddenInSeconds) override;
    void Send(uint8_t code, std::vector<uint8_t> message, bool reliable) override;
    void Queue(uint8_t code, std::vector<uint8_t> message, bool reliable) override;
    void StopFrames(std::vector<uint8_t> result, int minMsDelayBeforeRestart) override;
    void StopRoomForPotentialNextLevel() override { Stop(); }
    void Stop() override;

    bool Connected() const override { return true; }
    std::string UniqueRoomId() const override { return room_ ? room_->id : ""; }
    // The recording so far; good until the next InitSync.
    const ByteLog* StreamingSpectatorInput() const override { return recording_.get(); }
    bool IsWatchedLive() const override { return isLive_; }

  private:
    // Files are numbered from 1, with the same count of digits.
    struct DataFiles {
        std::string urlBeforeNumber;
        size_t digits = 0;

        static DataFiles From(const std::string& urlOfOne);
        std::string Url(int number) const;
    };

    Routine Watch();
    Routine Preload(DataFiles files, int count);
    Routine Follow(DataFiles files, int next, SetupPtr setup);
    Routine ReportStopped();
    void Answer(const SetupPtr& setup, InitFailure failure = InitFailure::None);
    // The service has failed, which whoever waits for the match is told.
    void Fail(const std::string& debugText);

    IMatchApp& app_;
    RoomPtr room_;
    InitCallback initCallback_;  // until it is called
    Weak<IInputSyncReaderDelegate> reader_;
    std::unique_ptr<ByteLog> recording_;
    bool isLive_ = false;
    TaskletPtr download_;
    TaskletPtr stopping_;
};

}  // namespace grindle
