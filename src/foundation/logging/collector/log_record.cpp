/*
 * Turns one message and its fields into a JSON object on a single line, through a writer that
 * fills a buffer in memory. The message, the field names and the text values all go through the
 * same UTF-8 repair, but only text values are cut to the length limit.
 */
#include "foundation/logging/collector/log_record.h"

#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include "foundation/text/unicode.h"

namespace grindle {
namespace {

using Writer = rapidjson::Writer<rapidjson::StringBuffer>;

void WriteText(Writer& writer, std::string_view text) {
    const std::string valid = ToUtf8(ToUtf16(text));  // bytes from outside may be no text at all
    writer.String(valid.data(), static_cast<rapidjson::SizeType>(valid.size()));
}

void WriteValue(Writer& writer, const LogValue& value, size_t maxLength) {
    if (const std::optional<std::string_view> text = value.Text()) {
        WriteText(writer, FirstUnits(*text, maxLength));
    } else if (const bool* flag = std::get_if<bool>(&value.Get())) {
        writer.Bool(*flag);
    } else {
        // JSON knows neither infinity nor the result of 0 / 0.
        const std::string number = value.ToString();
        // The usual spellings "inf", "-inf" and "nan" each contain an i or an n, which no finite
        // decimal number does, not even one like 1e+20. Numbers are written raw, so such a word
        // would break the whole line.
        const bool finite = !number.empty() && number.find_first_of("in") == std::string::npos;
        finite ? writer.RawValue(number.data(), number.size(), rapidjson::kNumberType)
               : writer.Null();
    }
}

}  // namespace

std::string ToRecord(std::string_view message, const LogFields& fields, size_t maxFieldLength) {
    rapidjson::StringBuffer buffer;
    Writer writer(buffer);
    writer.StartObject();
    writer.Key("@message");
    WriteText(writer, message);
    writer.Key("@fields");
    writer.StartObject();
    for (const auto& [name, value] : fields) {
        // The writer takes strings and values in turn inside an object, so a name written as a
        // string becomes the key.
        WriteText(writer, name);
        WriteValue(writer, value, maxFieldLength);
    }
    writer.EndObject();
    writer.EndObject();
    // Line breaks inside texts are escaped by the writer, so this one alone ends the record.
    return std::string(buffer.GetString(), buffer.GetSize()) + "\n";
}

}  // namespace grindle
