#pragma once

#include <filesystem>
#include <map>
#include <span>
#include <string>

#include "foundation/platform/resource_store.h"

namespace grindle {

// The resources that a build packed into one file: first a line for each with its size and key, an
// empty line, and then all contents in the same order.
class PackedResources : public ResourceStore {
  public:
    // The resources beside the running program, or above its folder, where a build leaves them.
    PackedResources();
    // Reads a file of resources. Throws an Error when it is missing or damaged.
    explicit PackedResources(const std::filesystem::path& file);

    std::optional<std::vector<uint8_t>> Read(std::string_view key) const override;
    // The keys of all resources in a folder, for tools; without the folder's name.
    std::vector<std::string> KeysIn(std::string_view folder) const;

  private:
    std::vector<uint8_t> file_;
    std::map<std::string_view, std::span<const uint8_t>> resources_;
};

// The content of a file of packed resources. No key may have a line break.
std::vector<uint8_t> PackResources(
    const std::map<std::string, std::vector<uint8_t>, std::less<>>& resources);

}  // namespace grindle
