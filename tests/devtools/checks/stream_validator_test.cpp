/*
 * Feeds the stream validator hand-written messages, a packed match and fresh recordings, and
 * compares what it lists. A message is a code, a sender, a length and that many bytes; with code
 * 199 the bytes begin with a frame number, which has to be one more than the last. Check gathers
 * errors apart from the listing, so tests can tell a gap that ends the parse from ordinary output.
 * Input that breaks its own lengths throws instead of being reported.
 */
#include <gtest/gtest.h>

#include "app/config/config.h"
#include "config/gameplay/levels.h"
#include "config/root/game_config.h"
#include "devtools/checks/vexa_sync_stream_validator.h"
#include "foundation/core/errors.h"
#include "foundation/platform/packed_resources.h"
#include "simulation/core/world.h"
#include "simulation/core/world_components_installer.h"
#include "simulation/core/world_log.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/frame_input.h"
#include "simulation/io/recording.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

// What one parse yields: its return value, and its log lines split into errors and the rest.
struct Checked {
    bool isComplete = false;
    std::string text;
    std::string errors;
};

// Takes comma-separated text, raw message bytes or a serialized WorldSetupTO alike; ParseFile gets
// the plain contents and has to recognise which it is.
template <class Bytes>
Checked Check(const Bytes& bytes) {
    Checked checked;
    VexaSyncStreamValidator validator([&](LogLevel level, const std::string& line) {
        (level == LogLevel::Error ? checked.errors : checked.text) += line + "\n";
    });
    checked.isComplete =
        validator.ParseFile({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
    return checked;
}

TEST(StreamValidator, ListsWhatItFindsUpToTheFirstGap) {
    // Spaces and line breaks between the numbers do not matter. Each message takes four bytes
    // here, hence the ending positions 4, 8 and 12.
    EXPECT_EQ(Check(std::string("199,0,1,1, 199,0,1,2,\n199,0,1,3")).text,
              "Code 199 sender: 0 length: 1 @ endingPos 4\n> FRAME 1 =>  \n"
              "Code 199 sender: 0 length: 1 @ endingPos 8\n> FRAME 2 =>  \n"
              "Code 199 sender: 0 length: 1 @ endingPos 12\n> FRAME 3 =>  \n"
              "Codes used: \n");
    const Checked gap = Check(std::string("199,0,1,5,199,0,1,7,199,0,1,8"));
    EXPECT_FALSE(gap.isComplete);
    EXPECT_EQ(gap.errors, "Frame out of sync lastFrame: 5 VS thisFrame:7\n");
    // Parsing stops at the gap, so the closing summary is missing.
    EXPECT_EQ(gap.text.find("Codes used"), std::string::npos);

    // The length 6 covers frame 1 and one entry: subcode 113, sender 2, size 2 and the bytes 9, 9.
    const Checked entry = Check(std::string("199,0,6,1,113,2,2,9,9,  199,0,1,2"));
    EXPECT_NE(entry.text.find("  - subCode 113 subSender: 2 subSize: 2  bytes: 9, 9\n"
                              "Skipping subCode 113 subSize: 2\n"),
              std::string::npos);
    EXPECT_NE(entry.text.find("Codes used: 113\n"), std::string::npos);

    // A gap in a history ends that alone.
    const Checked history = Check(std::string("198,0,9,7,199,0,1,5,199,0,1,7,  199,0,1,8"));
    // The history's length 9 is one byte before its messages plus two messages of four, in which 7
    // follows 5. Parsing goes on behind it at position 12, so the next message ends at 16, yet the
    // whole no longer counts as complete.
    EXPECT_FALSE(history.isComplete);
    EXPECT_NE(history.text.find("<<< End of history\nCode 199 sender: 0 length: 1 @ endingPos 16"),
              std::string::npos);
}

// A relay welcomes whoever joins, tells him the past, and answers and passes on between the frames.
TEST(StreamValidator, ReadsWhatARelaySendsToWhoeverJoins) {
    const std::string start = "195,0,3,1,9,9, 198,0,14,7,0,2,170,187,8,199,0,1,1,199,0,1,2,";
    // The history holds frames 1 and 2 and the live stream goes on with 3. The messages 194 and 5
    // stand between frames 3 and 4 and must not disturb the count.
    const auto bytes = VexaSyncStreamValidator::GetBytesFromString(
        start + "199,0,1,3, 194,0,0, 5,2,1,7, 199,0,1,4, 200,0,2,0,0");
    const Checked joined = Check(bytes);
    EXPECT_TRUE(joined.isComplete);
    EXPECT_EQ(joined.errors, "");
    for (const char* line : {"msSinceStart:7 historyLen: 8\n", "> FRAME 2 =>  \nCodes used: \n<<<",
                             "> FRAME 4 =>  \n", "The match is over.\n"}) {
        EXPECT_NE(joined.text.find(line), std::string::npos) << line << joined.text;
    }
    EXPECT_EQ(Check(start + "199,0,1,3, 194,0,0, 199,0,1,5").errors,
              "Frame out of sync lastFrame: 3 VS thisFrame:5\n");
}

// A match that somebody has played has all that players send.
TEST(StreamValidator, KnowsWhatPlayersSend) {
    const Checked match = Check(PackedResources().Read("matches/first-steps").value());
    EXPECT_TRUE(match.isComplete);
    // These lines are read from the packed match itself, so exchanging that recording means
    // changing them too.
    EXPECT_NE(match.text.find("  -- control pos: (-16.11, 0.00) weapon: 0 hashFrame: 15\n"),
              std::string::npos);
    EXPECT_NE(match.text.find("  -- hash vframe: 30 hash: -113671126\n"), std::string::npos);
}

TEST(StreamValidator, ReadsLogsFromTheirEnd) {
    // The last line of the log comes first in the result. Lines without a byte list are passed
    // over, and "Received" may be written small.
    EXPECT_EQ(
        VexaSyncStreamValidator::FromLogToBytes("x Received 2 bytes: 1,2\n-\nreceived 1 bytes: 3"),
        (std::vector<uint8_t>{3, 1, 2}));
    // In turn an empty number, one too large for a byte, no number at all, and a letter.
    for (const char* broken : {"1,,2", "256", "", "a"}) {
        EXPECT_THROW(VexaSyncStreamValidator::GetBytesFromString(broken), ArgumentError) << broken;
    }
}

TEST(StreamValidator, NothingBrokenGetsThrough) {
    // The message promises nine bytes and has one.
    EXPECT_THROW(Check(std::string("199,0,9,1")), EndOfStreamError);
    // Here the message is whole, but the entry inside it claims 200 bytes where one is left.
    EXPECT_THROW(Check(std::string("199,0,5,1,113,2,200,1")), EndOfStreamError);
    std::string histories = "199,0,1,1";
    // Each round wraps the text in another history, which adds four bytes. The lengths are correct
    // and reach only 49, so it is the twelvefold nesting that has to be refused.
    for (int i = 0, size = 4; i < 12; ++i, size += 4) {
        histories = "198,0," + std::to_string(size + 1) + ",0," + histories;
    }
    EXPECT_THROW(Check(histories), Error);
}

// What every mode records is in order, and one frame less is noticed.
TEST(StreamValidator, AcceptsTheReplayOfEachLevel) {
    CapturedLog log(LogLevel::Error);
    const PackedResources resources;
    Config config(resources);
    for (const auto& level : config.Game.Data().levels) {
        SCOPED_TRACE(level->id);
        WorldSetupTO record;
        record.level_id = level->id;
        WorldSetup setup(&record, &config.Game.Cache());
        LogWorld(setup);
        // Set before the components are added, since the recorder looked up below is expected
        // among them.
        setup.RecordIO = true;
        GameWorld world(setup);
        WorldComponentsInstaller::AddComponentsTo(world);
        // Frames without any input, so each is recorded as one message of four bytes.
        for (int frame = 1; frame <= 40; ++frame) ApplyFrame(*world.IO, frame, {});
        const auto* recorder = world.FindComponent<WorldIORecorder>();
        ASSERT_TRUE(recorder);
        record.recording = recorder->Recording().GetBytes(0);
        EXPECT_TRUE(Check(record.ToBytes()).isComplete);
        constexpr int kFrameSize = 4;
        // Frames count from 1, so skipping ten of them removes bytes 40 to 43, which are frame 11.
        // Then 12 follows 10.
        record.recording->erase(record.recording->begin() + 10 * kFrameSize,
                                record.recording->begin() + 11 * kFrameSize);
        EXPECT_EQ(Check(record.ToBytes()).errors,
                  "Frame out of sync lastFrame: 10 VS thisFrame:12\n");
    }
}

}  // namespace
}  // namespace grindle
