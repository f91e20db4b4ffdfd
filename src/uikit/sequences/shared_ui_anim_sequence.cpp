/*
 * Gives an object its own copy of a prototype's sequence and aims the copied steps at objects of
 * its screen. AnimSequence makes that copy once, on waking or when first needed, and triggering
 * and StopAutoTriggers go through it.
 */
#include "uikit/sequences/shared_ui_anim_sequence.h"

#include <algorithm>

#include "engine/frame/engine.h"
#include "foundation/logging/logger.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

UIAnimSequence* SharedUIAnimSequence::Borrow(SceneObject& object,
                                             const SharedUIAnimSequenceSource* source) {
    if (!source) return nullptr;
    auto& copy = object.Add<SharedUIAnimSequence>();
    // SourcePrototype is still null while Add runs, so waking in there makes no copy; the explicit
    // call below does.
    copy.SourcePrototype = &source->Object();
    return copy.AnimSequence();
}

UIAnimSequence* SharedUIAnimSequence::AnimSequence() {
    // A failed try leaves nothing behind, so a prototype that is set later still works.
    if (animSequence_ || !SourcePrototype || !SourcePrototype->Get<UIAnimSequence>() ||
        !SourcePrototype->Get<SharedUIAnimSequenceSource>()) {
        return animSequence_;
    }
    std::unique_ptr<SceneObject> tree = SourcePrototype->Copy();
    tree->SetActive(false);  // nothing may start before it aims at the right objects
    SceneObject& copy = GetEngine().Place(std::move(tree), &Object());
    copy.transform.SetLocal({});
    animSequence_ = copy.Get<UIAnimSequence>();
    for (UIAnimSequenceStep& step : animSequence_->Steps) {
        if (!step.TargetObject) continue;
        step.TargetObject = LocalOf(*step.TargetObject, *copy.Get<SharedUIAnimSequenceSource>());
    }
    // The copy is still switched off here; triggering it switches it on if ActivateOnBegin is set.
    return animSequence_;
}

SceneObject* SharedUIAnimSequence::LocalOf(SceneObject& target,
                                           const SharedUIAnimSequenceSource& copy) {
    if (&target == &copy.Object()) return LocalRoot ? LocalRoot : &Object();
    if (LocalTargets.empty()) return &target;
    const auto& sources = copy.SourceTargets;
    const auto found = std::find(sources.begin(), sources.end(), &target);
    // The position in SourceTargets picks the local object: with three sources and two locals, the
    // second source gives index 1 and the second local. The third gives 2, which is out of range,
    // and an unlisted target gives -1; both log a warning and keep the step's target.
    const auto index = found == sources.end() ? -1 : found - sources.begin();
    const bool known = index >= 0 && index < std::ssize(LocalTargets);
    SceneObject* local = known ? LocalTargets[static_cast<size_t>(index)] : nullptr;
    if (local) return local;
    const std::string problem = known ? "is null for index " : "index out of range ";
    Logger::Warn("SharedUIAnimSequenceTarget local target " + problem + std::to_string(index) +
                     " source obj: " + GetHierarchicalPath(target),
                 target);
    return &target;
}

UIAnimSequence::SequencePtr SharedUIAnimSequence::OnTriggerSequence() {
    UIAnimSequence* sequence = AnimSequence();
    return sequence ? sequence->OnTriggerSequence() : nullptr;
}

void SharedUIAnimSequence::StopAutoTriggers() {
    if (UIAnimSequence* sequence = AnimSequence()) {
        sequence->ActivationStyle = ActivationStyles::None;
    }
}

}  // namespace grindle
