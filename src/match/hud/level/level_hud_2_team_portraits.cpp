/*
 * Keeps a row of portraits in step with the active players of one team. The row compares those
 * players every frame with the ones it last showed and refills itself only when they differ, while
 * each portrait refreshes its own hero, health and colour. Portraits are made when the row grows
 * and hidden, not destroyed, when it shrinks. After a fill, portrait i belongs to entry i of
 * players_.
 */
#include "match/hud/level/level_hud_2_team_portraits.h"

#include "app/assets/game_asset_loader.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

void HudPortrait::Inject(Container& scope) {
    scope.Get(hooks_);
}

void HudPortrait::Populate(const WorldPlayer& player) {
    player_ = &player;
    if (nameTxt) nameTxt->SetText(player.Name());
    // Shows the new player at once, so a reused portrait does not keep the health and colour of
    // the previous one.
    OnLateUpdate();
}

void HudPortrait::OnLateUpdate() {
    if (!player_) return;
    ShowHero();
    const int userTeam = hooks_->UserTeam();
    // A user of team 1 gets false for every player of team 2, living or not, so the bar is hidden
    // and the colour is the dark one. A user of team 0 sees the state of both sides.
    const bool isAlive = player_->HasActiveEntity() && (userTeam == 0 || userTeam == player_->Team);
    SetActiveIfExists(healthBar, isAlive);
    if (healthBar && isAlive) {
        const Entity& hero = *player_->GetEntity();
        healthBar->SetBars(hero.Health(), hero.HealthWithShield(), hero.MaxHealth());
    }
    if (portrait) portrait->SetColour(isAlive ? aliveColor : deadColor);
}

void HudPortrait::ShowHero() {
    const Entity* hero = player_->GetEntity();
    // The exchange stands last, so it only runs when there is a panel and a hero. Without a hero
    // the last face stays, and the same template is not populated twice in a row.
    if (!heroPanel || !hero || std::exchange(shownHero_, &hero->Template) == &hero->Template)
        return;
    heroPanel->Populate(hero->Template, false);
}

void LevelHud2TeamPortraits::Inject(Container& scope) {
    scope.Get(world_, assets_);
    HideIfParented(potraitPrototype);
}

int LevelHud2TeamPortraits::ShownTeam() const {
    if (trackTeam > 0) return trackTeam;
    const int userTeam = world_->Players->UserTeam();
    if (trackTeam < 0) return WorldPlayers::GetInvertedTeam(userTeam);
    // A user without a team sees team 1 when trackTeam is 0.
    return userTeam == 0 ? 1 : userTeam;
}

// Players who have come, gone or changed sides are found by a look at the few that there are.
void LevelHud2TeamPortraits::OnLateUpdate() {
    UpdateFade();
    if (!potraitPrototype) return;
    const int team = ShownTeam();
    size_t known = 0;
    bool isSame = true;
    for (const WorldPlayer* player : world_->Players->ActivePlayers()) {
        if (player->Team != team) continue;
        // Order counts too: B, A after A, B is a change. The size test guards the index; a player
        // who left the end of the row is found by the count after the loop.
        isSame = isSame && known < players_.size() && players_[known] == player;
        ++known;
    }
    if (!isSame || known != players_.size()) Fill();
}

void LevelHud2TeamPortraits::Fill() {
    players_.clear();
    SceneObject& holder = potraitsHolder ? *potraitsHolder : Object();
    // This has to give the same players in the same order as the loop in OnLateUpdate, or the row
    // would be refilled every frame.
    for (const WorldPlayer* player : world_->Players->EachTeamMember(ShownTeam())) {
        // players_.size() is the index of the next portrait. With 3 portraits, the fourth player
        // finds 3 == 3 and one more is made.
        if (portraits_.size() == players_.size()) {
            SceneObject* made = assets_->InstantiateInjected(potraitPrototype, &holder);
            portraits_.push_back(made->Get<HudPortrait>());
        }
        HudPortrait& portrait = *portraits_[players_.size()];
        players_.push_back(player);
        portrait.Object().SetActive(true);
        portrait.Populate(*player);
    }
    for (size_t i = players_.size(); i < portraits_.size(); ++i) {
        portraits_[i]->Object().SetActive(false);
    }
}

void LevelHud2TeamPortraits::UpdateFade() const {
    if (!nonSpectatorFadeOut) return;
    // A user who plays gets the row at half size and 0.75 alpha; a spectator gets it in full.
    const bool plays = world_->Players->UserTeam() > 0;
    nonSpectatorFadeOut->alpha = plays ? 0.75f : 1;
    nonSpectatorFadeOut->Object().transform.SetLocalScale(glm::vec3(plays ? 0.5f : 1));
}

}  // namespace grindle
