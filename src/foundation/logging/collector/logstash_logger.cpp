/*
 * Decides for each logged message whether it is sent, remembered or both. Messages at or above the
 * minimum level pass the repetition filter, get their fields and go to the sender; with a history
 * configured, every message is then kept as a line of text for later records to carry. The filter
 * and the history share one mutex, which is taken briefly for each.
 */
#include "foundation/logging/collector/logstash_logger.h"

#include "foundation/time/time_form.h"

namespace grindle {
namespace {

// "count=" in the source and the value 17 behind it become the record's field count with 17.
void ExtractExtraParameters(std::span<const LogValue> values, LogFields& fields) {
    // Stops one short of the end, since a name needs a value behind it. "Room full, count="
    // followed by 17 gives the field count with 17.
    for (size_t i = 0; i + 1 < values.size(); ++i) {
        if (!values[i].IsLiteral()) continue;
        std::string_view name = *values[i].Text();
        if (!name.ends_with('=')) continue;
        name.remove_suffix(1);
        name.remove_prefix(name.rfind(' ') + 1);  // or from the start
        // A name that is already present keeps its first value, so "level=" in a message cannot
        // replace the record's own level.
        if (!name.empty()) fields.try_emplace(std::string(name), values[i + 1]);
    }
}

}  // namespace

void LogstashLogger::Log(const LogMessage& message) {
    int64_t times = 0;
    // Messages below the level never reach the filter, so they do not interrupt a run of equal
    // errors.
    if (message.level >= settings_.MinErrorLevel) {
        const std::lock_guard lock(mutex_);
        times = repetitions_.Admit(message);
    }
    if (times == 0 && settings_.LogHistoryLength == 0) return;

    const std::string text = Logger::GetStringOf(message.values);
    if (times > 0) {
        LogFields fields;
        fields["channel"] = message.channel ? LogValue(*message.channel) : LogValue();
        fields["level"] = NameOf(message.level);
        if (times > 1) fields["repetitions"] = times;
        if (settings_.AutoExtractExtraParameters) ExtractExtraParameters(message.values, fields);
        SendWithStandardFields(text, std::move(fields), message.errorCode);
    }
    // Comes after the sending, so a record's history does not contain its own message. Messages
    // that the filter held back are remembered too.
    Remember(message, text);
}

void LogstashLogger::SendWithStandardFields(std::string_view message, LogFields fields,
                                            std::optional<int> errorCode) {
    const UtcTime now = SystemClock().UtcNow();
    fields["clientDate"] = LocalRoundTripText(now);
    fields["clientUtcDate"] = UtcRoundTripText(now);
    if (errorCode) fields["errorCode"] = std::to_string(*errorCode);
    // Runs after the fields above are set and may therefore overwrite them, but not the history,
    // which is filled in afterwards.
    if (settings_.ExtraFieldsPopulator) settings_.ExtraFieldsPopulator(fields);
    if (settings_.LogHistoryLength > 0) fields["previousLogMessages"] = PreviousLogMessages();
    sender_->Send(message, fields);
}

void LogstashLogger::Remember(const LogMessage& message, const std::string& text) {
    if (settings_.LogHistoryLength == 0) return;
    std::string line = UtcRoundTripText(SystemClock().UtcNow()) + "\t" +
                       std::string(NameOf(message.level)) + "\t" +
                       std::string(message.channel.value_or("")) + "\t" + text + "\n";
    const std::lock_guard lock(mutex_);
    history_.push_back(std::move(line));
    // One line is added at a time, so dropping one is enough to keep the limit.
    if (history_.size() > settings_.LogHistoryLength) history_.pop_front();
}

std::string LogstashLogger::PreviousLogMessages() {
    const std::lock_guard lock(mutex_);
    std::string lines;
    for (const std::string& line : history_) lines += line;
    return lines;
}

}  // namespace grindle
