/*
 * Turns the shakes that an entity asks for into an offset for the camera. Follow connects to two
 * signals of the entity, both of which end in Begin, and Offset works out the shake from what
 * Begin stored. Offset also moves the shake on by the frame's delta, so it should be called once a
 * frame.
 */
#include "worldview/camera/screen_shake.h"

#include <cmath>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>

#include "config/gameplay/abilities.h"
#include "config/gameplay/visuals.h"
#include "engine/frame/frame_time.h"
#include "simulation/combat/cast_data.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_visual_hook.h"
#include "worldview/camera/move_towards.h"

namespace grindle {

void ScreenShake::Follow(Entity* entity) {
    // A running shake ends with the change of entity, and a null entity leaves nothing connected.
    kind_ = nullptr;
    told_.Disconnect();
    cast_.Disconnect();
    if (!entity) return;
    told_ = Connection(entity->Visual->ScreenShake, Bind<&ScreenShake::Begin>(this));
    cast_ =
        Connection(entity->Abilities->ProducedAbility, Bind<&ScreenShake::OnProducedAbility>(this));
}

void ScreenShake::OnProducedAbility(CastData& cast) {
    const ScreenShakeTypeTemplate* kind = cast.Ability ? cast.Ability->screenShake() : nullptr;
    if (kind) Begin(*kind);
}

void ScreenShake::Begin(const ScreenShakeTypeTemplate& kind) {
    // Just the address is kept, so the template has to outlive the shake.
    kind_ = &kind;
    start_ = time_.game;
    // With no gap between the two, the first Offset picks a direction at once.
    heading_ = current_ = {0, 0};
}

glm::vec2 ScreenShake::AnyDirection() {
    const float angle = std::uniform_real_distribution<float>(0, glm::two_pi<float>())(random_);
    return {std::cos(angle), std::sin(angle)};
}

// The shake swings between directions on the ground and trembles up and down. It fades by the
// second, not by its share of the duration: one that lasts longer grows again, the other way round.
glm::vec3 ScreenShake::Offset() {
    constexpr float kArrived = 0.1f;
    const auto elapsed = static_cast<float>(time_.game - start_);
    if (!kind_ || elapsed >= kind_->durationSecs) return {0, 0, 0};
    current_ = MoveTowards(current_, heading_, kind_->speed * time_.delta);
    const glm::vec2 gap = heading_ - current_;
    // The gap is squared, so a direction counts as reached from about 0.32 away.
    if (glm::dot(gap, gap) < kArrived) heading_ = AnyDirection();
    // This is 0.75 after a quarter of a second and -0.5 after one and a half.
    const float fade = 1 - elapsed;
    const glm::vec2 ground = current_ * fade * kind_->intensity;
    const float up = std::sin(kind_->upDownVibratoFreq * elapsed) * kind_->upDownIntensity;
    return {ground.x, fade * up, ground.y};
}

}  // namespace grindle
