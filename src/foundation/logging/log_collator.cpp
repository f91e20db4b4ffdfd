/*
 * Builds one text report from a list of log lines that are ordered oldest first. GetFullLog puts
 * three filtered digests before the chronological list, and Collate sets a message above it all.
 * Section makes each digest by walking the lines backwards, so a repeated message shows the time
 * of its newest occurrence.
 */
#include "foundation/logging/log_collator.h"

#include <ranges>
#include <unordered_set>

#include "foundation/time/time_form.h"

namespace grindle {
namespace {

std::string BoldTime(const ConsoleLog& log) {
    return "<b>" + UtcText("%I:%M:%S.%L", log.time) + "</b>";
}

std::string Line(const ConsoleLog& log) {
    return BoldTime(log) + " - " + log.channel + " " + std::string(NameOf(log.level)) + " " +
           log.message + "\n";
}

// The logs that are wanted, newest first, without those whose message stands there already.
template <class Wanted>
std::string Section(std::string_view title, std::span<const ConsoleLog> logs, bool stackTraces,
                    Wanted wanted) {
    std::string lines;
    // The views point into the messages of logs, which must stay unchanged while this runs.
    std::unordered_set<std::string_view> known;
    for (const ConsoleLog& log : logs | std::views::reverse) {
        // The filter comes first: a line that is not wanted must not mark its message as known, or
        // a wanted one with the same text would be lost.
        if (!wanted(log) || !known.insert(log.message).second) continue;
        lines += BoldTime(log) + " " + log.message + "\n";
        if (stackTraces && !log.stackTrace.empty()) lines += log.stackTrace + "\n";
    }
    return lines.empty() ? "" : std::string(title) + ": \n" + lines + "\n\n\n";
}

}  // namespace

std::string_view NameOf(ConsoleLevel level) {
    constexpr std::string_view kNames[] = {"Debug", "Info", "Warn", "Error", "Fatal"};
    // The names stand in the order of the enum, so a new level needs its name at the same place.
    return kNames[static_cast<size_t>(level)];
}

std::string LogCollator::GetFullLog(std::span<const ConsoleLog> logs,
                                    std::string_view commsLogChannel, bool forLogstash) {
    constexpr size_t kLinesForLogstash = 199;
    std::string text =
        Section("ERRORS", logs, true,
                [](const ConsoleLog& log) { return log.level >= ConsoleLevel::Error; }) +
        Section("WARNINGS", logs, false,
                [](const ConsoleLog& log) { return log.level == ConsoleLevel::Warn; }) +
        Section("COMMS TIMELINE", logs, false, [=](const ConsoleLog& log) {
            // An error stands here whatever its channel, so it can appear in two digests.
            return log.level == ConsoleLevel::Error || log.channel == commsLogChannel;
        });
    text += "FULL LOG:\n\n";
    // With 250 lines the list drops the oldest 51, while the digests above still draw on all 250.
    // The size check also keeps last() within its precondition.
    const bool cut = forLogstash && logs.size() > kLinesForLogstash;
    for (const ConsoleLog& log : cut ? logs.last(kLinesForLogstash) : logs) text += Line(log);
    return text;
}

std::string LogCollator::Collate(std::string_view message, std::span<const ConsoleLog> logs,
                                 std::string_view commsLogChannel) {
    return std::string(message) + "\n\n\n" + GetFullLog(logs, commsLogChannel, true);
}

}  // namespace grindle
