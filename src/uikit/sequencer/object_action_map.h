#pragma once

#include <set>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/tweens/sequence.h"

namespace grindle {

// What puts the targets of a sequencer into a certain state: at most one action for each property
// of an object. The first that is given stays, so of several actions that move the same thing the
// earliest decides.
class ObjectActionMap {
  public:
    // Whether an object has an action for a property; tags are the names of those.
    bool HasTag(const Live* object, std::string_view tag) const {
        return tags_.contains({object, tag});
    }
    void SetTagAction(const Live* object, std::string_view tag, Tween::Action action);
    void Clear();

    // Runs the actions in the order in which they were given.
    void InvokeActions() const;
    // Lets the actions run whenever the sequence begins a pass.
    void PrependActions(Sequence& sequence) const;

  private:
    std::set<std::pair<const Live*, std::string_view>> tags_;
    std::vector<Tween::Action> actions_;
};

}  // namespace grindle
