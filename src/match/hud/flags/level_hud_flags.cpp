/*
 * Keeps the flag marks of the HUD in step with the match. Each update first looks for new flag
 * nodes, then counts afresh who carries what, and last plays the captures noted since the update
 * before. Scored points take another path: a signal hands over an overlay, which is sent flying to
 * a score mark while the score is held back by a temporary amount. That amount is reset when the
 * point lands, or when the HUD is disabled in mid-flight.
 */
#include "match/hud/flags/level_hud_flags.h"

#include <utility>

#include "engine/container/container.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/io/world_io.h"
#include "simulation/level/nodes/flag_node.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/players/world_players.h"
#include "worldview/overlays/flags/flag_point_scored_overlay.h"
#include "worldview/views/world_signals.h"
#include "worldview/voices/halfway_calls.h"

namespace grindle {
namespace {

void ShowFirst(const std::vector<SceneObject*>& marks, size_t count) {
    for (size_t i = 0; i < marks.size(); ++i) SetActiveIfExists(marks[i], i < count);
}
void ShowOnly(const std::vector<SceneObject*>& marks, size_t index) {
    // An index past the end hides all marks.
    for (size_t i = 0; i < marks.size(); ++i) SetActiveIfExists(marks[i], i == index);
}

}  // namespace

void LevelHudFlags::ColourEntry::Activate() const {
    for (Graphic* graphic : graphics) graphic->SetColour(color);
}

void LevelHudFlags::Inject(Container& scope) {
    MatchPanel::Inject(scope);
    scope.Get(temporaryScore_, temporaryScoreReset_);
    scope.Find(conversation_);
    scope.Find<HalfwayCalls>();  // begins to watch the scores
    connections_.emplace_back(scope.Get<FlagPointScoredSignal>(),
                              Bind<&LevelHudFlags::OnPointScored>(this));
}

void LevelHudFlags::OnInjected() {
    FindNewNodes();
    ShowCounts();
}

void LevelHudFlags::OnUpdate() {
    FindNewNodes();
    ShowCounts();
    // The list is emptied before it is walked, so a capture is played once and a new one would go
    // into a fresh list.
    for (const int team : std::exchange(capturedBy_, {})) ShowCaptured(team);
}

void LevelHudFlags::FindNewNodes() {
    const auto& all = world_->Nodes->AllNodes();
    // The index carries on from the last call, so a node is looked at and connected just once.
    // This relies on new nodes being added at the end of the list.
    for (; seenNodes_ < all.size(); ++seenNodes_) {
        auto* node = dynamic_cast<LvlPickupFlagSpawnNode*>(all[seenNodes_].get());
        if (!node) continue;
        connections_.emplace_back(node->Captured, Bind<&LevelHudFlags::OnCaptured>(this));
        spawnerNodes_.push_back(node);
    }
}

void LevelHudFlags::ShowCounts() const {
    const int team = world_->Players->UserOrSpectateTeam();
    size_t ours = 0;
    size_t theirs = 0;
    size_t free = 0;
    for (const LvlPickupFlagSpawnNode* node : spawnerNodes_) {
        const Entity* carrier = node->CarryingEntity();
        if (carrier) {
            ++(carrier->Team() == team ? ours : theirs);
        } else if (node->IsFlagOnGround()) {
            // A flag that is neither carried nor on the ground counts nowhere, so the three
            // numbers can add up to less than the number of flag nodes.
            ++free;
        }
    }
    const auto tell = [](SceneObject* mark, const ColourSection& colours, bool isSo) {
        SetActiveIfExists(mark, isSo);
        colours.Set(isSo);
    };
    tell(myTeamOwned, myTeamOwnedColour, ours > 0);
    tell(enemyTeamOwned, enemyTeamOwnedColour, theirs > 0);
    // This tells that nobody carries a flag, even if some lie free.
    tell(noTeamOwned, noTeamOwnedColour, ours + theirs == 0);
    ShowFirst(myTeamFlags, ours);
    ShowFirst(otherTeamFlags, theirs);
    ShowFirst(uncappedFlags, free);
    // The count is itself the index: with 2 flags held, ShowFirst lights marks 0 and 1 above,
    // while here mark 2 alone is lit, and mark 0 stands for none.
    ShowOnly(myTeamSpeeds, ours);
    ShowOnly(otherTeamSpeeds, theirs);
}

void LevelHudFlags::OnCaptured(int team) {
    // Captures that come while the match is still catching up are dropped, or they would all be
    // played at once later.
    if (world_->IO->CaughtUpToLive() && Running()) capturedBy_.push_back(team);
}

void LevelHudFlags::ShowCaptured(int team) const {
    const bool isOurs = team == world_->Players->UserOrSpectateTeam();
    if (UIAnimSequence* capture = isOurs ? myTeamCapture : otherTeamCapture) {
        capture->OnTriggerSequence();
    }
    if (!conversation_) return;
    conversation_->Dispatch(isOurs ? "medal-team-take" : "medal-enemy-take", nullptr,
                            IngameConversationPlayMode::Queue);
}

// --- Points on their way

void LevelHudFlags::OnPointScored(Entity& entity, FlagPointScoredOverlay& overlay) {
    if (!Running() || world_->HasEnded()) return;
    // Points that are gone are swept out here, so the list does not grow through the whole match.
    std::erase_if(flying_, [](const PooledReference& point) { return !point.Target(); });
    flying_.emplace_back(overlay.Object().Get<PooledScenoObject>());
    temporaryScore_->Dispatch(entity, 1);
    const bool isOurs = entity.Team() == world_->Players->UserOrSpectateTeam();
    const SceneObject* target = isOurs ? pointScoredPositionPlayer : pointScoredPositionEnemy;
    // Without a mark for that side the point flies to the HUD's own object.
    overlay.MoveTo((target ? *target : Object()).transform.Position());
    // The overlay is pooled and may come back with this handler still on it, hence the unique add.
    overlay.Complete.AddUnique(Bind<&LevelHudFlags::OnPointLanded>(this));
}

void LevelHudFlags::OnPointLanded() {
    temporaryScoreReset_->Dispatch();
}

void LevelHudFlags::RemoveFlying() {
    // Points still in flight will not land on a disabled HUD, so each gets its reset here before
    // it goes back to the pool.
    for (const PooledReference& point : std::exchange(flying_, {})) {
        if (!point.Target()) continue;
        temporaryScoreReset_->Dispatch();
        point.Target()->Release();
    }
}

}  // namespace grindle
