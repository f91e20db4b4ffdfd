/*
 * Keeps the list of registered action kinds, makes and copies actions by their kinds, and gives
 * actions access to their step. Reading and copying produce actions without a step, so Initialise
 * must run before Target, Sequencer or StepSettings is used.
 */
#include "uikit/sequencer/ui_anim_action.h"

#include <algorithm>

#include "uikit/sequencer/ui_anim_sequencer_step.h"

namespace grindle {

void UIAnimAction::Register(const UIAnimActionKind& kind) {
    auto& kinds = Kinds();
    if (std::find(kinds.begin(), kinds.end(), &kind) == kinds.end()) kinds.push_back(&kind);
}

std::vector<const UIAnimActionKind*>& UIAnimAction::Kinds() {
    // A local static exists from the first call, so kinds can register while other globals are
    // still being built.
    static std::vector<const UIAnimActionKind*> kinds;
    return kinds;
}

SceneObject* UIAnimAction::Target() const {
    return step_->Target;
}

UIAnimSequencer& UIAnimAction::Sequencer() const {
    return *step_->Sequencer;
}

TweenSettings UIAnimAction::StepSettings(const EaseSettings& ease) const {
    TweenSettings settings{.seconds = step_->Duration, .delay = step_->Delay};
    settings.ease = ease.Ease;
    settings.curve = ease.Curve;
    const LoopSettings& loops = step_->LoopSettings;
    if (loops.Enabled) settings.loops = {loops.LoopCount, loops.LoopType};
    return settings;
}

void UIAnimAction::InsertCallback(double time, Sequence& sequence, Tween::Action callback) const {
    // A callback has no delay setting as a tween has, so the step's delay is added to its time.
    sequence.Insert(time + step_->Delay, std::move(callback));
}

void CopyValue(const std::shared_ptr<UIAnimAction>& from, std::shared_ptr<UIAnimAction>& to) {
    to = from->kind_->make();
    for (const auto& field : from->kind_->fields) {
        field.type->copy(field.address(*from), field.address(*to));
    }
}

void ReadValue(const AuthoredValue& from, std::vector<std::shared_ptr<UIAnimAction>>& to) {
    to.clear();
    size_t known = 0;
    for (const UIAnimActionKind* kind : UIAnimAction::Kinds()) {
        const auto authored = from.Find(kind->name);
        if (!authored) continue;
        ++known;
        to.push_back(kind->make());
        ReadFields(*authored, kind->fields, *to.back());
    }
    // Two members of which one is registered give 1 against 2, so the unknown name fails.
    if (known != from.Members().size()) from.Fail("it names an action that does not exist");
}

}  // namespace grindle
