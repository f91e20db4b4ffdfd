/*
 * Puts the level's checkpoints on the cart's bar and plays an effect when one is reached. The
 * markers are made once at injection, in the order of the line's checkpoints. Late in each frame
 * they are placed, then coloured, and a change seen while the match is live shows a message and
 * sends a graphic to the scorer's label. The score's own effect follows when that graphic lands.
 */
#include "match/hud/payload/level_hud_payload_checkpoints.h"

#include <algorithm>
#include <utility>

#include "app/assets/game_asset_loader.h"
#include "engine/frame/engine.h"
#include "engine/tweens/value_tween.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_payload_manager.h"
#include "simulation/players/world_players.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

// --- One checkpoint

void LevelHudPayloadCheckpoint::OnWake() {
    // The colour from the prefab has to be kept before SetOwned first paints over it with a
    // team's.
    if (colorImg) neutralColor_ = colorImg->GetColour();
    SetActiveIfExists(ownedVfx, false);
}

bool LevelHudPayloadCheckpoint::SetOwned(bool owned, const Colour& defender) {
    if (colorImg) colorImg->SetColour(owned ? neutralColor_ : defender);
    SetActiveIfExists(ownedVfx, owned);
    // True on a change in either direction, so the caller still has to check that the checkpoint
    // is now reached.
    return std::exchange(isOwned_, owned) != owned;
}

void LevelHudPayloadCheckpoint::SetProgress(float progress) const {
    auto* place = Object().Get<UiRect>();
    const float y = place->GetPlacement().anchorMin.y;
    // Both anchors on one point with no offset put the marker at that fraction of its parent's
    // width, while its height on the bar stays.
    place->SetAnchors({progress, y}, {progress, y});
    place->SetAnchoredPosition({0, 0});
}

void LevelHudPayloadCheckpoint::SetProgressSmooth(float progress) const {
    constexpr float kSpeed = 5;
    const float now = Object().Get<UiRect>()->GetPlacement().anchorMin.x;
    // A frame of 0.02 s covers a tenth of the way that is left. The cap of 1 keeps a frame longer
    // than 0.2 s from overshooting.
    SetProgress(std::lerp(now, progress, std::min(1.0f, kSpeed * GetEngine().time.delta)));
}

// --- All checkpoints

void LevelHudPayloadCheckpoints::Inject(Container& scope) {
    MatchPanel::Inject(scope);
    scope.Get(assets_);
    // The base class has to be injected first, because world_ is used here.
    payloadManager_ = world_->FindComponent<LevelPayloadManager>();
}

void LevelHudPayloadCheckpoints::OnInjected() {
    pauses_ = Connection(world_->IO->FramesPauseChanged,
                         Bind<&LevelHudPayloadCheckpoints::OnFramesPauseChanged>(this));
    HideIfParented(checkpointPrototype);
    HideIfParented(checkpointToScoreVfxPrototype);
    if (!payloadManager_ || !checkpointPrototype) return;
    SceneObject* bar = checkpointPrototype->Object().Parent();
    for (size_t i = 0; i < payloadManager_->Line().Checkpoints.size(); ++i) {
        // The start of a one-way road gets no marker, but a null holds its slot so that an index
        // here still fits the line's checkpoints. Loops over checkpoints_ must check for it.
        const bool isStart = i == 0 && payloadManager_->IsSingleDirection();
        checkpoints_.push_back(isStart ? nullptr
                                       : assets_->InstantiateInjected(checkpointPrototype, bar));
        if (isStart) continue;
        checkpoints_.back()->Object().SetSiblingIndex(checkpointPrototype->Object().SiblingIndex());
        checkpoints_.back()->Object().SetActive(true);
    }
}

