/*
 * Turns steps, one Add at a time, into callbacks and tweens of one Sequence. Add runs a method for
 * each kind of thing the step does; these end in AddCallback, which places an action at an
 * absolute time, or in AddTween, which appends or joins a tween. AddWay and AddSwitch use
 * prepared_ to register a start or end action once for each owner and kind of state. Steps must be
 * added in playing order, as time_ and prepared_ carry over from one to the next.
 */
#include "uikit/sequences/sequence_builder.h"

#include "engine/animation/clip_player.h"
#include "engine/frame/engine.h"
#include "engine/render/stage/particle_system.h"
#include "engine/tweens/properties.h"
#include "engine/tweens/wobble.h"
#include "engine/ui/graphics/ui_image.h"
#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

namespace {

// The delay counts once, however often the step loops: a delay of 0.5, a duration of 2 and three
// loops make 0.5 + 3 * 2 = 6.5 seconds. A loop count below 1 is one pass.
double LengthOf(const UIAnimSequenceStep& step) {
    const int passes = step.Loop ? std::max(step.LoopSettings.LoopCount, 1) : 1;
    return step.Delay + passes * step.Duration;
}

glm::vec3 DirectionOf(FlyDirections direction) {
    // The rows follow the order of FlyDirections, whose values are the indices; change both
    // together.
    constexpr glm::vec3 kDirections[] = {{-1, 0, 0}, {1, 0, 0}, {0, 1, 0}, {0, -1, 0}};
    return kDirections[static_cast<size_t>(direction)];
}

}  // namespace

void SequenceBuilder::Add(UIAnimSequenceStep& step, const StepStart& start) {
    using Types = SequenceTypes;
    using B = SequenceBuilder;
    // What a step does at the same moment happens in this order.
    static constexpr std::pair<Types, void (B::*)()> kKinds[] = {
        {Types::Appear, &B::AddAppear},
        {Types::Disappear, &B::AddDisappear},
        {Types::ResetPosition, &B::AddResetPosition},
        {Types::ResetRotation, &B::AddResetRotation},
        {Types::ResetScale, &B::AddResetScale},
        {Types::Sequence, &B::AddSequence},
        {Types::Event, &B::AddEvent},
        {Types::Animation, &B::AddAnimation},
        {Types::Particle, &B::AddParticle},
        {Types::Fade, &B::AddFade},
        {Types::Fly, &B::AddFly},
        {Types::Move, &B::AddMove},
        {Types::Scale, &B::AddScale},
        {Types::Rotate, &B::AddRotate},
        {Types::Shake, &B::AddShake},
        {Types::Punch, &B::AddPunch},
        {Types::Wait, &B::AddWait},
        {Types::FillImage, &B::AddFillImage},
        {Types::Sound, &B::AddSound},
    };
    // This still reads the step before, so it must come ahead of the assignment below. The first
    // step has none before it and begins at 0; after steps of 1 and 2 seconds, a third that
    // follows them begins at 3.
    if (step_ && step.ContinueType == FlowTypes::StartAfterPrevious) time_ += LengthOf(*step_);
    step_ = &step;
    start_ = &start;
    target_ = start.target.Get();
    firstTween_ = true;

    // The whole list is compared, so only a lone Wait or a lone Event goes without a target.
    // Methods such as AddFly dereference target_ unchecked and rely on this.
    const bool needsTarget = step.SequenceType != std::vector{Types::Wait} &&
                             step.SequenceType != std::vector{Types::Event};
    if (needsTarget && !target_) return;
    // Going through the table instead of the step's list means that a kind listed twice is added
    // once, and that the authored order has no effect.
    for (const auto& [type, add] : kKinds) {
        if (step.Does(type)) (this->*add)();
    }
}

