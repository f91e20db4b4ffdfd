/*
 * Stands the user's team on a stage at its spawn point, with a skin and a name sign for each hero,
 * and moves a camera of its own between views. OnInjected prepares the slots, takes the picture
 * over from the match camera and pauses the world's view. OnLateUpdate then compares the heroes
 * with what the slots show and changes only what differs. Slots and CharacterPositions share their
 * index, with the user at 0. StartEnd flies back to the match camera and destroys the stage, while
 * EndLock lets go of everything at once.
 */
#include "worldview/stage/in_game_choose_class_poses.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>

#include "app/assets/game_asset_loader.h"
#include "app/pools/sceno_object_pooling.h"
#include "config/gameplay/entities.h"
#include "config/meta/cards.h"
#include "config/rules/cards.h"
#include "engine/animation/animator.h"
#include "foundation/logging/logger.h"
#include "gameui/heroes/character_skin_generator.h"
#include "gameui/root/game_root_ui.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/level/world_layout.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "simulation/spatial/circle_shape.h"
#include "worldview/arena/arena.h"
#include "worldview/camera/follow_cam.h"
#include "worldview/camera/wide_view.h"
#include "worldview/stage/pose_hero.h"
#include "worldview/views/world_view.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {

void InGameChooseClassPoses::Inject(Container& scope) {
    scope.Get(world_, worldView_, skinGenerator_, assets_, ui_, pool_);
}

void InGameChooseClassPoses::OnInjected() {
    const int team = world_->Players->UserOrSpectateTeam();
    // Without a spawn point for the team the stage stays where it is.
    if (const CircleShape* gate = world_->Layout->GetMainTeamSpawnPoint(team)) {
        Object().transform.SetPose(WorldViewUtils::ToVector3XZ(gate->Position),
                                   WorldViewUtils::ToQuat(gate->TriggerRotation));
    }
    LookFromFloor(*cam);
    start_ = ViewOf(*cam);
    // The resting view uses the widened field of view in full; see Look for how this weight works.
    start_.wide = 1;
    Look(start_);
    // Slots live on the heap, so their addresses stay the same while the vector grows.
    for (size_t i = 0; i < CharacterPositions.size(); ++i)
        slots_.push_back(std::make_unique<Slot>());
    // Read before the picture is handed over, as the flight below starts from the view the player
    // had until now.
    const Camera* before = GetEngine().stage.MainCamera();
    matchCamera_ = GetEngine().scenes.FindFirst<FollowCam>();
    if (matchCamera_) picture_ = matchCamera_->GivePictureTo(*cam);
    // With nothing to fly from, the camera stays at start_ and the pause begins at once.
    if (!fadeIn || !before || !worldView_->Playing()) {
        worldPause_ = worldView_->Pause();
        return;
    }
    Look(ViewOf(*before));
    flight_ = StartRoutine(FlyTo(start_));
    StartRoutine(PauseOnTheWay());
}

Routine InGameChooseClassPoses::PauseOnTheWay() {
    // Half of the 0.5 seconds that FlyTo takes, so the match still moves during the first part of
    // the flight.
    constexpr float kHalfWay = 0.25f;
    co_await Seconds{kHalfWay};
    // The end may have come during the wait. A pause taken now would hold the world after StartEnd
    // had already let it go.
    if (!ended_) worldPause_ = worldView_->Pause();
}

// --- Who stands there

std::vector<const WorldPlayer*> InGameChooseClassPoses::Team() const {
    std::vector<const WorldPlayer*> team;
    const WorldPlayer* user = world_->Players->User();
    // Without a user the team is empty, and OnLateUpdate then clears the slots.
    if (!user) return team;
    // The user must come first: Show gives index 0 its own arrival effect and the sign in full
    // size.
    team.push_back(user);
    std::ranges::copy_if(
        world_->Players->ActivePlayers(), std::back_inserter(team),
        [&](const WorldPlayer* each) { return each != user && each->Team == user->Team; });
    return team;
}

const CharacterTO* InGameChooseClassPoses::HeroOf(const WorldPlayer& player,
                                                  const Slot& slot) const {
    // Until the user has selected a hero, his slot keeps what it shows, which is nothing at first.
    if (&player == world_->Players->User()) return SelectedTemplate ? SelectedTemplate : slot.shown;
    // For the others, the hero in play goes before the one waiting to spawn, and that one before
    // the one who died. The result may be null, which empties the slot.
    if (player.HasActiveEntity()) return player.SpawnedHeroTO;
    return player.HeroWaitingToSpawn ? player.HeroWaitingToSpawn : player.DiedHeroTO;
}

