#include "uikit/sequences/step_start.h"

#include "engine/math/rotation.h"
#include "engine/tweens/properties.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/graphic.h"
#include "engine/ui/ui_rect.h"

namespace grindle {

Property<glm::vec3> StepPlaceOf(SceneObject& object) {
    auto* rect = object.Get<UiRect>();
    return rect ? AnchoredPlace3DOf(*rect) : PlaceOf(object);
}

StepStart::StepStart(const UIAnimSequenceStep& step) : target_(step.TargetObject) {
    if (!target_) return;
    SceneObject& target = *step.TargetObject;
    position = StepPlaceOf(target).get();
    rotation = TurnOf(target).get();
    scale = target.transform.Local().scale;
    if (!step.Has(SequenceTypes::Fade)) return;
    const auto add = [this](auto& owner) {
        const Property<float> property = AlphaOf(owner);
        alphas.push_back({&owner, property, property.get()});
    };
    if (auto* group = target.Get<CanvasGroup>()) {
        add(*group);
        return;
    }
    std::vector<Graphic*> graphics;
    if (step.IncludeChildren) {
        target.FindAll(graphics, SceneObject::Search::All);
    } else if (auto* own = target.Get<Graphic>()) {
        graphics.push_back(own);
    }
    for (Graphic* graphic : graphics) add(*graphic);
}

void StepStart::Restore() const {
    if (!target_) return;
    StepPlaceOf(*target_.Get()).set(position);
    target_->transform.SetLocalRotation(FromEuler(rotation.degrees));
    target_->transform.SetLocalScale(scale);
    for (const Faded& faded : alphas) {
        if (faded.owner) faded.property.set(faded.alpha);
    }
}

}  // namespace grindle