void SequenceBuilder::AddSwitch(bool active) {
    // The actions run long after start_ points to another step, so they keep the weak target
    // itself.
    const auto switchTo = [target = start_->target](bool on) {
        return [target, on] {
            if (target) target->SetActive(on);
        };
    };
    AddCallback(switchTo(active));
    // The first switch of a target decides how it ends: with Appear before Disappear, completion
    // switches it off, and the later step adds no second ending.
    if (prepared_.emplace(target_, Prepared::Active).second) {
        sequence_.onComplete.push_back(switchTo(!active));
    }
}

// The three resets go back to the values noted in StepStart, not to those the target has when the
// sequence is built or the callback runs.
void SequenceBuilder::AddResetPosition() {
    AddCallback(ActionToSet(StandOf(*target_), start_->position));
}
void SequenceBuilder::AddResetRotation() {
    AddCallback(ActionToSet(AnglesOf(*target_), start_->rotation));
}
void SequenceBuilder::AddResetScale() {
    AddCallback(ActionToSet(ScaleOf(*target_), start_->scale));
}

// What this starts plays on its own tween and adds nothing to the length of this sequence.
void SequenceBuilder::AddSequence() {
    AddCallback([target = start_->target, tag = step_->SequenceTag] {
        if (target) UIAnimSequence::PlaySequence(*target.Get(), tag);
    });
}

void SequenceBuilder::AddEvent() {
    // The event stays inside the step, so it is held weakly: once the step is gone, the callback
    // does nothing.
    AddCallback([event = Weak(&step_->Event)] {
        if (event) event->Raise();
    });
}

void SequenceBuilder::AddParticle() {
    AddCallback([target = start_->target, withChildren = step_->IncludeChildren] {
        // Systems are looked up when the callback runs, not while building. Without children the
        // list may hold a single null, hence the check in the loop.
        std::vector<ParticleSystem*> systems;
        if (target && withChildren) target->FindAll(systems);
        if (target && !withChildren) systems = {target->Get<ParticleSystem>()};
        for (ParticleSystem* system : systems) {
            if (system) system->Play(false);
        }
    });
}

void SequenceBuilder::AddSound() {
    AddCallback([target = start_->target, sound = step_->SoundEvent] {
        if (target) target->GetEngine()->audio.Post(sound, target.Get());
    });
}

void SequenceBuilder::AddAnimation() {
    auto* player = target_->Get<ClipPlayer>();
    const AnimationClip* clip = player ? player->Clip() : nullptr;
    if (!clip) return;
    // The clip is driven as if it were a property: the tween runs a number from 0 to 1 and the
    // setter passes it to Sample, so the step's ease and loops apply to the clip as well.
    const Property<float> moment{player, [] { return 0.0f; },
                                 [=](float seconds) { player->Sample(*clip, seconds); }};
    AddTween(FromTo(moment, 0, 1, Settings()));
}

void SequenceBuilder::AddFade() {
    // Each alpha gets a tween of its own, between its own noted value and the authored one. Noting
    // comes before building, so a graphic may be gone by now.
    for (const StepStart::Alpha& alpha : start_->alphas) {
        if (alpha.life.Alive()) AddWay(alpha.property, alpha.value, step_->Alpha, Prepared::Alpha);
    }
}

void SequenceBuilder::AddFly() {
    // Left with a distance of 2000 gives (-2000, 0, 0). A target found at x = 100 then flies in
    // from -1900 to 100, or out the other way.
    const glm::vec3 way = DirectionOf(step_->FlyTarget) * step_->TravelDistance;
    AddWay(StandOf(*target_), start_->position, start_->position + way, Prepared::Position);
}

void SequenceBuilder::AddMove() {
    SceneObject* other = start_->moveTarget.Get();
    // The other object's place is read while building, whereas the target's own was noted earlier.
    // Without another object the far end is zero.
    const glm::vec3 there = other ? StandOf(*other).get() : glm::vec3(0);
    AddWay(StandOf(*target_), start_->position, there, Prepared::Position);
}

void SequenceBuilder::AddScale() {
    AddWay(ScaleOf(*target_), start_->scale, step_->Scale, Prepared::Scale);
}