void LevelHudPayloadCheckpoints::OnLateUpdate() {
    if (!payloadManager_) return;
    Place(TugOfWarSides(*payloadManager_, *hooks_));
    const bool isLive = world_->IO->CaughtUpToLive() && !world_->IO->FramesPaused();
    // News needs two live looks in a row. A change of pause clears the flag, so the first look
    // afterwards takes the state over in silence and the next one may announce.
    const bool wasUpToDate = std::exchange(isUpToDate_, isLive);
    const auto& line = payloadManager_->Line();
    for (size_t i = 0; i < checkpoints_.size(); ++i) {
        LevelHudPayloadCheckpoint* checkpoint = checkpoints_[i];
        if (!checkpoint || line.Checkpoints[i].removed) continue;
        const int defender = payloadManager_->GetTeamForCheckPointIndex(static_cast<int>(i));
        const bool reached = line.Checkpoints[i].reached;
        // This runs before the checks for live play, so that what was reached while catching up is
        // already recorded and is not announced later.
        const bool isNews = checkpoint->SetOwned(reached, hooks_->GetTeamColor(defender));
        if (!isNews || !reached || world_->HasEnded() || !isLive || !wasUpToDate) continue;
        // The point goes to the team that did not defend the checkpoint.
        OnReached(*checkpoint, WorldPlayers::GetInvertedTeam(defender));
    }
}

// In overtime the ends of the road move towards each other, and what lies beyond is out of play.
void LevelHudPayloadCheckpoints::Place(const TugOfWarSides& sides) {
    const auto& line = payloadManager_->Line();
    // Nothing is placed at first, so the markers jump to their places then and whenever the sides
    // change. With the same sides they glide, and only while the line is clamped.
    const bool isPlaced = placedFor_ == sides;
    if (isPlaced && !line.IsClamped()) return;
    for (size_t i = 0; i < checkpoints_.size(); ++i) {
        if (!checkpoints_[i]) continue;
        const auto& checkpoint = line.Checkpoints[i];
        const float seen = sides.Seen(line.GetClampedProgress(checkpoint.progress));
        checkpoints_[i]->Object().SetActive(!checkpoint.removed);
        isPlaced ? checkpoints_[i]->SetProgressSmooth(seen) : checkpoints_[i]->SetProgress(seen);
    }
    placedFor_ = sides;
}

void LevelHudPayloadCheckpoints::OnReached(const LevelHudPayloadCheckpoint& checkpoint,
                                           int scorer) {
    const bool isOurs = scorer == hooks_->UserOrSpectateTeam();
    if (UIAnimSequence* message = isOurs ? scoreMessageYourTeamAnim : scoreMessageOtherTeamAnim) {
        message->Object().SetActive(true);
        message->OnTriggerSequence();
    }
    if (!scores) return;
    // Without a graphic to fly, the score's effect plays at once.
    checkpointToScoreVfxPrototype ? Fly(checkpoint, scorer) : scores->ShowScored(scorer);
}

void LevelHudPayloadCheckpoints::Fly(const LevelHudPayloadCheckpoint& checkpoint, int scorer) {
    const Label* score = scores->ScoreOf(scorer);
    if (!score) return;
    SceneObject& flying =
        GetEngine().Instantiate(checkpointToScoreVfxPrototype->Object(), &Object());
    flying.transform.SetPosition(checkpoint.Object().transform.Position());
    flying.SetActive(true);
    flying.Get<Graphic>()->SetColour(hooks_->GetTeamColor(scorer));
    const Property<glm::vec3> place{&flying, [&flying] { return flying.transform.Position(); },
                                    [&flying](glm::vec3 at) { flying.transform.SetPosition(at); }};
    const auto flight = To(place, score->Object().transform.Position(),
                           {.seconds = checkpointToScoreDuration, .ease = checkpointToScoreEase});
    // The score's effect waits for the landing, and only then is the flying copy destroyed.
    flight->onComplete.push_back([this, &flying, scorer] {
        scores->ShowScored(scorer);
        flying.Destroy();
    });
    GetEngine().tweens.Start(flight);
}

}  // namespace grindle
