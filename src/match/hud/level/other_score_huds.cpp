/*
 * Fills several small panels of the match HUD from the world: a list of all scores, the lead of
 * one side, a stored value, the hero's kills and the name of the mode. Where news comes as an
 * event, as with team scores and kills, the handler only leaves a note. The next OnLateUpdate
 * takes it with std::exchange, so that it is used once. The other panels ask the world again in
 * OnUpdate.
 */
#include "match/hud/level/other_score_huds.h"

#include <algorithm>

#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/text/char_array.h"
#include "foundation/text/qz_lang.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"
#include "simulation/level/nodes/objective_nodes.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

// --- Everybody's score

void LevelHudMultiTeamScores::Inject(Container& scope) {
    scope.Get(world_);
}

void LevelHudMultiTeamScores::OnInjected() {
    world_->Scores->TeamScoreChanged.Add(Bind<&LevelHudMultiTeamScores::OnTeamScoreChanged>(this));
}

void LevelHudMultiTeamScores::OnLateUpdate() {
    // The note starts as true, so the list is written once even before any score has changed.
    if (std::exchange(changed_, false) && txt) txt->SetText(Describe());
}

std::string LevelHudMultiTeamScores::Describe() const {
    struct Entry {
        int score;
        const WorldPlayer* player;
    };
    constexpr FixedNumber kLastSeconds = FixedNumber::FromInt(60);
    const LevelScores& scores = *world_->Scores;
    const LevelRules& rules = *world_->Rules;
    std::vector<Entry> entries;
    for (const WorldPlayer* player : world_->Players->ActivePlayers()) {
        // Players whose team is not above 0 get no line.
        if (player->Team > 0) entries.push_back({scores.GetTeamScore(player->Team), player});
    }
    // The sort is stable so that players with equal scores keep the order of ActivePlayers.
    std::stable_sort(entries.begin(), entries.end(),
                     [](const Entry& a, const Entry& b) { return a.score > b.score; });
    CharArray text;
    if (scores.WinningScore() > 0) {
        WriteLoc(text, "hud-win-at",
                 CharReplacer::CleanShared().Bind("score", scores.WinningScore()));
    }
    if (rules.EndTime() > 0 && rules.EndTime() - world_->Time() < kLastSeconds) {
        text.Write(text.Length() ? "\n" : "").Write(rules.GetTimeForDisplay());
    }
    for (size_t i = 0; i < entries.size(); ++i) {
        // Only a clear lead is bold: with 12, 9 and 7 the first is marked, with 12, 12 and 7
        // nobody is. A player who is alone leads with any score.
        const bool leads = i == 0 && (entries.size() == 1 || entries[0].score > entries[1].score);
        text.Write(text.Length() ? "\n" : "").Write(leads ? "<b>" : "");
        // The text carries markup for the bold line, so a name has to be escaped or it could bring
        // in markup of its own.
        text.Write(EscapeMarkup(entries[i].player->Name())).Write(": ").Write(entries[i].score);
        if (leads) text.Write("</b>");
    }
    return text.ToString();
}

// --- The lead

void LevelHudTwoTeamScoreDifferenceHud::OnInjected() {
    const int cap = world_->Setup.Ruleset.canScoreDifferenceCap;
    // A cap of 0 means that the rules have no such limit. Draw divides by the cap, so neither this
    // method nor OnUpdate may reach it then.
    if (cap == 0) return Object().Destroy();
    for (Label* label : capScoresTxt) label->SetText(std::to_string(cap));
    Draw(1);
}

void LevelHudTwoTeamScoreDifferenceHud::OnUpdate() {
    if (world_->Setup.Ruleset.canScoreDifferenceCap == 0) return;
    // The part of the remaining way that the bars go in this frame: with lerpSpeed 5 and a frame
    // of 0.02 seconds it is 0.1. Without the limit of 1 they would overshoot after a frame longer
    // than 0.2 seconds.
    Draw(std::min(1.0f, lerpSpeed * GetEngine().time.delta));
    for (size_t i = 0; i < scores_.size(); ++i) {
        const int score = world_->Scores->GetTeamScore(static_cast<int>(i) + 1);
        if (std::exchange(scores_[i], score) == score) continue;
        UIAnimSequence* changed = i == 0 ? team1ScoreChanged : team2ScoreChanged;
        if (changed) changed->OnTriggerSequence();
    }
}

