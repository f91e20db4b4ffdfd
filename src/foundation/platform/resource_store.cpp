/*
 * Turns the bytes of a required resource into text unchanged, and throws an Error naming the key
 * when Read finds nothing.
 */
#include "foundation/platform/resource_store.h"

#include "foundation/core/errors.h"

namespace grindle {

std::string ResourceStore::ReadText(std::string_view key) const {
    const auto bytes = Read(key);
    if (!bytes) throw Error("There is no resource " + std::string(key) + ".");
    return std::string(bytes->begin(), bytes->end());
}

}  // namespace grindle
