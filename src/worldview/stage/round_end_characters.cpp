/*
 * Shows a team on the stage at the end of a match. Populate asks for a model for each member who
 * has a hero, and each answer lowers expected_ and, if there is a model, adds the figure with a
 * hidden name plate. RevealNames waits until no answer is outstanding and then uncovers the plates
 * in turn. Meanwhile emotes find their figure through charsByPlayer_.
 */
#include "worldview/stage/round_end_characters.h"

#include <algorithm>

#include "app/assets/game_asset_loader.h"
#include "config/gameplay/emotes.h"
#include "engine/animation/animator.h"
#include "engine/frame/engine.h"
#include "gameui/heroes/character_skin_generator.h"
#include "gameui/root/game_root_ui.h"
#include "simulation/core/world.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_round_end_stats.h"
#include "simulation/level/level_scores.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "worldview/arena/arena.h"
#include "worldview/arena/audience.h"
#include "worldview/camera/wide_view.h"
#include "worldview/stage/pose_hero.h"
#include "worldview/views/skin/hero_clothes.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

void RoundEndCharacters::Inject(Container& scope) {
    scope.Get(world_, hooks_, skinGenerator_, assets_, ui_);
}

void RoundEndCharacters::OnWake() {
    if (!cam) return;
    fieldOfView_ = cam->lens.fieldOfView;
    LookFromFloor(*cam);
}

void RoundEndCharacters::OnUpdate() {
    if (!cam) return;
    // Starts from the angle kept in OnWake and not from the camera's present one, which this line
    // overwrites, or the widening would build up from frame to frame.
    cam->lens.fieldOfView = WideView(fieldOfView_, GetEngine().stage.screen.size);
    SetActiveIfExists(overhead, cam->lens.fieldOfView > fieldOfView_);
}

bool RoundEndCharacters::HasWinner() const {
    return world_->Scores->GetWinningTeam() > 0;
}

// The team that poses; without winners it is the user's.
std::vector<WorldPlayer*> RoundEndCharacters::Winners() const {
    const int winner = world_->Scores->GetWinningTeam();
    auto team = world_->Players->EachTeamMember(winner > 0 ? winner
                                                           : world_->Players->UserOrSpectateTeam());
    const auto* stats = world_->FindComponent<LevelRoundEndStats>();
    // Moves the best player to the front and keeps the order of the rest: a, b, c with c as the
    // best becomes c, a, b. Without stats, or when he is not in this team, the order stays.
    const auto best = std::ranges::find(team, stats ? stats->MvpPlayer : nullptr);
    if (best != team.end()) std::rotate(team.begin(), best, best + 1);
    return team;
}

void RoundEndCharacters::Populate() {
    if (CharacterPositions.empty()) return;
    if (forWinners) forWinners->SetActive(HasWinner());
    constexpr float kForLong = 5;
    if (auto* audience = GetEngine().scenes.FindFirst<Audience>()) audience->Cheer(kForLong);
    world_->IO->EndGameEmoteReceived.Add(Bind<&RoundEndCharacters::OnEmoteReceived>(this));
    const auto team = Winners();
    for (size_t i = 0; i < team.size(); ++i) {
        const CharacterTO* hero = HeroToPose(*team[i]);
        if (!hero) continue;
        // Players beyond the last place share the first one: with three places, index 3 stands at
        // place 0.
        SceneObject& place = *CharacterPositions[i < CharacterPositions.size() ? i : 0];
        // Counted before the request, so that an answer within the call cannot take the count
        // below zero.
        ++expected_;
        // On the heap, because the callback keeps a reference that must hold while the vector
        // grows.
        LoadedSkinSet& set = *skins_.emplace_back(std::make_unique<LoadedSkinSet>());
        PoseHero(*skinGenerator_, *hero, set, place, EntitySkinViewAnimator::PoseMode::MAIN_MENU,
                 [self = Weak(this), player = team[i], i, &set](SceneObject* model) {
                     // The skin set belongs to this component, so it may be touched only once self
                     // is known to be there.
                     if (!self) return;
                     // Lowered also for a missing model, or RevealNames would wait for ever.
                     --self->expected_;
                     const Colour colour = self->hooks_->GetTeamColor(player->Team);
                     if (!set.HasOwnColour) PaintClothes(model, colour);
                     if (model) self->AddCharacter(*player, i, *model);
                 });
    }
    StartRoutine(RevealNames());
}

// By default index 0 gets 1.5, 1 and 2 get 1, 3 and 4 get 1.5 again, and so on in pairs.
float RoundEndCharacters::PlateHeight(size_t index) const {
    return index >= 1 && (index - 1) / 2 % 2 == 0 ? namePlateOffset : namePlateOffsetStart;
}

void RoundEndCharacters::AddCharacter(const WorldPlayer& player, size_t index, SceneObject& model) {
    charsByPlayer_[&player] = &model;
    if (auto* animator = model.FindFirst<Animator>(SceneObject::Search::All)) {
        animator->SetBool(HasWinner() ? "isCheering" : "isWaving", true);
        animator->Advance(0);  // begins the animation
        GoAhead(*animator, index);
    }
    auto* name = assets_->InstantiateInjected(namePrototype, &ui_->BottomLayer());
    if (!name) return;
    name->Cam = cam;
    name->Track(model.transform.Position() + glm::vec3(0, PlateHeight(index), 0), glm::vec2(0));
    const auto* stats = world_->FindComponent<LevelRoundEndStats>();
    name->Populate(player, stats && stats->MvpPlayer == &player);
    name->Object().SetActive(false);
    names_.emplace_back(name);
}

// Names appear one after the other. Nobody waits for a hero that there is no model of.
Routine RoundEndCharacters::RevealNames() {
    constexpr float kBetween = 0.25f;
    while (expected_ > 0) co_await NextFrame{};
    // No answer is outstanding now that could add a plate, so the loop may pause while it walks
    // the list. The order is that in which the models came, which need not be the team's.
    for (const auto& name : names_) {
        co_await Seconds{kBetween};
        if (name) name->Object().SetActive(true);
    }
}

void RoundEndCharacters::OnEmoteReceived(WorldPlayer& player, const EmoteTemplate& emote) {
    const auto found = charsByPlayer_.find(&player);
    if (emote.animationTrigger.empty() || found == charsByPlayer_.end() || !found->second) return;
    auto* animator = found->second->FindFirst<Animator>(SceneObject::Search::All);
    if (animator) animator->SetTrigger(emote.animationTrigger);
}

void RoundEndCharacters::OnDestroy() {
    if (!world_) return;
    world_->IO->EndGameEmoteReceived.Remove(Bind<&RoundEndCharacters::OnEmoteReceived>(this));
    for (const auto& skin : skins_) skinGenerator_->ReturnSkinToPool(*skin);
    // The plates hang in the UI's layer and not under this object, so they are destroyed one by
    // one.
    for (const auto& name : names_) {
        if (name) name->Object().Destroy();
    }
}

}  // namespace grindle
