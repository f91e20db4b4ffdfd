/*
 * Shows the lives of an entity as a row of hearts that follows its view. Init starts the tracking,
 * and each late update removes the overlay if the entity is dead or else repaints the hearts from
 * the level's tracker.
 */
#include "worldview/overlays/extra/lives_left_overlay.h"

#include "app/assets/game_asset_loader.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/level/level_deathmatch_lives_tracker.h"
#include "simulation/players/world_players.h"
#include "worldview/overlays/health_bar_overlay.h"

namespace grindle {

void LivesLeftOverlay::Inject(Container& scope) {
    scope.Get(world_, assets_);
    // Looked up once; if the level has no such component, no hearts are made.
    livesTracker_ = world_->FindComponent<LevelDeathmatchLivesTracker>();
}

void LivesLeftOverlay::Init() {
    HideIfParented(heartImagePrototype);
    const bool isUser = &GetEntity()->Owner == world_->Players->User();
    Track(View()->Object(), {0, isUser ? userScreenOffset : 0}, GetWorldOffset());
}

glm::vec3 LivesLeftOverlay::GetWorldOffset() const {
    return HealthBarOverlay::GetWorldOffset(*GetEntity());
}

void LivesLeftOverlay::OnLateUpdate() {
    PerEntityOverlayBase::OnLateUpdate();
    // Asked after the base update, since there may be no entity by then.
    if (!GetEntity()) return;
    if (GetEntity()->IsDead()) return Remove();
    if (!livesTracker_ || !heartImagePrototype) return;
    SetLivesLeft(livesTracker_->GetLivesLeft(*GetEntity()), livesTracker_->LivesPerPlayerSlot());
}

void LivesLeftOverlay::SetLivesLeft(int lives, int maxLives) {
    // Hearts are only added, never taken away. With 2 lives of 3, the first two get hasLifeColor
    // and the third noLifeColor.
    while (static_cast<int>(hearts_.size()) < maxLives) {
        hearts_.push_back(assets_->InstantiateInjected(heartImagePrototype, heartsContainer));
        hearts_.back()->Object().SetActive(true);
    }
    for (size_t i = 0; i < hearts_.size(); ++i) {
        hearts_[i]->SetColour(static_cast<int>(i) < lives ? hasLifeColor : noLifeColor);
    }
}

}  // namespace grindle
