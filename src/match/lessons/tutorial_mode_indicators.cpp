/*
 * Holds the lessons for control zones, the flag and the payload, each choosing one prompt per look
 * from the state of the world. Evaluate first sorts by distance: far away it sends the hero to the
 * objective or warns of the enemy spawn, and close by it hands over to a second method for what
 * happens there. Counters limit repeated prompts, and they rise only when SetTitle reports a new
 * showing. Wait sets the time to the next look, while Goal and IsMarked are asked between looks
 * too.
 */
#include "match/lessons/tutorial_mode_indicators.h"

#include <algorithm>

#include "engine/container/container.h"
#include "engine/objects/scene_object.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity_control_zone.h"
#include "simulation/level/level_payload_manager.h"
#include "simulation/level/nodes/flag_node.h"
#include "simulation/level/nodes/shape_nodes.h"
#include "simulation/level/nodes/tutorial_nodes.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "simulation/spatial/shape.h"
#include "worldview/views/world_view.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

// Lifts the arrow's goal one unit off the ground or off the tracked object.
constexpr glm::vec3 kAbove(0, 1, 0);

bool IsWithin(int range, FVector place, const Entity& entity) {
    return place.InRange(entity.Position(), FixedNumber::FromInt(range));
}

int WholeRadius(const EntityControlZone& zone) {
    return zone.ZoneRadius().IntValue();
}

}  // namespace

// --- Control zones

void TutorialControlZoneIndicator::Inject(Container& scope) {
    // The base sets world_ and worldView_, which the hooks below use without a check.
    TutorialModeIndicator::Inject(scope);
    scope.Get(tutorialPointer_);
}

const char* TutorialControlZoneIndicator::FindLesson() {
    lesson_ = world_->Nodes->FindNodeType<LvlTutorialControlZonesNode>();
    return lesson_ ? nullptr : "LvlTutorialControlZonesNode";
}

bool TutorialControlZoneIndicator::IsReady() {
    // Zone() dereferences this pointer, so without a current zone neither Evaluate nor Goal may
    // run.
    return lesson_->CurrentControlZone;
}

const EntityControlZone& TutorialControlZoneIndicator::Zone() const {
    return *lesson_->CurrentControlZone;
}

bool TutorialControlZoneIndicator::IsInRange(int range, const Entity& entity) const {
    // With a zone radius of 4, a range of 0 tests 4 units and a range of 9 tests 9. A distance of
    // 0 in the lesson's settings therefore means the zone itself.
    return IsWithin(range > 0 ? range : WholeRadius(Zone()), Zone().Position(), entity);
}

void TutorialControlZoneIndicator::Evaluate() {
    constexpr int kLeftBehind = 5;
    constexpr float kScoreShown = 3;
    const auto& prompts = lesson_->NodeTemplate;
    if (textIndicator) textIndicator->Names = {{"zone", Zone().zoneName}};
    const bool hasFirst = lesson_->FirstControlZone->OwningTeam() == Hero().Team();
    // The exchange has to stay last: it marks the praise as given, and must not do so while the
    // first phase still runs or the zone belongs to somebody else.
    if (!lesson_->IsInFirstControlZonePhase() && hasFirst && !std::exchange(shownCaptured_, true)) {
        SetTitle(prompts.capturedControlZone.Get());
        tutorialPointer_->Dispatch(HudPointAt::MyScore, kScoreShown);
        // The wait is as long as the pointer at the score, so the next prompt does not replace
        // this one while the score is pointed out.
        return Wait(kScoreShown);
    }
    // With a radius of 4 the hero has to be more than 9 units away for this warning. Closer in, an
    // enemy zone is handled by the distance tests below.
    if (Zone().OwningTeam() == EnemyTeam() &&
        !IsInRange(WholeRadius(Zone()) + kLeftBehind, Hero())) {
        SetTitle(prompts.lostControlZone.Get(), true);
        return Wait(1);
    }
    if (IsInRange(prompts.controlZoneTooFarDistance, Hero())) return EvaluateNearZone();
    if (IsEnemySpawnNear(prompts.enemyTeamRange)) {
        SetTitle(prompts.enemySpawnPointWarn.Get(), true);
    } else if (!lesson_->IsInFirstControlZonePhase() && timesShownGotoOtherCz_ < 1) {
        // While this prompt is up already, or without a text indicator, nothing is counted and no
        // wait starts. After a new showing the counter is 1, and the look five seconds later falls
        // through to the plain prompt.
        if (!SetTitle(prompts.goto2ndControlZone.Get(), true)) return;
        ++timesShownGotoOtherCz_;
        Wait(5);
    } else {
        SetTitle(prompts.gotoControlZone.Get());
    }
}