void SequenceBuilder::AddRotate() {
    AddWay(TurnOf(*target_), Turn{start_->rotation}, Turn{step_->Rotation}, Prepared::Rotation);
}

void SequenceBuilder::AddShake() {
    AddTween(Shake(Controlled(), glm::vec3(step_->Strength), step_->Vibrato, step_->Randomness,
                   Settings()));
}

void SequenceBuilder::AddPunch() {
    AddTween(Punch(Controlled(), step_->Punch, step_->Vibrato,
                   static_cast<float>(step_->Elasticity), Settings()));
}

void SequenceBuilder::AddWait() {
    const TweenPtr wait = Interval(step_->Duration);
    // With the loops taken over here and the delay set in AddTween, the wait lasts as long as
    // LengthOf counts.
    wait->settings.loops = PlainSettings().loops;
    AddTween(wait);
}

void SequenceBuilder::AddFillImage() {
    auto* image = target_->Get<UiImage>();
    if (!image) return;
    Fill fill = image->GetFill();
    if (step_->FillOrigin >= 0) fill.origin = step_->FillOrigin;
    // Must be read before the amount is overwritten. Found at 0.8 and authored as 0.2, InOrFrom
    // sets the image to 0.2 right here, while building, and fills it to 0.8; OutOrTo leaves it at
    // 0.8 and goes to 0.2.
    const float found = fill.amount;
    const bool in = step_->MotionType == MotionTypes::InOrFrom;
    if (in) fill.amount = step_->FillAmount;
    image->SetFill(fill);
    AddTween(FromTo(PropertyOf<&UiImage::FillAmount, &UiImage::SetFillAmount>(image), fill.amount,
                    in ? found : step_->FillAmount, PlainSettings()));
}

template <class T>
void SequenceBuilder::AddWay(const Property<T>& property, T found, T authored, Prepared what) {
    // From here on found is where the tween begins and authored where it ends: a scale found at 1
    // and authored as 0 grows from 0 to 1.
    if (step_->MotionType == MotionTypes::InOrFrom) std::swap(found, authored);
    // Fly and Move share Position, so on one target the earlier of them sets the starting place,
    // while its scale is prepared separately.
    if (prepared_.emplace(property.owner, what).second) {
        sequence_.onStart.push_back(ActionToSet(property, found));
    }
    AddTween(FromTo(property, found, authored, Settings()));
}

void SequenceBuilder::AddCallback(Tween::Action action) {
    sequence_.Insert(time_ + step_->Delay, std::move(action));
}

// The first tween of a step takes its place in the sequence and waits for its delay; the others go
// with it.
void SequenceBuilder::AddTween(TweenPtr tween) {
    const bool first = std::exchange(firstTween_, false);
    if (first) tween->settings.delay = step_->Delay;
    // Only the first tween may append; if the others did too, a step that fades and moves would do
    // one after the other.
    if (first && step_->ContinueType == FlowTypes::StartAfterPrevious) {
        sequence_.Append(std::move(tween));
    } else {
        sequence_.Join(std::move(tween));
    }
}

Property<glm::vec3> SequenceBuilder::Controlled() const {
    switch (step_->ControlType) {
        case ControlTypes::Position:
            return PlaceOf(*target_);
        case ControlTypes::Scale:
            return ScaleOf(*target_);
        case ControlTypes::Rotation:
            break;
    }
    return AnglesOf(*target_);
}

TweenSettings SequenceBuilder::PlainSettings() const {
    TweenSettings settings{.seconds = step_->Duration};
    // Counts below 2 leave the loops at their default. The delay is left out as well, since
    // AddTween gives it to the first tween of a step only.
    if (step_->Loop && step_->LoopSettings.LoopCount >= 2) {
        settings.loops = {step_->LoopSettings.LoopCount, step_->LoopSettings.LoopType};
    }
    return settings;
}

TweenSettings SequenceBuilder::Settings() const {
    TweenSettings settings = PlainSettings();
    settings.ease = step_->Ease;
    settings.curve = step_->EaseCurve;
    return settings;
}

}  // namespace grindle
