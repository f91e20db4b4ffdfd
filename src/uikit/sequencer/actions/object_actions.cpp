/*
 * Switches objects, starts particles, samples clips and posts sounds at their time in a sequence.
 * Switching and particles also register how to undo themselves, while clips and sounds leave
 * nothing to reset. Callbacks on objects and particle systems hold weak references and skip what
 * has gone in the meantime.
 */
#include "uikit/sequencer/actions/object_actions.h"

#include "engine/animation/clip_player.h"
#include "engine/frame/engine.h"
#include "engine/render/stage/particle_system.h"
#include "engine/tweens/value_tween.h"
#include "uikit/sequencer/ui_anim_sequencer.h"

namespace grindle {

namespace {

Tween::Action Switching(SceneObject* object, bool active) {
    return [object = Weak(object), active] {
        if (object) object->SetActive(active);
    };
}

}  // namespace

void SwitchAction::Cache(ObjectActionMap& resetMap) {
    SceneObject* target = Target();
    // Takes the object's own flag as it is now, so a reset brings back that state and not simply
    // the opposite of the action.
    if (target) resetMap.SetTagAction(target, ActiveTag, Switching(target, target->ActiveSelf()));
}

void SwitchAction::Prepare(ObjectActionMap& preparationMap) {
    SceneObject* target = Target();
    // The state before the switch: a target to be shown starts hidden, and one to be hidden starts
    // visible.
    if (target) preparationMap.SetTagAction(target, ActiveTag, Switching(target, !active_));
}

void SwitchAction::Perform(double time, Sequence& sequence) {
    InsertCallback(time, sequence, Switching(Target(), active_));
}

void UIAnimParticleAction::Cache(ObjectActionMap& resetMap) {
    // Emptied first, so that caching again without a target leaves no systems from before for
    // Perform to play.
    systems_.clear();
    if (!Target()) return;
    std::vector<ParticleSystem*> found;
    Target()->FindAll(found);
    systems_ = {found.begin(), found.end()};
    // The callback takes its own copy of the list, which a later Cache does not change.
    resetMap.SetTagAction(Target(), ParticleTag, [systems = systems_] {
        for (const Weak<ParticleSystem>& system : systems) {
            if (!system) continue;
            system->Stop(false);
            system->Clear(false);
        }
    });
}

void UIAnimParticleAction::Perform(double time, Sequence& sequence) {
    // The list is filled by Cache, so that has to run first.
    if (systems_.empty()) return;
    InsertCallback(time, sequence, [systems = systems_] {
        for (const Weak<ParticleSystem>& system : systems) {
            if (system) system->Play(false);
        }
    });
}

void UIAnimAnimationAction::Perform(double time, Sequence& sequence) {
    auto* player = Target() ? Target()->Get<ClipPlayer>() : nullptr;
    const auto* clip = player ? player->Clip(AnimationClip) : nullptr;
    if (!clip) return;
    const Property<float> moment{player, [] { return 0.0f; },
                                 [=](float seconds) { player->Sample(*clip, seconds); }};
    // The tweened value is a time in seconds, from 0 to 1, whatever the clip's length. In a linear
    // step of 0.5 seconds, the clip's moment 0.5 is shown after 0.25 seconds.
    sequence.Insert(time, FromTo(moment, 0, 1, StepSettings(Ease)));
}

void UIAnimSoundEventAction::Perform(double time, Sequence& sequence) {
    if (soundEvent.empty()) return;
    // The name is read when the callback runs, so the action must live as long as the sequence.
    InsertCallback(time, sequence, [this] {
        Sequencer().GetEngine().audio.Post(soundEvent, &Sequencer().Object());
    });
}

}  // namespace grindle
