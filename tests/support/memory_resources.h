#pragma once

#include <map>
#include <string>

#include "foundation/platform/resource_store.h"

namespace grindle {

// Packaged resources as a test writes them.
class MemoryResources : public ResourceStore {
  public:
    std::map<std::string, std::string, std::less<>> texts;

    std::optional<std::vector<uint8_t>> Read(std::string_view key) const override {
        const auto found = texts.find(key);
        if (found == texts.end()) return std::nullopt;
        return std::vector<uint8_t>(found->second.begin(), found->second.end());
    }
};

}  // namespace grindle
