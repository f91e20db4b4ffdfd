/*
 * Joins the values of a log call into one message and records where the notable ones stand, so
 * that the console can style them later. SetMessage stores each mark as offsets into the text.
 * Markup copies what lies between the marks unchanged, so it needs them sorted and without
 * overlap.
 */
#include "foundation/logging/console_log.h"

#include "foundation/logging/log_text.h"
#include "foundation/text/markup.h"

namespace grindle {

// The message's text is the same that Logger::GetStringOf makes of the values.
void ConsoleLog::SetMessage(std::span<const LogValue> values) {
    constexpr size_t kUsualLength = 120;
    message.reserve(kUsualLength);
    for (const LogValue& value : values) {
        if (&value != &values.front()) message += ' ';
        // Taken after the blank, so that a mark covers the value alone.
        const size_t begin = message.size();
        AppendText(value, message);
        const auto mark = [&](LogMark::Kind kind) {
            marks.push_back(
                {static_cast<uint32_t>(begin), static_cast<uint32_t>(message.size()), kind});
        };
        if (const auto* object = std::get_if<LogValue::Object>(&value.Get())) {
            if (object->live) references.push_back(object->live);
            mark(LogMark::Kind::Object);
        } else if (!value.Text() && begin < message.size()) {
            mark(LogMark::Kind::Number);
        } else if (!value.IsLiteral() && message.find('<', begin) != message.npos) {
            mark(LogMark::Kind::Text);
        }
    }
}

std::string ConsoleLog::Markup() const {
    std::string text;
    size_t done = 0;
    // For "Loaded 12 levels" the Number mark is 7 to 9: "Loaded " is copied, "12" is wrapped, and
    // copying resumes at 9.
    for (const auto& [begin, end, kind] : marks) {
        text.append(message, done, begin - done);
        const std::string value =
            EscapeMarkup(std::string_view(message).substr(begin, end - begin));
        if (kind == LogMark::Kind::Text) text += value;
        if (kind == LogMark::Kind::Number) text += "<i><b>" + value + "</b></i>";
        if (kind == LogMark::Kind::Object) text += "{<color=#ff8800ff>" + value + "</color>}";
        done = end;
    }
    return text.append(message, done);
}

}  // namespace grindle
