/*
 * Shows who plays in each of two teams and lets the user join one or watch. Each update builds
 * both lists anew from the active players and sets the join buttons to match, so a team closes or
 * opens as people come and go. Join sends out the number of the team before it closes the dialog.
 * The joining and spectating views take turns.
 */
#include "match/hud/choose_team/choose_team_dialog.h"

#include "engine/container/container.h"
#include "foundation/text/markup.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/level/level_rules.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

void ChooseTeamDialog::Inject(Container& scope) {
    BaseDialog::Inject(scope);
    scope.Get(world_);
}

void ChooseTeamDialog::OnWake() {
    BaseDialog::OnWake();
    using C = ChooseTeamDialog;
    if (spectateBtn) spectateBtn->Clicked.Add(Bind<&C::OnSpectateClicked>(this));
    if (joinBtn) joinBtn->Clicked.Add(Bind<&C::OnJoinClicked>(this));
    if (joinTeam1Btn) joinTeam1Btn->Clicked.Add(Bind<&C::OnTeam1Clicked>(this));
    if (joinTeam2Btn) joinTeam2Btn->Clicked.Add(Bind<&C::OnTeam2Clicked>(this));
    ShowJoinView();
}

void ChooseTeamDialog::ShowJoinView() const {
    SetActiveIfExists(joiningView, true);
    SetActiveIfExists(spectatingView, false);
}

void ChooseTeamDialog::Spectate() const {
    SetActiveIfExists(joiningView, false);
    SetActiveIfExists(spectatingView, true);
}

void ChooseTeamDialog::Join(int team) {
    TeamSelected.Dispatch(team);
    Close();
}

void ChooseTeamDialog::OnUpdate() {
    ShowTeam(1, team1Txt, joinTeam1Btn);
    ShowTeam(2, team2Txt, joinTeam2Btn);
}

// Free places come first. Bots make room for people, so only those fill a team.
void ChooseTeamDialog::ShowTeam(int team, Label* list, ButtonSymbol* join) const {
    std::string names;
    int players = 0;
    int people = 0;
    for (const WorldPlayer* player : world_->Players->ActivePlayers()) {
        if (player->Team != team) continue;
        const bool isBot = player->IsAiControlled();
        // Escaped before the asterisks are added, so that only these act as markup and not signs
        // in the name.
        const std::string name = EscapeMarkup(player->Name());
        names += (players == 0 ? "" : "\n") + (isBot ? "*" + name + "*" : name);
        ++players;
        if (!isBot) ++people;
    }
    const int places = world_->Rules->PlayersPerTeam();
    // With three places, Ann and a bot, one dash goes in front: "-", "Ann", "*Bot*", each on its
    // own line. A full team gets none.
    for (; players < places; ++players) names.insert(0, names.empty() ? "-" : "-\n");
    if (list) list->SetText(names);
    if (!join) return;
    // Two people and a bot on three places leave the button enabled; a third person disables it.
    join->SetInteractivity(people >= places ? Interactivities::Disabled : Interactivities::Enabled);
}

}  // namespace grindle
