#pragma once

#include <filesystem>

namespace grindle {

// Keeps a file that could not be read, or not wholly, under another name beside it, as something
// new will take its own. Returns that name. Both throw a FileError when it cannot be done.
std::filesystem::path SetAside(const std::filesystem::path& file);
std::filesystem::path CopyAside(const std::filesystem::path& file);

}  // namespace grindle
