/*
 * Keeps and runs the actions that set properties of objects, with the set of tags deciding what
 * enters the list.
 */
#include "uikit/sequencer/object_action_map.h"

namespace grindle {

void ObjectActionMap::SetTagAction(const Live* object, std::string_view tag, Tween::Action action) {
    // When the pair is already there, emplace inserts nothing and the later action is dropped.
    if (tags_.emplace(object, tag).second) actions_.push_back(std::move(action));
}

void ObjectActionMap::Clear() {
    tags_.clear();
    actions_.clear();
}

void ObjectActionMap::InvokeActions() const {
    const std::vector<Tween::Action> actions = actions_;  // they may clean or rebuild the sequencer
    for (const Tween::Action& action : actions) action();
}

void ObjectActionMap::PrependActions(Sequence& sequence) const {
    for (const Tween::Action& action : actions_) sequence.Insert(0, action);
}

}  // namespace grindle
