/*
 * Picks the hero that a player is shown as and brings his model onto a stage. The model is handed
 * over in a callback, which hangs it under its place and sets its pose before the caller hears of
 * it.
 */
#include "worldview/stage/pose_hero.h"

#include "config/gameplay/entities.h"
#include "config/rules/cards.h"
#include "engine/animation/animator.h"
#include "gameui/heroes/character_skin_generator.h"
#include "gameui/portraits/portrait_3d_panel.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/players/world_player.h"

namespace grindle {

const CharacterTO* HeroToPose(const WorldPlayer& player) {
    if (player.HasActiveEntity()) return player.SpawnedHeroTO;
    return player.DiedHeroTO ? player.DiedHeroTO : player.HeroWaitingToSpawn;
}

void PoseHero(CharacterSkinGenerator& generator, const CharacterTO& hero, LoadedSkinSet& set,
              SceneObject& place, EntitySkinViewAnimator::PoseMode pose,
              std::function<void(SceneObject*)> onDone) {
    auto request = CharacterSkinGenerator::CreateRequest::Create(*hero.card->template_());
    request.detailLevel = SkinDetailLevel::HD;
    request.poolingLevel = PoolingLevel::DONT_POOL;
    const auto* entity = dynamic_cast<const CharacterEntityTemplate*>(GetEntity(&hero));
    // The place is held weakly, as it may be gone before the model comes; the model is then not
    // placed, but onDone still gets it.
    const auto onMade = [=, where = Weak<SceneObject>(&place)](SceneObject* model) {
        if (model && where) {
            SetParentLocal(*model, *where.Get());
            if (auto* animator = SetupCharacterAnimation(*model, entity)) {
                animator->SetPoseMode(pose);
            }
        }
        if (onDone) onDone(model);
    };
    generator.CreateSkin(request, set, onMade);
}

// By 0.35 for each index: the first figure stays as it is, and index 2 is 0.7 ahead.
void GoAhead(Animator& animator, size_t index) {
    constexpr float kApart = 0.35f;
    animator.Advance(kApart * static_cast<float>(index));
}

}  // namespace grindle
