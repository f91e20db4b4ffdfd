/*
 * Shows the control zones of a level with their messages, the time left and the scores of both
 * teams. Injection finds out which parts the level has and makes one display for each zone from a
 * prototype. Each late update then sends out waiting messages, puts the displays in the order in
 * which the camera sees the zones from left to right, and refreshes the texts. A tutorial signal
 * can point at the user's score for a while.
 */
#include "match/hud/level/control_zone_hud.h"

#include <algorithm>

#include "app/assets/game_asset_loader.h"
#include "engine/frame/engine.h"
#include "engine/render/stage/camera.h"
#include "foundation/text/char_array.h"
#include "gameui/texts/full_text_ui.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity_control_zone.h"
#include "simulation/level/level_control_zone_rules.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"
#include "simulation/level/level_zone_control.h"
#include "simulation/players/world_players.h"
#include "worldview/views/objectives/control_zone_display.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {

void ControlZoneHud::Inject(Container& scope) {
    MatchPanel::Inject(scope);
    scope.Get(assets_, fullText_);
    if (auto* pointer = scope.Find<HudTutorialPointerSignal>()) {
        pointer->Add(Bind<&ControlZoneHud::OnTutorialPointer>(this));
    }
}

void ControlZoneHud::OnInjected() {
    SetActiveIfExists(tutorialMyScore, false);
    // Scores do not depend on the zone rules: this is set before the return below, so a level
    // without those rules can still show them, and the time as well.
    hasScores_ = world_->FindComponent<LevelZoneControl>();
    auto* rules = world_->FindComponent<LevelControlZoneRules>();
    if (!rules) return;
    rules->Message.Add(Bind<&ControlZoneHud::OnMessage>(this));
    if (!displayPrototype) return;
    HideIfParented(displayPrototype);
    for (const EntityControlZone* zone : rules->GetControlZones()) {
        SceneObject* made =
            assets_->InstantiateInjected(displayPrototype, displayRoot ? displayRoot : &Object());
        // The prototype was hidden above and a copy may take that over, so it is switched on here.
        made->SetActive(true);
        displays_.push_back(made->Get<ControlZoneDisplay>());
        displays_.back()->Init(*zone->entity);
    }
}

void ControlZoneHud::OnLateUpdate() {
    // The list is emptied as it is taken, so a message is shown once.
    for (const std::string& text : std::exchange(messages_, {})) fullText_->ShowAtTop(text);
    Sort();
    if (timeLeftTxt) timeLeftTxt->SetText(world_->Rules->GetTimeForDisplay());
    if (hasScores_) ShowScores();
}

void ControlZoneHud::ShowScores() const {
    const WorldPlayers& players = *world_->Players;
    const auto show = [&](Label* label, int team) {
        if (!label) return;
        const int score = world_->Scores->GetTeamScore(team);
        label->SetText(CharArray::CleanShared().WriteRaw(score).View());
    };
    show(score1, players.UserOrSpectateTeam());
    show(score2, players.InvertedUserOrSpectateTeam());
}

void ControlZoneHud::OnTutorialPointer(HudPointAt target, float seconds) {
    if (target != HudPointAt::MyScore || !tutorialMyScore) return;
    tutorialMyScore->SetActive(true);
    Tweens& tweens = GetEngine().tweens;
    // A second call must end the wait of the first. With 5 seconds asked for at 0 and again at 3,
    // the mark goes at 8; the older wait would hide it at 5.
    tweens.Kill(tutorialMyScore);
    tweens.After(
        seconds, [this] { tutorialMyScore->SetActive(false); }, tutorialMyScore);
}

// The zones are sorted anew only when the camera has turned.
void ControlZoneHud::Sort() {
    const Camera* camera = GetEngine().stage.MainCamera();
    // Without a camera the order stays, and right_ too, so the sort is made up for once there is
    // one.
    if (!camera) return;
    const FVector right = WorldViewUtils::ToVectorXZ(camera->GetView().Right());
    if (right == right_) return;
    right_ = right;
    const auto across = [&](const ControlZoneDisplay* display) {
        // The dot product tells how far right a zone lies for the camera. With right at (1, 0),
        // zones at x -5 and 8 keep that order; with the camera turned round to (-1, 0) they give 5
        // and -8 and change places.
        return display->ControlZone()->Position().Dot(right);
    };
    // Stable, so zones that lie equally far across keep their places when the camera turns.
    std::stable_sort(displays_.begin(), displays_.end(), [&](const auto* one, const auto* other) {
        return across(one) < across(other);
    });
    for (size_t i = 0; i < displays_.size(); ++i) {
        // The hidden prototype stays first.
        displays_[i]->Object().SetSiblingIndex(i + 1);
    }
}

}  // namespace grindle
