#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace grindle {

// What was packaged with the program: built-in databases, saves and the like.
//
// Keys may come from downloaded data. They are looked up exactly, in an index of what was packaged,
// and never become part of a file path.
class ResourceStore {
  public:
    virtual ~ResourceStore() = default;
    // The whole resource with that key, or nothing where there is none.
    virtual std::optional<std::vector<uint8_t>> Read(std::string_view key) const = 0;
    // The text of a resource that has to be there.
    std::string ReadText(std::string_view key) const;
};

}  // namespace grindle