void InGameChooseClassPoses::OnLateUpdate() {
    // Set again on each late update, so the field of view follows a change of the screen's size.
    // This goes on after ended_ is set, because the flight back still needs it.
    Look(shown_);
    if (ended_) return;
    const auto team = Team();
    for (size_t i = 0; i < slots_.size(); ++i) {
        Slot& slot = *slots_[i];
        const CharacterTO* hero = i < team.size() ? HeroOf(*team[i], slot) : nullptr;
        if (!hero) {
            Clear(slot);
        } else if (hero != slot.shown) {
            Show(i, *team[i], *hero);
        }
        // Signs are only hidden in the info pose and come back with ExitInfoPose.
        if (slot.name) slot.name->Object().SetActive(hero && !isInInfoPose_);
    }
}

void InGameChooseClassPoses::Show(size_t index, const WorldPlayer& player,
                                  const CharacterTO& hero) {
    Slot& slot = *slots_[index];
    // Noted before the skin is there; otherwise the next late update would see a difference and
    // ask for the same hero again.
    slot.shown = &hero;
    SceneObject& place = *CharacterPositions[index];
    const SceneObject* arrival =
        index == 0 && spawnInUserVfxPrototype ? spawnInUserVfxPrototype : spawnInVfxPrototype;
    Logger::Info("InGameChooseClassPoses character = " + GetEntity(&hero)->name + " -> " +
                 hero.card->template_()->idLabel + " level = " + std::to_string(hero.card->level) +
                 ", player = " + player.Name());
    // The model comes through a callback, which holds the pool and the place weakly and checks
    // both, along with the model, before it uses them.
    PoseHero(*skinGenerator_, hero, slot.skin, place, EntitySkinViewAnimator::PoseMode::SPAWN,
             [pool = Weak(pool_), at = Weak(&place), arrival, index](const SceneObject* model) {
                 if (model && pool && at) pool->TryGetParticle(arrival, at.Get());
                 auto* animator = model ? model->FindFirst<Animator>() : nullptr;
                 if (animator) GoAhead(*animator, index);
             });
    // The sign is made once for each slot. When the hero changes, only its contents are filled in
    // again below.
    if (!slot.name && nameDisplayPrototype) {
        slot.name = assets_->InstantiateInjected(nameDisplayPrototype, &ui_->BottomLayer());
        slot.name->Cam = cam;
        if (index > 0) {
            slot.name->Object().transform.SetLocalScale(glm::vec3(nameDisplayScaleForOthers));
        }
        slot.name->Track(*CharacterPositions[index], glm::vec2(0),
                         glm::vec3(0, nameDisplayOffsetY, 0));
    }
    if (slot.name) slot.name->Populate(player.PlayerTO(), hero);
}

void InGameChooseClassPoses::Clear(Slot& slot) {
    // The exchange makes a second call harmless: the skin is returned only if the slot still
    // showed a hero.
    if (std::exchange(slot.shown, nullptr)) skinGenerator_->ReturnSkinToPool(slot.skin);
}

// --- The camera

InGameChooseClassPoses::View InGameChooseClassPoses::ViewOf(const Camera& camera) {
    const Transform& eye = camera.Object().transform;
    return {eye.Position(), eye.Rotation(), camera.lens.fieldOfView};
}

void InGameChooseClassPoses::Look(const View& view) {
    // Keeps the view before widening, so that a flight starting from shown_ does not widen the
    // field twice.
    shown_ = view;
    cam->Object().transform.SetPose(view.position, view.rotation);
    // A wide of 0 gives the plain field and 1 the widened one: with 40 and 60 degrees, 0.5 gives
    // 50.
    cam->lens.fieldOfView = std::lerp(
        view.fieldOfView, WideView(view.fieldOfView, GetEngine().stage.screen.size), view.wide);
}

