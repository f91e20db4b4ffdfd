#pragma once

#include "config/gameplay/effects_movement.h"
#include "engine/animation/animator.h"
#include "engine/render/stage/mesh_drawable.h"
#include "worldview/views/skin/entity_skin_view.h"
#include "worldview/views/view_fixture.h"

namespace grindle {

// A match whose heroes are looked at closely. Those of both players have the same model.
class SkinTest : public ViewTest {
  protected:
    void Start() {
        ViewTest::Start();
        Run(2);  // by now the models are there
    }
    EntitySkinView& SkinViewOf(int playerId) {
        return *ViewOf(Hero(playerId))->Object().Get<EntitySkinView>();
    }
    SceneObject& ModelOf(int playerId) { return *SkinViewOf(playerId).Skin(); }
    const SkinnedMeshRenderer& BodyOf(int playerId) {
        return *ModelOf(playerId).Get<SkinnedMeshRenderer>();
    }
    float MoveOf(int playerId, std::string_view parameter) {
        return ModelOf(playerId).Get<Animator>()->Get(NameHash(parameter));
    }
    EffectTemplate& AddVisual(const std::string& id) {
        EffectTemplate& effect = content.AddEffect(id);
        effect.lifeTime = Value(1);
        effect.visual.Make();
        return effect;
    }
};

}  // namespace grindle
