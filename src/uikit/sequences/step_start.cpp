/*
 * Notes how a step's target stands, is turned and scaled and, if it fades, its alphas.
 * SequenceBuilder takes these values as ends of its tweens, and Restore writes them back.
 */
#include "uikit/sequences/step_start.h"

#include "engine/tweens/properties.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/graphic.h"

namespace grindle {

namespace {

std::vector<StepStart::Alpha> AlphasOf(const SceneObject& target, bool withChildren) {
    // A canvas group is noted alone, whatever withChildren says; graphics are searched only
    // without one.
    if (auto* group = target.Get<CanvasGroup>()) return {{AlphaOf(*group), group->alpha}};
    std::vector<Graphic*> graphics;
    if (withChildren) {
        target.FindAll(graphics, SceneObject::Search::All);
    } else if (auto* own = target.Get<Graphic>()) {
        graphics = {own};
    }
    std::vector<StepStart::Alpha> alphas;
    for (Graphic* graphic : graphics) alphas.push_back({AlphaOf(*graphic), graphic->Alpha()});
    return alphas;
}

}  // namespace

StepStart::StepStart(const UIAnimSequenceStep& step)
    : target(step.TargetObject), moveTarget(step.MoveTarget) {
    // Without a target the defaults stay, and Restore does nothing.
    if (!target) return;
    position = StandOf(*target.Get()).get();
    rotation = AnglesOf(*target.Get()).get();
    scale = ScaleOf(*target.Get()).get();
    if (step.Does(SequenceTypes::Fade)) alphas = AlphasOf(*target.Get(), step.IncludeChildren);
}

void StepStart::Restore() const {
    if (!target) return;
    StandOf(*target.Get()).set(position);
    AnglesOf(*target.Get()).set(rotation);
    ScaleOf(*target.Get()).set(scale);
    for (const Alpha& alpha : alphas) {
        // Graphics may be destroyed between noting and restoring, so life is asked before the
        // property reaches its owner.
        if (alpha.life.Alive()) alpha.property.set(alpha.value);
    }
}

}  // namespace grindle
