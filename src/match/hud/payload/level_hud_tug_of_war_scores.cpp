/*
 * Draws the state of the cart: its place on the bar, its pushers and both scores. Each late update
 * works out which team is on the left and hands that to the drawing steps, so colours, bars,
 * arrows and labels agree within a frame. The score label and effect can also be asked for by team
 * from outside.
 */
#include "match/hud/payload/level_hud_tug_of_war_scores.h"

#include <algorithm>
#include <cmath>

#include "engine/frame/engine.h"
#include "foundation/text/char_array.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/level/level_payload_manager.h"
#include "simulation/level/level_scores.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {
namespace {

// An amount of 2 lights the first two marks. One above the number of marks lights them all, and
// zero or less lights none.
void ShowAmount(const std::vector<SceneObject*>& marks, int amount) {
    for (size_t i = 0; i < marks.size(); ++i) {
        SetActiveIfExists(marks[i], static_cast<int>(i) < amount);
    }
}

void SetColours(const std::vector<Graphic*>& graphics, const Colour& colour) {
    for (Graphic* graphic : graphics) graphic->SetColour(colour);
}

}  // namespace

void LevelHudTugOfWarScores::Inject(Container& scope) {
    MatchPanel::Inject(scope);
    payloadManager_ = world_->FindComponent<LevelPayloadManager>();
}

void LevelHudTugOfWarScores::OnLateUpdate() {
    if (!payloadManager_) return;
    const TugOfWarSides sides(*payloadManager_, *hooks_);
    SetColours(ColorUserImages, hooks_->GetTeamColor(sides.left));
    SetColours(ColorEnemyImages, hooks_->GetTeamColor(sides.right));
    ShowProgress(sides);
    ShowPushers(sides);
    ShowScores(sides);
}

// The cart is eased along the bar in small steps; when it is put back, that is seen at once.
void LevelHudTugOfWarScores::ShowProgress(const TugOfWarSides& sides) {
    constexpr float kEasedBelow = 0.2f;
    constexpr float kSpeed = 2;
    const float progress = payloadManager_->Progress().FloatValue();
    // The shown value starts at -1, so the first progress of 0 or more is too far off to be eased
    // and is taken at once.
    const bool isStep = std::abs(lastPercent_ - progress) < kEasedBelow;
    // From 0.5 towards 0.6, a frame of 0.05 s covers a tenth of the gap and gives 0.51. The cap of
    // 1 prevents overshooting in a long frame.
    const float part = isStep ? std::min(1.0f, kSpeed * GetEngine().time.delta) : 1;
    lastPercent_ = std::lerp(lastPercent_, progress, part);
    // Progress is mirrored when team 2 is on the left: 0.3 is then seen at 0.7.
    const float seen = sides.left == 2 ? 1 - lastPercent_ : lastPercent_;
    if (myTeamBar) myTeamBar->SetValue(seen);
    if (enemyTeamBar) enemyTeamBar->SetValue(1 - seen);
    if (!tugKart) return;
    auto* place = tugKart->Object().Get<UiRect>();
    place->SetAnchors({seen, 0.5f}, {seen, 0.5f});
    place->SetAnchoredPosition({0, 0});
    // An owner of zero or less means that no team holds the cart, which gives it the neutral
    // colour.
    const int owner = payloadManager_->KartControlZone().OwningTeam();
    tugKart->SetColour(owner > 0 ? hooks_->GetTeamColor(owner) : kartNeutralColor);
}

// Pushers on a one-way road only count while nobody holds them up.
void LevelHudTugOfWarScores::ShowPushers(const TugOfWarSides& sides) const {
    const EntityControlZone& zone = payloadManager_->KartControlZone();
    const int left = zone.GetTeamEntitiesCount(sides.left);
    const int right = zone.GetTeamEntitiesCount(sides.right);
    const bool isOneWay = payloadManager_->IsSingleDirection();
    // On a one-way road, three against one shows two arrows on the left, and one against two shows
    // none. Otherwise both sides show their full number.
    ShowAmount(kartMyTeamArrows, isOneWay ? std::max(0, left - right) : left);
    ShowAmount(kartEnemyArrows, isOneWay ? 0 : right);
    SetActiveIfExists(contestedHolder, zone.Contested());
    if (!contestedCountTxt) return;
    CharArray& text = CharArray::CleanShared();
    // If this is skipped the text stays empty, which clears an old number from the label.
    if (right > 0 && zone.Contested()) text.WriteRaw(right);
    contestedCountTxt->SetText(text.View());
}

void LevelHudTugOfWarScores::ShowScores(const TugOfWarSides& sides) const {
    const auto show = [&](Label* label, int team) {
        if (!label) return;
        const int score = world_->Scores->GetTeamScore(team);
        // The buffer is shared, so the text is handed to the label before the next score is
        // written.
        label->SetText(CharArray::CleanShared().Write(score).View());
    };
    show(team1ScoreTxt, sides.left);
    show(team2ScoreTxt, sides.right);
}

// This and ShowScored need the payload manager, so they may only be called in a level that has
// one. Any team that is not on the left counts as the right side.
const Label* LevelHudTugOfWarScores::ScoreOf(int team) const {
    return team == TugOfWarSides(*payloadManager_, *hooks_).left ? team1ScoreTxt : team2ScoreTxt;
}

void LevelHudTugOfWarScores::ShowScored(int team) const {
    const bool isLeft = team == TugOfWarSides(*payloadManager_, *hooks_).left;
    if (UIAnimSequence* effect = isLeft ? team1ScoreVfx : team2ScoreVfx)
        effect->OnTriggerSequence();
}

}  // namespace grindle
