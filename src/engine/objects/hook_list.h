#pragma once

#include <vector>

#include "engine/objects/component.h"

namespace grindle {

// The components that wait for one hook, in the order in which they joined. Components may join and
// leave while the list is run.
class HookList {
  public:
    // Each list has a place of its own in every component.
    explicit HookList(size_t place) : place_(place) {}

    void Add(Component& component);
    void Remove(Component& component);

    // Visits the components that were there when the visit began.
    template <class Visit>
    void Run(Visit visit) {
        for (size_t i = 0, count = components_.size(); i < count; ++i) {
            if (components_[i]) visit(*components_[i]);
        }
        if (gaps_) CloseGaps();
    }
    // Empties the list from the front, those included that join meanwhile.
    template <class Visit>
    void TakeAll(Visit visit) {
        for (size_t i = 0; i < components_.size(); ++i) {
            Component* component = components_[i];
            if (!component) continue;
            Remove(*component);
            visit(*component);
        }
        CloseGaps();
    }

  private:
    void CloseGaps();

    std::vector<Component*> components_;  // null where one has left
    size_t place_;
    bool gaps_ = false;
};

}  // namespace grindle
