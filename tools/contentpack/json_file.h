#pragma once

#include <rapidjson/document.h>

#include <filesystem>

namespace grindle {

// Reads a JSON file, which may have comments. Throws with the line that cannot be read.
rapidjson::Document ReadJson(const std::filesystem::path& file);

}  // namespace grindle
