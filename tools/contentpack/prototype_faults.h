#pragma once

#include <filesystem>
#include <set>
#include <string>
#include <vector>

namespace grindle {

// The parts of all prototypes: bones, and whatever else hangs below something.
std::set<std::string> ListParts(const std::filesystem::path& prototypes);

// The prototypes that show something: a mesh or particles, of their own or of what they extend.
std::set<std::string> ListModels(const std::filesystem::path& prototypes);

// The names that prototypes may refer to.
struct PrototypeNames {
    std::set<std::string> texts;
    std::set<std::string> icons;
    std::set<std::string> parts;
};

// Names in the prototypes, or in the animations, that are not there: players would see ids and
// white squares, or a hat that stays behind. Each fault with its file.
std::vector<std::string> FindPrototypeFaults(const std::filesystem::path& folder,
                                             const PrototypeNames& names);

}  // namespace grindle