void TutorialControlZoneIndicator::EvaluateNearZone() {
    const auto& prompts = lesson_->NodeTemplate;
    // Comes before the test for standing inside, so a contested zone is announced to a hero who is
    // near but not in it.
    if (Zone().Contested()) {
        SetTitle(prompts.contestedControlZone.Get(), true);
        shouldPointAtEnemies_ = true;
        return Wait(1);
    }
    if (IsInRange(0, Hero())) {
        // Counts 0 and 1 let the prompt appear. The second showing makes it 2, and the next look,
        // a second later, clears the text. Captures in the first phase are not counted.
        if (Zone().OwningTeam() == Hero().Team() || timesShownCapturing2nd_ > 1) {
            ShowNothing();
        } else if (SetTitle(prompts.capturingControlZone.Get()) &&
                   !lesson_->IsInFirstControlZonePhase()) {
            ++timesShownCapturing2nd_;
        }
        return Wait(1);
    }
    if (timesShownStandOnCz_ >= 3) return ShowNothing();
    if (SetTitle(prompts.standOnControlZone.Get())) ++timesShownStandOnCz_;
}

std::optional<glm::vec3> TutorialControlZoneIndicator::Goal() const {
    // Whoever stands in the zone has arrived and needs no arrow.
    if (IsInRange(0, Hero())) return {};
    return WorldViewUtils::ToVector3XZ(Zone().Position()) + kAbove;
}

bool TutorialControlZoneIndicator::IsMarked(const Entity& enemy) const {
    // The flag outlasts the look that set it, but the range is tested in each picture, so an enemy
    // who leaves the zone loses his mark at once.
    return shouldPointAtEnemies_ && IsInRange(0, enemy);
}

// --- Flag

const char* TutorialDeathmatchFlagIndicator::FindLesson() {
    lesson_ = world_->Nodes->FindNodeType<LvlTutorialDeathmatchFlagNode>();
    flagNode_ = world_->Nodes->FindNodeType<LvlPickupFlagSpawnNode>();
    // Only the lesson is reported. Without a flag node IsReady stays false, and the indicator
    // shows nothing.
    return lesson_ ? nullptr : "LvlTutorialDeathmatchFlagNode";
}

bool TutorialDeathmatchFlagIndicator::IsInRange(int range) const {
    return IsWithin(range, flagNode_->Position(), Hero());
}

void TutorialDeathmatchFlagIndicator::SetLimited(const TutorialPointerText* prompt,
                                                 bool isWarning) {
    constexpr int kMost = 2;
    // Counts 0, 1 and 2 let a prompt through, which makes three showings; at 3 it becomes null and
    // the text is cleared. The null test comes first so that the map gets no entry for a null key.
    if (prompt && shownCounts_[prompt] > kMost) prompt = nullptr;
    if (SetTitle(prompt, isWarning) && prompt) ++shownCounts_[prompt];
}

void TutorialDeathmatchFlagIndicator::Evaluate() {
    const auto& prompts = lesson_->NodeTemplate;
    if (!flagNode_->CarryingEntity() && !flagNode_->FlagEntity()) return ShowNothing();
    // This measures to the position of the flag node, whereas the arrow follows the view of the
    // flag or its carrier.
    if (IsInRange(prompts.flagTooFarDistance)) return EvaluateNearFlag();
    if (IsEnemySpawnNear(prompts.enemySpawnWarningRange)) {
        SetTitle(prompts.enemySpawnPointWarning.Get(), true);
    } else {
        SetTitle(prompts.gotoFlag.Get());
    }
}

void TutorialDeathmatchFlagIndicator::EvaluateNearFlag() {
    const auto& prompts = lesson_->NodeTemplate;
    if (IsEnemyComing()) {
        SetLimited(prompts.enemiesIntro.Get(), true);
        // Set here and read in IsEnemyComing, so the warning comes once for each indicator.
        shownEnemyWarning_ = true;
        return Wait(3);
    }
    // Set ahead of the branches, so that each return below leaves a second before the next look.
    Wait(1);
    if (flagNode_->IsFlagOnGround()) return SetLimited(prompts.captureFlag.Get(), false);
    const Entity* carrier = flagNode_->CarryingEntity();
    if (!carrier) return ShowNothing();
    if (carrier->Team() != Hero().Team()) return SetLimited(prompts.killEnemyForFlag.Get(), true);
    // The owner is compared by address: only the user's own player object counts, not a team mate.
    const bool isHis = &carrier->Owner == world_->Players->User();
    SetLimited(isHis ? prompts.holdingFlag.Get() : prompts.protectFlag.Get(), false);
}

bool TutorialDeathmatchFlagIndicator::IsEnemyComing() const {
    const auto& prompts = lesson_->NodeTemplate;
    // Without an intro prompt the answer is no, so the three seconds of waiting are not spent on
    // an empty text.
    if (shownEnemyWarning_ || !prompts.enemiesIntro) return false;
    return std::ranges::any_of(world_->Players->ActivePlayers(), [&](const WorldPlayer* player) {
        return player->IsFillerAi && player->Team != Hero().Team() && player->HasActiveEntity() &&
               IsWithin(prompts.enemyIncomingRange, Hero().Position(), *player->GetEntity());
    });
}

