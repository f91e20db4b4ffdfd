#pragma once

#include <rapidjson/document.h>

#include <filesystem>

namespace grindle {

// A file that holds no records, with comments. Throws with the line that cannot be read.
rapidjson::Document ReadJson(const std::filesystem::path& file);

}  // namespace grindle