// The target is taken by value, since the routine runs on after the caller's temporary view is
// gone.
Routine InGameChooseClassPoses::FlyTo(View target) {
    constexpr float kSeconds = 0.5f;
    // Starts from what is shown now, so a flight that replaces another goes on without a jump.
    const View from = shown_;
    for (float passed = 0; passed < kSeconds;) {
        co_await NextFrame{};
        passed += GetEngine().time.delta;
        // Fast at first, then slower: after 0.25 seconds left is 0.5 and way is 0.75. The limit of
        // 1 makes the last step land exactly on the target, however long the frame was.
        const float left = 1 - std::min(1.0f, passed / kSeconds);
        const float way = 1 - left * left;
        Look({glm::mix(from.position, target.position, way),
              glm::slerp(from.rotation, target.rotation, way),
              std::lerp(from.fieldOfView, target.fieldOfView, way),
              std::lerp(from.wide, target.wide, way)});
    }
}

void InGameChooseClassPoses::GotoInfoPose() {
    // Set even without a camera for this pose, as it also hides the signs and blocks panning.
    isInInfoPose_ = true;
    if (!infoPoseCam) return;
    const Transform& eye = infoPoseCam->transform;
    // Two flights at once would both move the camera, so the old one stops first.
    if (flight_) flight_->Stop();
    flight_ = StartRoutine(FlyTo({eye.Position(), eye.Rotation(), start_.fieldOfView}));
}

void InGameChooseClassPoses::ExitInfoPose() {
    if (!std::exchange(isInInfoPose_, false)) return;
    if (flight_) flight_->Stop();
    // TeamView still uses pan_, so the camera returns to the angle the player had chosen.
    flight_ = StartRoutine(FlyTo(TeamView()));
}

float InGameChooseClassPoses::PanToDegrees(float pan) {
    constexpr float kMostDegrees = 40;
    // The turn slows down towards its limit: at half of kMostPan left is 0.5 and the result is 35
    // degrees, at the full pan it is 40. The sign of the pan is put back at the end.
    const float left = 1 - std::min(1.0f, std::abs(pan) / kMostPan);
    return std::copysign(kMostDegrees * (1 - left * left * left), pan);
}

void InGameChooseClassPoses::SetCameraPan(float pan) {
    if (isInInfoPose_ || ended_ || CharacterPositions.empty()) return;
    // The player's hand goes before a running flight, and the camera jumps to the panned view.
    if (flight_) flight_->Stop();
    pan_ = std::clamp(pan, -kMostPan, kMostPan);
    Look(TeamView());
}

// The camera's view of the whole team, around the user's hero.
InGameChooseClassPoses::View InGameChooseClassPoses::TeamView() const {
    if (CharacterPositions.empty()) return start_;
    const glm::vec3 middle = CharacterPositions[0]->transform.Position();
    const glm::quat turn = glm::angleAxis(glm::radians(PanToDegrees(pan_)), glm::vec3(0, 1, 0));
    // Place and rotation get the same turn, so the camera circles the user's hero and keeps him at
    // the same spot in the picture. A pan of 0 gives start_ again.
    return {middle + turn * (start_.position - middle), turn * start_.rotation, start_.fieldOfView,
            start_.wide};
}

// --- The end

void InGameChooseClassPoses::StartEnd() {
    // Later calls do nothing. The flag also keeps OnLateUpdate from filling the slots again while
    // the end runs.
    if (std::exchange(ended_, true)) return;
    if (flight_) flight_->Stop();
    StartRoutine(EndDelayed());
}

// The views of the match are there a few pictures after the pause.
Routine InGameChooseClassPoses::EndDelayed() {
    for (const auto& slot : slots_) {
        Clear(*slot);
        if (slot->name) slot->name->Object().Destroy();
    }
    // Let go before the wait, since the views of the match need these pictures to return.
    worldPause_.reset();
    for (int i = 0; i < 4; ++i) co_await NextFrame{};
    // The target is read only now, after the wait, so it is where the match camera stands at that
    // moment. Without that camera the stage goes at once.
    if (matchCamera_) co_await FlyTo(ViewOf(*matchCamera_->Object().Get<Camera>()));
    Object().Destroy();
}

void InGameChooseClassPoses::EndLock() {
    ended_ = true;
    worldPause_.reset();
    // StartEnd leaves the picture with this camera during the flight back; it is let go here, by
    // way of OnDestroy.
    picture_.reset();
    for (const auto& slot : slots_) {
        Clear(*slot);
        if (slot->name) slot->name->Object().Destroy();
    }
}

void InGameChooseClassPoses::OnDestroy() {
    // A stage that is destroyed early must let go of the pause and the picture too. After a normal
    // end the pause is already gone and the slots are empty.
    EndLock();
}

}  // namespace grindle
