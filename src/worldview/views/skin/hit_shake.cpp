/*
 * A hit sets the strength and the end time, and each step then moves the model by a small offset
 * in its ground plane until that time is reached. The offset chases random points on the unit
 * circle and weakens as the seconds pass.
 */
#include "worldview/views/skin/hit_shake.h"

#include <glm/geometric.hpp>

#include "config/gameplay/gameplay_settings.h"
#include "engine/frame/engine.h"
#include "engine/math/approach.h"

namespace grindle {

void HitShake::Start(float strength, const Engine& engine,
                     const CharacterAnimationTemplate& settings) {
    strength_ = strength;
    endTime_ = engine.time.game + settings.characterShakeOnHitDuration;
    wanted_ = now_ = glm::vec2(0);
}

void HitShake::Step(SceneObject& model, Engine& engine,
                    const CharacterAnimationTemplate& settings) {
    constexpr float kNearEnough = 0.1f;
    if (endTime_ < 0) return;
    Transform& place = model.transform;
    const double left = endTime_ - engine.time.game;
    if (left <= 0) {
        endTime_ = -1;
        place.SetLocalPosition(glm::vec3(0));
        return;
    }
    now_ = MoveTowards(now_, wanted_, settings.characterShakeSpeed * engine.time.delta);
    const glm::vec2 rest = wanted_ - now_;
    // The limit applies to the squared distance, so a new point is drawn within about 0.32. Start
    // leaves both points at zero, so the first step draws one at once.
    if (glm::dot(rest, rest) < kNearEnough) wanted_ = glm::normalize(engine.chance.InsideCircle());
    const auto since = static_cast<float>(settings.characterShakeOnHitDuration - left);
    const glm::vec2 step = now_ * (settings.characterShakeAmount * strength_ * (1 - since));
    place.SetLocalPosition(place.Local().position + glm::vec3(step.x, 0, step.y));
}

}  // namespace grindle
