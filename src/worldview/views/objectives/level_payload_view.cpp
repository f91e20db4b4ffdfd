/*
 * Moves the cart's object after its simulated entity, keeps the markers along its line up to date
 * and shows its speed. Init does the setup only if the world has a payload manager, and OnUpdate
 * rests without one. Score changes merely set flags, which the next update turns into reached
 * markers. Markers and the line's checkpoints share their index, and CleanUp gives the markers
 * back to the pool.
 */
#include "worldview/views/objectives/level_payload_view.h"

#include <algorithm>
#include <cmath>
#include <glm/trigonometric.hpp>
#include <utility>

#include "app/pools/sceno_object_pooling.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/text/char_replacer.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity_position.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_payload_manager.h"
#include "simulation/level/level_scores.h"
#include "worldview/camera/move_towards.h"
#include "worldview/views/world_view.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {

void LevelPayloadView::Inject(Container& scope) {
    scope.Get(world_, worldView_, pool_);
    looks_ = &WorldspaceUiOf(world_->Setup.Config);
}

void LevelPayloadView::Init(Entity&) {
    View()->AutoRemove = false;  // the cart stays for the end of the match
    payloadManager_ = world_->FindComponent<LevelPayloadManager>();
    if (!payloadManager_) return;
    scored_ = Connection(world_->Scores->TeamScoreChanged,
                         Bind<&LevelPayloadView::OnTeamScoreChanged>(this));
    // Starts at the present speed, so the display doesn't climb from 0.
    speed_ = CalculateCurrentSpeedValue();
    MakeCheckpoints();
    if (!payloadController) return;
    payloadController->SetScoring(*world_->Scores);
    payloadController->SetPayloadManager(*payloadManager_);
}

void LevelPayloadView::CleanUp() {
    scored_.Disconnect();
    for (const PooledReference& marker : std::exchange(checkPoints_, {})) {
        // A marker may be gone already, so only those still found are released.
        if (PooledScenoObject* object = marker.Target()) object->Release();
    }
    if (payloadController) payloadController->CleanUp();
    payloadManager_ = nullptr;
    hasScored_ = isNews_ = false;
}

void LevelPayloadView::OnTeamScoreChanged(int, int) {
    hasScored_ = true;
    // One live change is enough: several changes may come before the next update, and a replayed
    // one must not cancel the news.
    isNews_ |= world_->IO->CaughtUpToLive();
}

void LevelPayloadView::OnUpdate() {
    if (!payloadManager_) return;
    Move();
    if (payloadManager_->Line().IsClamped()) UpdateCheckPointPositions();
    // Both flags are cleared as they are read, so a change is handled once.
    if (std::exchange(hasScored_, false)) UpdateReached(std::exchange(isNews_, false));
    // The shown speed follows the real one by a limited amount per second, so that it doesn't
    // jump.
    speed_ = MoveTowards(speed_, CalculateCurrentSpeedValue(),
                         looks_->payloadSpeedDisplayMoveTowards * GetEngine().time.delta);
    SetSpeedDisplay(speed_);
}

void LevelPayloadView::Move() {
    constexpr float kGlide = 10;
    constexpr float kFullTurn = 360;
    const Entity& kart = *GetEntity();
    const float delta = GetEngine().time.delta;
    Transform& transform = Object().transform;
    const glm::vec3 to = WorldViewUtils::ToVector3XZ(kart.Positioning->ViewPredictedPosition);
    // Covers a share of the remaining way: half of it at a delta of 0.05. From 0.1 on the share is
    // capped at 1, or the cart would overshoot.
    transform.SetPosition(glm::mix(transform.Position(), to, std::min(1.0f, kGlide * delta)));
    if (!kart.Facing().HasMagnitude()) return;
    const glm::quat facing = WorldViewUtils::ToRotationY(kart.Facing());
    const glm::quat now = transform.Rotation();
    // The absolute value is taken because a quaternion and its negative are the same rotation; the
    // cap at 1 keeps rounding from giving acos an input outside its range.
    const float apart =
        glm::degrees(2 * std::acos(std::min(1.0f, std::abs(glm::dot(now, facing)))));
    // rotationSpeed counts full turns per second: 0.5 at a delta of 0.1 allows 18 degrees, so a
    // turn of 90 goes a fifth of the way. The division is reached only when apart is above this
    // limit, hence never with 0.
    const float most = rotationSpeed * kFullTurn * delta;
    transform.SetRotation(apart <= most ? facing : glm::slerp(now, facing, most / apart));
}

