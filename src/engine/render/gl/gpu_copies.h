#pragma once

#include <unordered_map>
#include <utility>

#include "foundation/core/live.h"

namespace grindle {

// What the GPU holds of objects in memory, each for as long as its original exists.
template <class Original, class Copy>
class GpuCopies {
  public:
    // Makes the copy where there is none yet.
    template <class Make>
    Copy& Of(const Original& original, Make make) {
        auto found = copies_.find(&original);
        if (found != copies_.end() && !found->second.life.Alive()) {  // at an old one's address
            copies_.erase(found);
            found = copies_.end();
        }
        if (found == copies_.end()) {
            found = copies_.emplace(&original, Entry{original.Life(), make()}).first;
        }
        return found->second.copy;
    }

    void DropTheDead() {
        std::erase_if(copies_, [](const auto& entry) { return !entry.second.life.Alive(); });
    }

  private:
    struct Entry {
        LifeFlag life;
        Copy copy;
    };
    std::unordered_map<const Original*, Entry> copies_;
};

}  // namespace grindle
