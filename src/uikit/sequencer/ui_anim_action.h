#pragma once

#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "engine/objects/fields.h"
#include "uikit/sequencer/object_action_map.h"
#include "uikit/sequencer/sequencer_settings.h"

namespace grindle {

class UIAnimAction;
class UIAnimSequencer;
struct UIAnimSequencerStep;

// What there is to know about one kind of actions.
struct UIAnimActionKind {
    std::string_view name;  // in prototypes: "Fade" for a UIAnimFadeAction
    std::shared_ptr<UIAnimAction> (*make)();
    std::span<const AuthoredField<UIAnimAction>> fields;
};

// One thing that happens to the target of a step while the step plays. The sequencer takes each
// through three phases: it is cached once, prepared for the start of every pass, and performed when
// the sequence is built. Whatever needs a target does nothing without one.
class UIAnimAction {
  public:
    using FieldOwner = UIAnimAction;

    static constexpr std::string_view LocalPositionTag = "LocalPosition";
    static constexpr std::string_view LocalRotationTag = "LocalRotation";
    static constexpr std::string_view LocalScaleTag = "LocalScale";
    static constexpr std::string_view ActiveTag = "Active";
    static constexpr std::string_view AlphaTag = "Alpha";
    static constexpr std::string_view ColorTag = "Color";
    static constexpr std::string_view ParticleTag = "Particle";
    static constexpr std::string_view CustomActionTag = "CustomAction";

    // Registers kinds that prototypes may name, from the start of the program on. Those of one step
    // run in the order in which they are registered.
    template <class... T>
    static void Register() {
        (Register(kKind<T>), ...);
    }

    virtual ~UIAnimAction() = default;

    void Initialise(UIAnimSequencerStep& step) { step_ = &step; }
    // Notes how the target is, and how to put it back.
    virtual void Cache(ObjectActionMap& resetMap) = 0;
    // Says how the target has to be when the sequence starts.
    virtual void Prepare(ObjectActionMap& preparationMap) = 0;
    // Takes its place in the sequence, at the time at which the step starts.
    virtual void Perform(double time, Sequence& sequence) = 0;

  protected:
    UIAnimSequencerStep& Step() const { return *step_; }
    SceneObject* Target() const;
    UIAnimSequencer& Sequencer() const;
    // The settings for a tween: length, delay and loops of the step.
    TweenSettings StepSettings(const EaseSettings& ease) const;
    void InsertCallback(double time, Sequence& sequence, Tween::Action callback) const;

  private:
    friend void CopyValue(const std::shared_ptr<UIAnimAction>&, std::shared_ptr<UIAnimAction>&);
    friend void ReadValue(const AuthoredValue&, std::vector<std::shared_ptr<UIAnimAction>>&);

    template <class T>
    static constexpr auto kFields = T::Fields();
    template <class T>
    static std::shared_ptr<UIAnimAction> Make() {
        auto made = std::make_shared<T>();
        made->kind_ = &kKind<T>;
        return made;
    }
    static constexpr std::string_view ShortName(std::string_view name) {
        constexpr std::string_view kStart = "UIAnim", kEnd = "Action";
        return name.substr(kStart.size(), name.size() - kStart.size() - kEnd.size());
    }
    template <class T>
    static constexpr UIAnimActionKind kKind{ShortName(TypeName<T>()), &Make<T>, kFields<T>};

    static void Register(const UIAnimActionKind& kind);
    static std::vector<const UIAnimActionKind*>& Kinds();

    const UIAnimActionKind* kind_ = nullptr;
    UIAnimSequencerStep* step_ = nullptr;
};

void CopyValue(const std::shared_ptr<UIAnimAction>& from, std::shared_ptr<UIAnimAction>& to);
// Actions by their kinds, each once: {"Fade": {"Alpha": 0}, "SoundEvent": {"soundEvent": "thud"}}
void ReadValue(const AuthoredValue& from, std::vector<std::shared_ptr<UIAnimAction>>& to);

}  // namespace grindle
