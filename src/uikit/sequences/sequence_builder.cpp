#include "uikit/sequences/sequence_builder.h"

#include <algorithm>

#include "engine/frame/engine.h"
#include "engine/render/stage/particle_system.h"
#include "engine/tweens/properties.h"
#include "engine/tweens/wobble.h"
#include "engine/ui/graphics/ui_image.h"
#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

using Type = SequenceTypes;

void SequenceBuilder::Add(const UIAnimSequenceStep& step, const StepStart& start,
                          double startTime) {
    step_ = &step;
    start_ = &start;
    tweens_ = 0;
    if (step.TargetObject) {
        Prepare();
        AddActions(startTime + step.Delay);
        AddTweens();
    }
    if (step.Has(Type::Wait)) AddTween(Interval(step.Duration), false);
}

glm::vec3 SequenceBuilder::FlyWay() const {
    static constexpr glm::vec3 kWays[] = {{-1, 0, 0}, {1, 0, 0}, {0, 1, 0}, {0, -1, 0}};
    return kWays[static_cast<size_t>(step_->FlyTarget)] * step_->TravelDistance;
}

// --- The start state

// The first step that moves a thing says where that begins.
bool SequenceBuilder::IsFirst(const void* object, Prepared what) {
    const std::pair entry(object, what);
    if (std::find(prepared_.begin(), prepared_.end(), entry) != prepared_.end()) return false;
    prepared_.push_back(entry);
    return true;
}

template <class T>
void SequenceBuilder::PrepareValue(Prepared what, Property<T> property, T value) {
    if (!IsFirst(property.owner, what)) return;
    sequence_.onStart.push_back([property = std::move(property), value] { property.set(value); });
}

void SequenceBuilder::PrepareActive(bool active) {
    SceneObject* target = step_->TargetObject;
    if (!IsFirst(target, Prepared::Active)) return;
    sequence_.onComplete.push_back([target = Weak<SceneObject>(target), active] {
        if (target) target->SetActive(active);
    });
}

void SequenceBuilder::Prepare() {
    SceneObject& target = *step_->TargetObject;
    if (step_->Has(Type::Appear)) PrepareActive(false);
    if (step_->Has(Type::Disappear)) PrepareActive(true);
    if (step_->Has(Type::Fade)) {
        for (const StepStart::Faded& faded : start_->alphas) {
            if (ComesIn()) PrepareValue(Prepared::Alpha, faded.property, step_->Alpha);
        }
    }
    const Property<glm::vec3> place = StepPlaceOf(target);
    if (step_->Has(Type::Fly)) {
        PrepareValue(Prepared::Position, place, ComesIn() ? place.get() + FlyWay() : place.get());
    }
    if (step_->Has(Type::Move) && step_->MoveTarget) {
        PrepareValue(Prepared::Position, place,
                     ComesIn() ? StepPlaceOf(*step_->MoveTarget).get() : place.get());
    }
    if (step_->Has(Type::Scale)) {
        const Property<glm::vec3> scale = ScaleOf(target);
        PrepareValue(Prepared::Scale, scale, ComesIn() ? step_->Scale : scale.get());
    }
    if (step_->Has(Type::Rotate)) {
        const Property<Turn> turn = TurnOf(target);
        PrepareValue(Prepared::Rotation, turn, ComesIn() ? Turn{step_->Rotation} : turn.get());
    }
}

// --- What happens at a moment

void SequenceBuilder::AddActions(double time) {
    const Weak<SceneObject> target = step_->TargetObject;
    const auto at = [&](Type type, auto action) {
        if (!step_->Has(type)) return;
        sequence_.Insert(time, [target, action] {
            if (target) action(*target.Get());
        });
    };
    at(Type::Appear, [](SceneObject& object) { object.SetActive(true); });
    at(Type::Disappear, [](SceneObject& object) { object.SetActive(false); });
    at(Type::ResetPosition,
       [place = start_->position](SceneObject& object) { StepPlaceOf(object).set(place); });
    at(Type::ResetRotation,
       [turn = start_->rotation](SceneObject& object) { TurnOf(object).set(turn); });
    at(Type::ResetScale,
       [scale = start_->scale](SceneObject& object) { object.transform.SetLocalScale(scale); });
    at(Type::Sequence, [tag = step_->SequenceTag](SceneObject& object) {
        UIAnimSequence::PlaySequence(object, tag);
    });
    at(Type::Particle, [withChildren = step_->IncludeChildren](SceneObject& object) {
        if (auto* particles = object.FindFirst<ParticleSystem>()) particles->Play(withChildren);
    });
    at(Type::Sound, [sound = step_->SoundEvent, &engine = engine_](SceneObject& object) {
        engine.audio.Post(sound, &object);
    });
}