// The goal is the flag, or with it the place where it belongs. The arrow is out of the way of who
// stands close.
std::optional<glm::vec3> TutorialDeathmatchFlagIndicator::Goal() const {
    const Entity* carrier = flagNode_->CarryingEntity();
    // The carrier needs no arrow to himself and is sent to the drop area instead.
    if (carrier && &carrier->Owner == world_->Players->User()) return Home();
    const EntityView* flag = worldView_->Get(carrier ? carrier : flagNode_->FlagEntity());
    if (!flag || IsInRange(lesson_->NodeTemplate.flagTooCloseDistance)) return {};
    return flag->Position() + kAbove;
}

std::optional<glm::vec3> TutorialDeathmatchFlagIndicator::Home() const {
    const auto& homes = flagNode_->TeamFlagDropAreaNodes();
    // Teams count from 1 and areas from 0, so team 1 takes area 0. Team 0 gives -1, which turns
    // into a huge unsigned number, fails the size test and yields no goal.
    const auto own = static_cast<size_t>(Hero().Team() - 1);
    const Shape* home = own < homes.size() ? homes[own]->GetShape() : nullptr;
    if (!home) return {};
    return WorldViewUtils::ToVector3XZ(home->BasePosition()) + kAbove;
}

bool TutorialDeathmatchFlagIndicator::IsMarked(const Entity&) const {
    // Enemies are marked as long as the intro is on the screen, wherever they stand. The pointer
    // asks without IsReady, hence the checks on lesson_ and flagNode_.
    const TutorialPointerText* intro = lesson_ ? lesson_->NodeTemplate.enemiesIntro.Get() : nullptr;
    return intro && flagNode_ && textIndicator && textIndicator->IsShowing(intro);
}

// --- Payload

const char* TutorialPayloadIndicator::FindLesson() {
    lesson_ = world_->Nodes->FindNodeType<LvlTutorialPayloadNode>();
    payloadManager_ = world_->FindComponent<LevelPayloadManager>();
    return lesson_ ? nullptr : "LvlTutorialPayloadNode";
}

bool TutorialPayloadIndicator::IsReady() {
    // The lesson waits for the cart's view as well, because the arrow follows the view. The
    // manager is tested first; the other hooks use it unchecked.
    return payloadManager_ && worldView_->Get(payloadManager_->KartControlZone().entity);
}

bool TutorialPayloadIndicator::IsInRange(int range, const Entity& entity) const {
    // The zone is read anew in each call, so the distance follows the cart.
    const EntityControlZone& zone = payloadManager_->KartControlZone();
    return IsWithin(range > 0 ? range : WholeRadius(zone), zone.Position(), entity);
}

void TutorialPayloadIndicator::Evaluate() {
    const auto& prompts = lesson_->NodeTemplate;
    const bool isNear = IsInRange(prompts.kartTooFarDistance, Hero());
    // Being on the cart counts only within kartTooFarDistance too, so a setting smaller than the
    // zone would narrow it.
    if (isNear && IsInRange(0, Hero())) return EvaluateOnCart();
    if (isNear) {
        if (timesShownStandOnPayload_ >= 3) return ShowNothing();
        if (SetTitle(prompts.standOnPayload.Get())) ++timesShownStandOnPayload_;
    } else if (IsEnemySpawnNear(prompts.enemyTeamRange)) {
        SetTitle(prompts.enemySpawnPointPayload.Get(), true);
    } else {
        SetTitle(prompts.gotoPayload.Get());
    }
}

void TutorialPayloadIndicator::EvaluateOnCart() {
    const auto& prompts = lesson_->NodeTemplate;
    const EntityControlZone& zone = payloadManager_->KartControlZone();
    // Holds for all three branches, and keeps the enemies marked for 1.5 seconds after a contested
    // look.
    Wait(1.5f);
    // Enemies on the cart are worth a warning only where their presence pauses it; otherwise the
    // prompt about moving still applies.
    if (zone.Contested() && zone.PauseWhileContested) {
        SetTitle(prompts.contestedPayload.Get(), true);
        shouldPointAtEnemies_ = true;
    } else if (timesShownMovingPayload_ >= 2) {
        ShowNothing();
    } else if (SetTitle(prompts.movingPayload.Get())) {
        ++timesShownMovingPayload_;
    }
}

std::optional<glm::vec3> TutorialPayloadIndicator::Goal() const {
    const EntityView* cart = worldView_->Get(payloadManager_->KartControlZone().entity);
    if (!cart || IsInRange(0, Hero())) return {};
    return cart->Position() + kAbove;
}

bool TutorialPayloadIndicator::IsMarked(const Entity& enemy) const {
    return shouldPointAtEnemies_ && IsInRange(0, enemy);
}

}  // namespace grindle
