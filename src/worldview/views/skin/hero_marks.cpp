#include "worldview/views/skin/hero_marks.h"

#include <algorithm>

#include "config/gameplay/abilities.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/stage/camera.h"
#include "engine/render/stage/side_mark.h"
#include "engine/render/stage/world_sprites.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "scenekit/signals/auto_signal_detach.h"
#include "simulation/combat/cast_data.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity_position.h"
#include "simulation/level/world_layout.h"
#include "simulation/spatial/physics_layers.h"
#include "simulation/spatial/physics_world.h"
#include "worldview/views/skin/entity_skin_view.h"
#include "worldview/views/skin/hero_clothes.h"
#include "worldview/views/swing_mark.h"
#include "worldview/views/world_sceno_hooks.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {

void HeroMarks::Inject(Container& scope) {
    scope.Get(hooks_);
}

void HeroMarks::Init(Entity& hero) {
    skinView_ = Object().Get<EntitySkinView>();
    shadow_ = &AddMissingComponent<FloorShadow>(Object());
    side_ = &AddMissingComponent<SideMark>(Object());
    swing_ = &AddMissingComponent<SwingMark>(Object());
    AutoSignalDetach::Get(*this).Add(hero.Abilities->ProducedAbility,
                                     Bind<&HeroMarks::OnProducedAbility>(this));
}

// Teams may change while the hero lives, his own or that of the user.
void HeroMarks::OnUpdate() {
    const Entity* hero = GetEntity();
    if (!hero) return;
    WearTeamColour();
    ShowBlow();
    const bool isSeen = hero->UserCanSeeEntity();
    side_->foe = hooks_->IsFoe(hero->Team());
    side_->SetEnabled(isSeen && !View()->HasEnded());
    shadow_->SetEnabled(isSeen && !hero->Positioning->HadFallenOffLevel());
}

// A skin with a colour of its own keeps it: ring and bar tell his side just the same.
void HeroMarks::WearTeamColour() const {
    const Colour colour = hooks_->GetTeamColor(GetEntity()->Team());
    if (!skinView_->HasOwnColour()) PaintClothes(skinView_->Skin(), colour);
    PaintClothes(skinView_->CustomSkin(), colour);
    const Colour shape = IsBehindBlock() ? colour : colour.WithAlpha(0);
    ShowShape(skinView_->Skin(), shape);
    ShowShape(skinView_->CustomSkin(), shape);
}

// Whether a block may hide the hero from the camera: a shape costs something, seen or not. Who dies
// or falls goes into the floor, which is no block.
bool HeroMarks::IsBehindBlock() const {
    constexpr float kHighest = 2.4f;  // with what lies on it
    constexpr float kSteepest = 0.3f;
    constexpr FixedNumber kBody = FixedNumber::FromTwoDecimal(50);
    const Entity& hero = *GetEntity();
    const Camera* camera = GetEngine().stage.MainCamera();
    if (!camera || View()->HasEnded() || hero.Positioning->HadFallenOffLevel()) return false;
    const glm::vec3 up = -camera->Object().transform.Forward();
    const glm::vec3 way = up * kHighest / std::max(up.y, kSteepest);
    const RayCast ray(hero.Position(), WorldViewUtils::ToVectorXZ(way), kBody);
    RayCastResult block;
    return hero.World->Layout->TestRay(ray, block, PhysicsUtils::WalkCollisionMask, &hero);
}

// Shots are seen themselves. A blow falls where he faced when it hit: his legs may run elsewhere.
void HeroMarks::OnProducedAbility(CastData& cast) {
    if (!cast.Ability || cast.Ability->aimingType != AimingType::Cone) return;
    blow_ = cast.Ability;
    const Entity& hero = *GetEntity();
    struck_ = hero.Facing().HasMagnitude() ? hero.Facing()
                                           : hero.Positioning->PositionMovementDirection();
}

void HeroMarks::ShowBlow() {
    const AbilityTemplate* ability = std::exchange(blow_, nullptr);
    if (!ability) return;
    const auto modified = [&](const Box<ModifiableValue>& value) {
        return ValueModifierUtils::GetModified(value, GetEntity()->Modifiers).FloatValue();
    };
    swing_->Show(WorldViewUtils::ToVector3XZ(struck_), modified(ability->distance),
                 modified(ability->width), hooks_->GetTeamColor(GetEntity()->Team()));
}

}  // namespace grindle
