/*
 * Takes a recorded stream of match messages apart, tells what it finds, and checks that the frame
 * numbers follow each other without a gap. ParseFile recognises the form of its input, be it a
 * list of numbers, a log, raw messages or a stored match, and hands the plain bytes to ParseBytes.
 * Walk goes through the outer messages and calls itself for a history; ReadFrame, ReadEntry and
 * Describe take care of a frame, its entries and their content. What has been seen is kept in a
 * Found, a new one for each call of Walk.
 */
#include "devtools/checks/vexa_sync_stream_validator.h"

#include <algorithm>
#include <charconv>
#include <cstring>

#include "config/transfer/match.h"
#include "foundation/bytes/buffer_io.h"
#include "foundation/core/errors.h"
#include "net/match/protocol/input_sync_consts.h"
#include "net/match/protocol/relay_messages.h"
#include "simulation/io/frame_messages.h"
#include "simulation/io/world_io.h"

namespace grindle {
namespace {

using Codes = InputSyncConsts;
// Both marks are in lower case, because BytesIn compares them with a lowered copy of the line.
constexpr std::string_view kLogMark = "received ";
constexpr std::string_view kBytesMark = " bytes: ";

std::string ListOf(const auto& numbers) {
    std::string text;
    for (const int number : numbers) text += (text.empty() ? "" : ", ") + std::to_string(number);
    return text;
}

bool IsSpace(char letter) {
    // A zero character counts as space too, since strchr also finds the end of its string.
    return std::strchr(" \t\r\n\v\f", letter) != nullptr;
}

// The bytes that a line of a log lists; empty when it lists none.
std::string_view BytesIn(std::string_view line) {
    // The copy is as long as the line, so positions found in it hold for the line as well. In
    // "Received 3 bytes: 1,2,3" the number starts at 9 and ends at 10, the second mark takes 8
    // more, and the list starts at 18.
    std::string small(line);
    std::ranges::transform(small, small.begin(),
                           [](unsigned char letter) { return std::tolower(letter); });
    for (size_t mark = 0; (mark = small.find(kLogMark, mark)) != small.npos; ++mark) {
        const size_t count = mark + kLogMark.size();
        const size_t end = small.find_first_not_of("0123456789", count);
        // Without digits, or with nothing behind them, this is not the mark that is sought, and
        // the search goes on one letter further.
        if (end == count || end == small.npos) continue;
        if (small.compare(end, kBytesMark.size(), kBytesMark) == 0) {
            return line.substr(end + kBytesMark.size());
        }
    }
    return {};
}

// A history as relays send it, or, without what they say about it, the time and the frames alone.
RelayHistory ReadHistory(const BufferIO& message) {
    RelayHistory history;
    history.messages = message;
    // The time is read through the history's own buffer, so the message still stands at its start
    // if RelayHistory::Read has to read it anew.
    history.msSinceServerStartedFirstFrame = history.messages.ReadUint();
    const std::span<const uint8_t> rest = history.messages.Unread();
    const bool isOfRelay = !rest.empty() && rest[0] <= 1;  // whether more follows, and no code
    return isOfRelay ? RelayHistory::Read(message) : history;
}

}  // namespace

// Reads decimal numbers from 0 to 255 with commas between them. Only commas separate: "1, 2,30"
// gives three bytes, but "1 2" is the single number 12. An empty text, a comma at the end or a
// number such as 256 throws.
std::vector<uint8_t> VexaSyncStreamValidator::GetBytesFromString(std::string_view text) {
    std::string packed(text);
    std::erase_if(packed, &IsSpace);
    std::vector<uint8_t> bytes;
    for (const char* at = packed.data();; ++at) {
        uint8_t byte = 0;
        const char* end = packed.data() + packed.size();
        const auto read = std::from_chars(at, end, byte);
        if (read.ec != std::errc() || (read.ptr != end && *read.ptr != ',')) {
            throw ArgumentError("That is no list of bytes.");
        }
        bytes.push_back(byte);
        // The pointer now stands on the comma, which the loop's increment steps over.
        at = read.ptr;
        if (at == end) return bytes;
    }
}

std::vector<uint8_t> VexaSyncStreamValidator::FromLogToBytes(std::string_view text) {
    std::vector<uint8_t> bytes;
    while (!text.empty()) {
        const size_t end = std::min(text.find('\n'), text.size());
        if (const std::string_view list = BytesIn(text.substr(0, end)); !list.empty()) {
            const std::vector<uint8_t> line = GetBytesFromString(list);
            // Each line goes in front of those before it, so the log is taken to have its newest
            // line first: a line with 1,2 followed by one with 3,4 gives 3,4,1,2.
            bytes.insert(bytes.begin(), line.begin(), line.end());
        }
        // The last line may have no line break, and the prefix must not be longer than the text.
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return bytes;
}

bool VexaSyncStreamValidator::ParseFile(std::span<const uint8_t> bytes) {
    const std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    // An empty file counts as a list too and throws there, so the first byte exists when it is
    // looked at further down.
    if (text.find_first_not_of("0123456789, \t\r\n") == text.npos) {
        return ParseBytes(GetBytesFromString(text));
    }
    if (const std::vector<uint8_t> logged = FromLogToBytes(text); !logged.empty()) {
        return ParseBytes(logged);
    }
    // Bytes that begin with one of these are frames: no record does.
    const auto starts = {Codes::SYNC_FRAME_CODE, Codes::SYNC_HISTORY, Codes::AUTHENTICATED};
    if (std::ranges::count(starts, bytes[0])) return ParseBytes(bytes);
    const auto match = FromBytes<WorldSetupTO>(bytes);
    if (!match->recording) throw ArgumentError("That match has no recording.");
    Say("Match on " + match->level_id + ", seed " + std::to_string(match->seed));
    return ParseBytes(*match->recording);
}

// Returns false when frames are out of order, here or in a history. A gap at this level ends the
// walk at once, while one inside a history is remembered and the walk goes on. Fewer than four
// bytes at the end are left alone.
bool VexaSyncStreamValidator::Walk(std::span<const uint8_t> bytes, int depth) {
    constexpr int kShortestMessage = 4;
    constexpr int kMostHistories = 8;  // one inside the other; there is never more than one
    if (depth > kMostHistories) throw Error("There are histories in histories without end.");
    BufferIO input(bytes);
    Found found;
    bool isComplete = true;
    while (input.Available() >= kShortestMessage) {
        const int code = input.ReadByte();
        const int sender = input.ReadByte();
        uint32_t length = 0;
        // A stream may break off within a length; what has been read up to there decides the
        // result.
        if (!input.TryReadUint(length)) return isComplete;
        // The end is the position behind the header plus the length: 6 and 10 give 16. It is
        // worked out in 64 bits, so that a huge length cannot overflow it.
        Say("Code " + std::to_string(code) + " sender: " + std::to_string(sender) +
            " length: " + std::to_string(length) + " @ endingPos " +
            std::to_string(int64_t{input.Position()} + length));
        BufferIO message = input.ReadView(length);
        if (code == Codes::SYNC_HISTORY) {
            const RelayHistory history = ReadHistory(message);
            Say(">>> Reading history msSinceStart:" +
                std::to_string(history.msSinceServerStartedFirstFrame) +
                " historyLen: " + std::to_string(history.messages.Available()));
            // The history is walked with a record of its own, so its frame numbers are compared
            // among themselves and not with those outside.
            isComplete &= Walk(history.messages.Unread(), depth + 1);
            Say("<<< End of history");
        } else if (code == Codes::GAME_OVER) {
            Say("The match is over.");
        } else if (code == Codes::SYNC_FRAME_CODE && !ReadFrame(message, found)) {
            return false;
        }
    }
    Say("Codes used: " + ListOf(found.codes));
    return isComplete;
}

// The first frame may have any number, as a last frame below zero means that there was none. After
// 7 only 8 will do: a second 7 fails just as 9 does.
bool VexaSyncStreamValidator::ReadFrame(BufferIO& message, Found& found) {
    const int64_t frame = message.ReadUint();
    if (found.lastFrame >= 0 && frame != found.lastFrame + 1) {
        sink_(LogLevel::Error, "Frame out of sync lastFrame: " + std::to_string(found.lastFrame) +
                                   " VS thisFrame:" + std::to_string(frame));
        return false;
    }
    Say("> FRAME " + std::to_string(frame) + " =>  " + ListOf(message.Unread()));
    while (message.Available() > 0) ReadEntry(message, found);
    found.lastFrame = frame;
    return true;
}

// Reads one entry and leaves the frame at the next. The code has to be looked at before anything
// else is read, because it decides whether a sender and a length follow.
void VexaSyncStreamValidator::ReadEntry(BufferIO& frame, Found& found) {
    const int code = frame.ReadByte();
    if (!std::ranges::count(found.codes, code)) found.codes.push_back(code);
    // Marks of a room have neither a sender nor a length.
    if (code == WorldIO::CODE_SERVER_STOPPED) return Say("  - The frames stop.");
    if (code == WorldIO::CODE_SERVER_TIMELINE_ID_CODE) {
        return Say("  - Timeline " + std::to_string(frame.ReadUint()));
    }
    const int sender = frame.ReadByte();
    // The payload is a view of its own, so whatever Describe reads or leaves unread does not shift
    // the next entry.
    BufferIO payload = frame.ReadView(frame.ReadUint());
    Say("  - subCode " + std::to_string(code) + " subSender: " + std::to_string(sender) +
        " subSize: " + std::to_string(payload.Available()) +
        "  bytes: " + ListOf(payload.Unread()));
    Describe(code, payload);
}

void VexaSyncStreamValidator::Describe(int code, BufferIO& payload) {
    TesselRoot& root = TesselRoot::Default();
    if (code == WorldIO::CODE_VALIDATE_HASH) {
        const StateHashMessage state(payload, root);
        Say("  -- hash vframe: " + std::to_string(state.frame) +
            " hash: " + std::to_string(state.hash));
    } else if (code == WorldIO::CODE_CONTROL_HERO) {
        const ControlHeroMessage control(payload, root);
        Say("  -- control pos: " + control.position.ToString() +
            " weapon: " + std::to_string(static_cast<int>(control.aimingWeapon)) +
            " hashFrame: " + std::to_string(control.FrameByte()));
    } else {
        // A code without a description is only worth a warning: the walk goes on, and its result
        // does not change.
        sink_(LogLevel::Warn, "Skipping subCode " + std::to_string(code) +
                                  " subSize: " + std::to_string(payload.Available()));
    }
}

}  // namespace grindle
