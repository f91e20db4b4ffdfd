#pragma once

#include <filesystem>
#include <fstream>
#include <sstream>
#include <string>

namespace grindle {

// The text of all files in a folder that end so, for tests that ask whether anything names a field
// or a setting.
inline std::string ReadSources(const std::filesystem::path& folder, std::string_view ending) {
    std::ostringstream text;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (file.path().extension() == ending) text << std::ifstream(file.path()).rdbuf();
    }
    return text.str();
}

}  // namespace grindle