// With 7 to 4 for the user's side and a cap of 5, the lead is 3: that side shows 3 and its bar
// goes towards 3 / 5 = 0.6, while the other shows 0 and goes towards 0. A part of 1 puts the bars
// there at once, as OnInjected does.
void LevelHudTwoTeamScoreDifferenceHud::Draw(float part) {
    const int cap = world_->Setup.Ruleset.canScoreDifferenceCap;
    const WorldPlayers& players = *world_->Players;
    const int lead = world_->Scores->GetTeamScore(players.UserOrSpectateTeam()) -
                     world_->Scores->GetTeamScore(players.InvertedUserOrSpectateTeam());
    const auto show = [&](int ahead, Label* text, Slider* bar, SceneObject* atCap) {
        if (text) text->SetText(CharArray::CleanShared().WriteRaw(ahead).View());
        SetActiveIfExists(atCap, ahead >= cap);
        if (!bar) return;
        const float wanted = static_cast<float>(ahead) / static_cast<float>(cap);
        bar->SetValue(std::lerp(bar->Value(), wanted, part));
    };
    show(std::max(0, lead), team1ScoreTxt, team1Bar, atCapTeam1);
    show(std::max(0, -lead), team2ScoreTxt, team2Bar, atCapTeam2);
}

// --- A stored value

void StoreValueHud::OnInjected() {
    node_ = world_->Nodes->FindNodeType<LvlStoreValueNode>();
}

void StoreValueHud::OnUpdate() {
    // The level may have no such node; the panel then stays as it is.
    if (!node_) return;
    const float part = node_->GetPercent().FloatValue();
    if (percentText) percentText->SetText(CharArray::CleanShared().WritePercent(part, 1, 1).View());
    if (fill) fill->SetFillAmount(part);
    // A team below 0 is passed on as 0.
    if (currentlyHoldingColor) currentlyHoldingColor->Team = std::max(0, node_->GetTeamActive());
}

// --- Kills that are worth something

void StatDisplayHud::OnStart() {
    SetActiveIfExists(killsThisSpawnScoredAnim, false);
}

void StatDisplayHud::OnKillsChanged(int amount, bool fromDeath) {
    // A change that comes from a death earns no shout, nor does one from frames that are only
    // being caught up with. A second change before the next OnLateUpdate replaces the first.
    if (!fromDeath && world_->IO->CaughtUpToLive()) scored_ = amount;
}

void StatDisplayHud::OnLateUpdate() {
    // The hero may not be there yet, so this is tried in each OnLateUpdate until he is. From then
    // on the tracker is kept, which also means that the handler is added only once.
    if (!tracker_) {
        const Entity* hero = hooks_->UserEntity();
        if (!hero) return;
        tracker_ = &hero->Owner.StatsTracker;
        tracker_->KillsThisSpawnChanged.Add(Bind<&StatDisplayHud::OnKillsChanged>(this));
    }
    if (killsThisSpawn) {
        killsThisSpawn->SetText(
            CharArray::CleanShared().WriteRaw(tracker_->GetKillsThisSpawn()).View());
    }
    const int scored = std::exchange(scored_, 0);
    if (scored == 0) return;
    if (killsThisSpawnScored) {
        const Replacements kills{{"kills", std::to_string(scored)}};
        killsThisSpawnScored->SetText(QZLang::Tran("hud-kills-scored", kills));
    }
    if (killsThisSpawnScoredAnim) killsThisSpawnScoredAnim->OnTriggerSequence();
}

void LevelNameElement::Inject(Container& scope) {
    world_ = &scope.Get<GameWorld>();
    const LevelTemplate& level = world_->Setup.Level;
    if (levelNameTxt) levelNameTxt->SetText(level.name);
    if (levelDescriptionTxt) levelDescriptionTxt->SetText(level.description);
}

void LevelNameElement::OnUpdate() {
    constexpr int kUnderway = 10;  // seconds
    // Before the start this time is below 0, so the name stays through the countdown and for 10
    // seconds after it. For a user who comes later than that it goes at the first update.
    if (world_->Rules->TimeSinceStart() > kUnderway) Object().SetActive(false);
}

}  // namespace grindle