// --- What takes time

TweenSettings SequenceBuilder::Settings() const {
    TweenSettings settings{.seconds = step_->Duration, .ease = step_->Ease};
    if (step_->Loop && step_->LoopSettings.LoopCount >= 2) {
        settings.loops = {step_->LoopSettings.LoopCount, step_->LoopSettings.LoopType};
    }
    return settings;
}

// The first one of a step comes after its delay, and the others together with it.
void SequenceBuilder::AddTween(TweenPtr tween, bool hasEase) {
    if (!hasEase) tween->settings.ease = Ease::OutQuad;
    const bool joins = tweens_ > 0 || step_->ContinueType == FlowTypes::StartWithPrevious;
    if (tweens_++ == 0) tween->settings.delay = step_->Delay;
    if (joins) {
        sequence_.Join(std::move(tween));
    } else {
        sequence_.Append(std::move(tween));
    }
}

template <class T>
void SequenceBuilder::AddWay(const Property<T>& property, T away, T home) {
    if (!ComesIn()) std::swap(away, home);
    AddTween(FromTo(property, away, home, Settings()));
}

void SequenceBuilder::AddTweens() {
    SceneObject& target = *step_->TargetObject;
    if (step_->Has(Type::Fade)) {
        for (const StepStart::Faded& faded : start_->alphas) {
            AddWay(faded.property, step_->Alpha, faded.alpha);
        }
    }
    const Property<glm::vec3> place = StepPlaceOf(target);
    if (step_->Has(Type::Fly)) AddWay(place, start_->position + FlyWay(), start_->position);
    if (step_->Has(Type::Move)) {
        SceneObject* other = step_->MoveTarget;
        AddWay(place, other ? StepPlaceOf(*other).get() : glm::vec3(0), start_->position);
    }
    if (step_->Has(Type::Scale)) AddWay(ScaleOf(target), step_->Scale, start_->scale);
    if (step_->Has(Type::Rotate)) AddWay(TurnOf(target), Turn{step_->Rotation}, start_->rotation);
    AddSwing();
    if (step_->Has(Type::FillImage)) AddFill();
}

void SequenceBuilder::AddSwing() {
    SceneObject& target = *step_->TargetObject;
    const Property<glm::vec3> property =
        step_->ControlType == ControlTypes::Position ? StepPlaceOf(target)
        : step_->ControlType == ControlTypes::Scale  ? ScaleOf(target)
                                                     : AnglesOf(target);
    if (step_->Has(Type::Shake)) {
        AddTween(Shake(property, glm::vec3(step_->Strength), step_->Vibrato, step_->Randomness,
                       Settings()));
    }
    if (step_->Has(Type::Punch)) {
        AddTween(Punch(property, step_->Punch, step_->Vibrato,
                       static_cast<float>(step_->Elasticity), Settings()));
    }
}

void SequenceBuilder::AddFill() {
    auto* image = step_->TargetObject->Get<UiImage>();
    if (!image) return;
    if (step_->FillOrigin >= 0) {
        Fill fill = image->GetFill();
        fill.origin = step_->FillOrigin;
        image->SetFill(fill);
    }
    const float filled = image->FillAmount();
    if (ComesIn()) image->SetFillAmount(step_->FillAmount);
    const auto property = PropertyOf<&UiImage::FillAmount, &UiImage::SetFillAmount>(image);
    AddTween(FromTo(property, ComesIn() ? step_->FillAmount : filled,
                    ComesIn() ? filled : step_->FillAmount, Settings()),
             false);
}

}  // namespace grindle
