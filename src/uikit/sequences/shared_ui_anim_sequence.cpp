#include "uikit/sequences/shared_ui_anim_sequence.h"

#include <algorithm>

#include "engine/frame/engine.h"
#include "foundation/logging/logger.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

UIAnimSequence* SharedUIAnimSequence::AnimSequence() {
    if (sequence_ || !SourcePrototype || !SourcePrototype->Get<UIAnimSequence>() ||
        !SourcePrototype->Get<SharedUIAnimSequenceSource>()) {
        return sequence_;
    }
    std::unique_ptr<SceneObject> copy = SourcePrototype->Copy();
    copy->SetActive(false);  // nothing in it starts before it is aimed
    sequence_ = copy->Get<UIAnimSequence>();
    const auto& standIns = copy->Get<SharedUIAnimSequenceSource>()->SourceTargets;
    for (UIAnimSequenceStep& step : sequence_->Steps) Aim(step, *copy, standIns);
    SetParentLocal(GetEngine().Place(std::move(copy), &Object()), Object());
    return sequence_;
}

void SharedUIAnimSequence::Aim(UIAnimSequenceStep& step, const SceneObject& copy,
                               const std::vector<SceneObject*>& standIns) {
    if (!step.TargetObject) return;
    if (step.TargetObject == &copy) {
        step.TargetObject = LocalRoot ? LocalRoot : &Object();
        return;
    }
    if (LocalTargets.empty()) return;
    const auto found = std::find(standIns.begin(), standIns.end(), step.TargetObject);
    const auto index = static_cast<size_t>(found - standIns.begin());
    if (found != standIns.end() && index < LocalTargets.size() && LocalTargets[index]) {
        step.TargetObject = LocalTargets[index];
        return;
    }
    Logger::Warn("SharedUIAnimSequence has no target for " +
                 GetHierarchicalPath(*step.TargetObject));
}

std::shared_ptr<Sequence> SharedUIAnimSequence::OnTriggerSequence() {
    UIAnimSequence* sequence = AnimSequence();
    return sequence ? sequence->OnTriggerSequence() : nullptr;
}

void SharedUIAnimSequence::StopAutoTriggers() {
    if (UIAnimSequence* sequence = AnimSequence()) {
        sequence->ActivationStyle = ActivationStyles::None;
    }
}

}  // namespace grindle
