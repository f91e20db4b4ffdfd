/*
 * Parses a whole JSON file at once and turns the parser's byte offset into a line number for the
 * error.
 */
#include "json_file.h"

#include <rapidjson/error/en.h>

#include <algorithm>

#include "foundation/core/errors.h"
#include "sources.h"

namespace grindle {

rapidjson::Document ReadJson(const std::filesystem::path& file) {
    const std::string text = ReadText(file);
    rapidjson::Document read;
    read.Parse<rapidjson::kParseCommentsFlag>(text.c_str());
    if (!read.HasParseError()) return read;
    // Line breaks before the fault, plus one, give its line; the offset is held within the text.
    const auto at = text.begin() + static_cast<long>(std::min(read.GetErrorOffset(), text.size()));
    throw Error(file.string() + ", line " + std::to_string(1 + std::count(text.begin(), at, '\n')) +
                ": " + rapidjson::GetParseError_En(read.GetParseError()));
}

}  // namespace grindle
