#pragma once

#include <optional>

#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/label.h"
#include "foundation/core/ref.h"
#include "foundation/signals/connection.h"
#include "scenekit/pools/poolable.h"
#include "simulation/entities/entity.h"
#include "uikit/sequences/ui_anim_sequence.h"
#include "uikit/tracking/qz_ui_world_tracker.h"

namespace grindle {

class CombatText;
class GameWorld;
struct CastDataTarget;

class CombatTextEndedSignal : public Signal<CombatText&> {};

// A number that flies off whoever was hit or healed, or a few words over a hero. Each kind may have
// an animation of its own, which then takes the place of flying and fading.
class CombatText : public QZUIWorldTracker, public IPoolableScenoObject {
  public:
    CanvasGroup* canvasGroup = nullptr;
    Label* text = nullptr;
    UIAnimSequence* produceDmgAni = nullptr;
    UIAnimSequence* receiveDmgAni = nullptr;
    UIAnimSequence* healAni = nullptr;
    UIAnimSequence* displayTextAni = nullptr;

    // What the manager sets.
    std::optional<glm::ivec2> Cell;  // the cell that this text keeps others out of

    // Shows what a hit did, whether the user's hero suffered it or dealt it.
    void Populate(glm::vec3 position, const CastData& cast, const CastDataTarget& hit,
                  bool receiving);
    // Shows words that follow a view.
    void Populate(SceneObject& trackingTransform, std::string_view words);

    // Who was hit or healed; null for words.
    const Entity* Target() const { return target_; }
    double StartedTime() const { return startedTime_; }
    // The damage, below 0 for healing. Larger numbers are written larger.
    float DamageValue() const { return damageValue_; }
    void SetDamageValue(float value);

    void Inject(Container& scope) override;
    void OnWake() override;
    void OnPoolSleep() override;

    static constexpr auto Fields() {
        using C = CombatText;
        return FieldsOf<&C::canvasGroup, &C::text, &C::produceDmgAni, &C::receiveDmgAni,
                        &C::healAni, &C::displayTextAni>(QZUIWorldTracker::Fields());
    }

  protected:
    void OnTrackingTransformLost() override { End(); }

  private:
    void Write(std::string_view words);

    // The way of a text: from where it begins, seen from the place of the hit, and how far.
    struct Flight {
        glm::vec3 from;
        glm::vec3 way;
    };
    Flight FlightOf(const CastData& cast, const CastDataTarget& hit, bool receiving) const;
    glm::vec3 Aside() const;
    void Fly(const Flight& flight);
    void End();

    CombatTextEndedSignal* ended_ = nullptr;
    GameWorld* world_ = nullptr;
    Ref<Entity> target_;
    double startedTime_ = 0;
    float damageValue_ = 0;
};

}  // namespace grindle
