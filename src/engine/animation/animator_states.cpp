/*
 * Steps each layer of a controller through its states and stacks the layers into one pose. Advance
 * starts from a pose at rest; then each layer in turn moves its time and fade on, takes at most
 * one way, and lays its bones over what earlier layers left. Parameters are all floats, in the
 * controller's order. SetController sizes everything to the controller, and the indices used
 * elsewhere rely on that.
 */
#include "engine/animation/animator_states.h"

#include <algorithm>

namespace grindle {

using Kind = AnimatorController::ParameterKind;

void AnimatorStates::SetController(std::shared_ptr<const AnimatorController> controller) {
    controller_ = std::move(controller);
    values_.clear();
    layers_.clear();
    pose_.clear();
    // Without a controller the lists stay empty, so the loops over them do nothing.
    if (!controller_) return;
    for (const auto& parameter : controller_->parameters) values_.push_back(parameter.initial);
    pose_.resize(controller_->bones.size());
    for (const auto& layer : controller_->layers) {
        layers_.push_back({.state = layer.start, .from = pose_, .shown = pose_});
    }
}

void AnimatorStates::SetFloat(uint32_t parameter, float value) {
    for (size_t i = 0; i < values_.size(); ++i) {
        if (controller_->parameters[i].hash == parameter) values_[i] = value;
    }
}

float AnimatorStates::Get(uint32_t parameter) const {
    for (size_t i = 0; i < values_.size(); ++i) {
        if (controller_->parameters[i].hash == parameter) return values_[i];
    }
    return 0;
}

uint32_t AnimatorStates::State(size_t layer) const {
    return layer < layers_.size() ? StateOf(layer).hash : 0;
}

void AnimatorStates::Advance(float seconds) {
    std::fill(pose_.begin(), pose_.end(), BonePose{});
    for (size_t i = 0; i < layers_.size(); ++i) {
        // The speed of the state scales the time of its clip, while a fade runs in plain seconds.
        layers_[i].time += seconds * SpeedOf(StateOf(i));
        layers_[i].fade = std::max(layers_[i].fade - seconds, 0.0f);
        if (const AnimatorController::Way* way = NextWay(i)) Go(*way, layers_[i]);
        ShowLayer(i);
    }
    // Cleared after the loop, so that one trigger can move several layers in the same step.
    for (const size_t trigger : used_) values_[trigger] = 0;
    used_.clear();
}

const AnimatorController::State& AnimatorStates::StateOf(size_t layer) const {
    return controller_->layers[layer].states[layers_[layer].state];
}

float AnimatorStates::SpeedOf(const AnimatorController::State& state) const {
    return state.speedParameter < 0 ? state.speed : values_[state.speedParameter];
}

const AnimatorController::Way* AnimatorStates::NextWay(size_t layer) const {
    // Ways from any state come before the state's own, and the first that may be taken wins.
    for (const auto* ways : {&controller_->layers[layer].fromAny, &StateOf(layer).ways}) {
        for (const AnimatorController::Way& way : *ways) {
            if (MayGo(way, layer)) return &way;
        }
    }
    return nullptr;
}

bool AnimatorStates::MayGo(const AnimatorController::Way& way, size_t layer) const {
    using Test = AnimatorController::Condition::Test;
    const AnimationClip* clip = StateOf(layer).clip;
    // "after" is a share of the clip: 0.5 of a clip of 0.6 seconds waits for 0.3. The time is not
    // wrapped for loops, so 2 waits for two rounds. Without a clip there is no wait.
    if (layers_[layer].time < way.after * (clip ? clip->length : 0)) return false;
    bool triggered = false;
    for (const auto& [parameter, test, wanted] : way.when) {
        const float value = values_[parameter];
        const bool holds = test == Test::Above   ? value > wanted
                           : test == Test::Below ? value < wanted
                           : test == Test::Equal ? value == wanted
                                                 : value != wanted;
        if (!holds) return false;
        triggered |= controller_->parameters[parameter].kind == Kind::Trigger;
    }
    // Only a trigger starts a state again that is already there; a flag would do so in every frame.
    return triggered || way.state != layers_[layer].state;
}

void AnimatorStates::Go(const AnimatorController::Way& way, Layer& layer) {
    // Triggers are only noted here, as the other layers may still want to see them.
    for (const auto& condition : way.when) {
        if (controller_->parameters[condition.parameter].kind == Kind::Trigger) {
            used_.push_back(condition.parameter);
        }
    }
    layer.state = way.state;
    layer.time = 0;
    layer.fade = layer.fadeLength = way.fade;
    // What was last shown becomes the start of the fade, even if it was itself a blend, so an
    // interrupted fade goes on without a jump. The old poses that land in shown are overwritten by
    // ShowLayer.
    layer.from.swap(layer.shown);
}

void AnimatorStates::ShowLayer(size_t index) {
    Layer& layer = layers_[index];
    std::fill(layer.shown.begin(), layer.shown.end(), BonePose{});
    if (const AnimationClip* clip = StateOf(index).clip) clip->Apply(layer.time, layer.shown);

    // The share of the old pose: with 0.05 of 0.2 seconds left it is 0.25. A fade of 0 seconds
    // gives 0 and avoids the division.
    const float before = layer.fade > 0 ? layer.fade / layer.fadeLength : 0;
    for (size_t i = 0; i < pose_.size(); ++i) {
        BonePose& shown = layer.shown[i];
        if (before > 0 && (shown.posed || layer.from[i].posed)) {
            // A bone that just one side of the fade moves blends with the pose of the layers
            // below, so it glides in or out of this layer instead of snapping to rest.
            const BonePose& from = layer.from[i].posed ? layer.from[i] : pose_[i];
            shown = Blend(shown.posed ? shown : pose_[i], from, before);
        }
        if (shown.posed) pose_[i] = shown;
    }
}

}  // namespace grindle
