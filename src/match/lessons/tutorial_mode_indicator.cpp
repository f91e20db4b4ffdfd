/*
 * Runs what the lessons of the modes have in common, while a subclass supplies the lesson, the
 * choice of prompt, the goal and the enemies to mark. Once the lesson is found, each update either
 * coaches or clears the text, and then turns the arrow. Enemies take another path: the pointer
 * calls PopulatePositions in its own late update, and IsMarked filters them.
 */
#include "match/lessons/tutorial_mode_indicator.h"

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/logging/logger.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/level/world_layout.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "simulation/spatial/circle_shape.h"
#include "worldview/overlays/team_offscreen_overlay_manager.h"
#include "worldview/views/world_view.h"

namespace grindle {

void TutorialModeIndicator::Inject(Container& scope) {
    scope.Get(world_, worldView_);
    if (auto* bubbles = scope.Find<TeamOffscreenOverlayManager>()) bubbles->LeaveOutObjectives();
}

void TutorialModeIndicator::OnWake() {
    if (enemiesPointer) enemiesPointer->Populator = this;
    SetActiveIfExists(Arrow, false);
}

void TutorialModeIndicator::OnInjected() {
    // FindLesson also stores what it finds in the subclass, whose Evaluate reads it unchecked.
    // That is why the object is switched off when there is no lesson.
    if (const char* missing = FindLesson()) {
        Logger::Warn(std::string("Couldn't find ") + missing + " to display " + ToString());
        Object().SetActive(false);
    }
    Object().SetSiblingIndex(0);
}

void TutorialModeIndicator::OnUpdate() {
    if (world_->HasEnded()) return Object().Destroy();
    if (HasHero() && IsReady()) {
        Coach();
    } else {
        // The text goes, but a running wait stands still, since only Coach counts it down.
        ShowNothing();
    }
    PointArrow();
}

void TutorialModeIndicator::Coach() {
    // After Wait(1) and with a delta of 0.25, four updates only count down and the fifth
    // evaluates. The prompt stays up meanwhile.
    if (secondsBeforeChange_ > 0) {
        secondsBeforeChange_ -= GetEngine().time.delta;
        return;
    }
    // Cleared only here, so the marks on enemies last through a wait, and an Evaluate that still
    // wants them has to set it again.
    shouldPointAtEnemies_ = false;
    Evaluate();
}

bool TutorialModeIndicator::SetTitle(const TutorialPointerText* prompt, bool isWarning) {
    if (!textIndicator) return false;
    const std::optional<Colour> tint =
        isWarning ? std::optional(textIndicator->WarningColor) : std::nullopt;
    return textIndicator->SetTitle(prompt, tint);
}

// The arrow is pointed anew in each picture: what it points to moves, and is somebody else's a
// moment later. Who has heard everything still sees where to go.
void TutorialModeIndicator::PointArrow() {
    if (!Arrow) return;
    const TutorialPointerText* prompt = textIndicator ? textIndicator->Showing() : nullptr;
    // Goal is asked only with a hero and a ready lesson, because subclasses use both there without
    // a check. A prompt can switch the arrow off; no prompt leaves it on.
    const bool points = HasHero() && IsReady() && (!prompt || prompt->pointer);
    const auto goal = points ? Goal() : std::nullopt;
    Arrow->Object().SetActive(goal.has_value());
    if (goal) Arrow->Track(*goal, glm::vec2(0));
}

bool TutorialModeIndicator::HasHero() const {
    const WorldPlayer* user = world_->Players->User();
    return user && user->HasActiveEntity();
}

Entity& TutorialModeIndicator::Hero() const {
    return *world_->Players->User()->GetEntity();
}

int TutorialModeIndicator::EnemyTeam() const {
    return WorldPlayers::GetInvertedTeam(world_->Players->UserTeam());
}

bool TutorialModeIndicator::IsEnemySpawnNear(int range) const {
    const CircleShape* spawn = world_->Layout->GetTeamSpawnPoint(EnemyTeam(), false);
    return spawn && Hero().Position().InRange(spawn->Position, FixedNumber::FromInt(range));
}

void TutorialModeIndicator::PopulatePositions(std::vector<glm::vec3>& positions) {
    if (!HasHero()) return;
    for (const WorldPlayer* player : world_->Players->ActivePlayers()) {
        // The order matters: IsMarked gets the entity by reference, so HasActiveEntity has to be
        // tested before it. Players with a team below 1 are left out.
        if (!player->IsFillerAi || player->Team < 1 || player->Team == Hero().Team() ||
            !player->HasActiveEntity() || !IsMarked(*player->GetEntity())) {
            continue;
        }
        TutorialEntityPointer::AddMarker(positions, *worldView_, *player->GetEntity());
    }
}

}  // namespace grindle