// --- Checkpoints

void LevelPayloadView::MakeCheckpoints() {
    const auto& checkpoints = payloadManager_->Line().Checkpoints;
    const int count = static_cast<int>(checkpoints.size());
    for (int i = 0; i < count; ++i) {
        // The first and the last take the prototype for ends, if there is one.
        const bool isEnd = i == 0 || i == count - 1;
        auto* marker = pool_->TryGetC(
            isEnd && lastCheckpointPrototype ? lastCheckpointPrototype : checkpointPrototype,
            &worldView_->Object());
        if (!marker) return;
        checkPoints_.emplace_back(marker->Object().Get<PooledScenoObject>());
        marker->Init(payloadManager_->GetTeamForCheckPointIndex(i));
        PlaceCheckpoint(*marker, checkpoints[static_cast<size_t>(i)].progress);
        // On a road with a single direction the first checkpoint is only the start, and stays
        // hidden.
        marker->Object().SetActive(i > 0 || !payloadManager_->IsSingleDirection());
    }
    // Checkpoints reached before the view was made are shown without sound or effect.
    UpdateReached(false);
}

// Each checkpoint faces those who come to take it.
void LevelPayloadView::PlaceCheckpoint(const LevelPayloadCheckpointView& marker,
                                       FixedNumber progress) const {
    constexpr FixedNumber kStep = FixedNumber::FromTwoDecimal(1);
    const LineProgress& line = payloadManager_->Line();
    const FixedNumber at = line.GetClampedProgress(progress);
    const FVector position = line.GetPosition(at);
    // The direction comes from a second point 0.01 further along. For team 1 at 0.50 that is 0.51,
    // so the marker looks towards lower progress; for team 2 it is 0.49 and the marker looks the
    // other way. Where both points coincide, the rotation is kept.
    const FVector before = line.GetPosition(marker.GoalForTeam() < 2 ? at + kStep : at - kStep);
    Transform& transform = marker.Object().transform;
    transform.SetPosition(WorldViewUtils::ToVector3XZ(position));
    const FVector way = position - before;
    if (way.HasMagnitude()) transform.SetRotation(WorldViewUtils::ToRotationY(way));
}

// In overtime the road closes in from both ends, and takes its last checkpoints along.
void LevelPayloadView::UpdateCheckPointPositions() {
    const auto& checkpoints = payloadManager_->Line().Checkpoints;
    for (size_t i = 0; i < checkPoints_.size(); ++i) {
        const PooledScenoObject* marker = checkPoints_[i].Target();
        if (!marker) continue;
        const bool isEnd = i == 0 || i + 1 == checkPoints_.size();
        // The ends are placed even if they are marked as removed; only those between them are
        // hidden.
        if (!isEnd && checkpoints[i].removed) {
            marker->Object().SetActive(false);
        } else {
            PlaceCheckpoint(*marker->Object().Get<LevelPayloadCheckpointView>(),
                            checkpoints[i].progress);
        }
    }
}

// Passes the state of all the markers each time; each one finds out for itself whether it is new.
void LevelPayloadView::UpdateReached(bool justReached) {
    for (size_t i = 0; i < checkPoints_.size(); ++i) {
        const PooledScenoObject* marker = checkPoints_[i].Target();
        if (!marker) continue;
        marker->Object().Get<LevelPayloadCheckpointView>()->SetCheckpointReached(
            payloadManager_->Line().Checkpoints[i].reached, justReached);
    }
}

// --- Speed

float LevelPayloadView::CalculateCurrentSpeedValue() const {
    const FixedNumber factor =
        FixedNumber::FromThreeDecimal(looks_->payloadSpeedDeltaMultiplier3dp);
    // The sign is dropped, so both directions read alike: a multiplier of 1500 means 1.5, and a
    // delta of -2 gives 3.
    return std::abs((payloadManager_->SpeedDelta() * factor).FloatValue());
}

void LevelPayloadView::SetSpeedDisplay(float value) {
    if (speedDisplayTxt) {
        CharArray& text = CharArray::CleanShared();
        WriteReplaced(text, looks_->payloadSpeedDisplayFormat,
                      CharReplacer::CleanShared().Bind("speed", static_cast<int>(value)));
        speedDisplayTxt->SetText(text.View());
    }
    if (speedDisplayImage) {
        speedDisplayImage->SetFillAmount(looks_->payloadSpeedDisplayImageMultiplier * value);
    }
}

}  // namespace grindle
