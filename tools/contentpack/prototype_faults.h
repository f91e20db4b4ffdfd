#pragma once

#include <filesystem>
#include <set>
#include <string>
#include <vector>

namespace grindle {

// Texts and icons that prototypes name and that are not there: players would see their ids, or white
// squares. Each fault with its file.
std::vector<std::string> FindPrototypeFaults(const std::filesystem::path& folder,
                                             const std::set<std::string>& texts,
                                             const std::set<std::string>& icons);

}  // namespace grindle
