/*
 * Carries out two commands of the HUD. Asking to leave opens a dialog that names the cost, and
 * only its button ends the match and loads the main menu; an emote goes straight to the world.
 */
#include "match/runtime/match_commands.h"

#include "app/signals/scene_signals.h"
#include "config/gameplay/levels.h"
#include "config/meta/levelling.h"
#include "foundation/text/qz_lang.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/root/root_ui.h"
#include "match/runtime/next_match_handler.h"
#include "meta/match/player_active_match.h"
#include "meta/profile/user_profile.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/world_io.h"

namespace grindle {

void ExitLevelConfirmationCommand::Inject(Container& scope) {
    scope.Get(ui_, mainMenu_, nextMatch_, world_);
    scope.Find(user_);
}

// Leaving costs nothing where there is nothing to win.
std::string ExitLevelConfirmationCommand::CostOfLeaving() const {
    const WorldSetup& setup = world_->Setup;
    const PlayerXpCalcsTemplate* scoring = setup.Level.scoring();
    // An empty text leaves just the plain question in the dialog. That is the case without a
    // signed-in user, with a recording, or on a level whose scoring has no rows for top players.
    if (!user_ || setup.HasRecording() || !scoring || scoring->topPlayerRows.empty()) return {};
    const int trophies = user_->Profile.ActiveMatch.MostTrophiesForLeaving();
    const std::string defeat =
        setup.SetupTO.tournament() ? "\n" + QZLang::Tran("hud-exit-tournament") : "";
    // Each part brings its own line break, as the text is appended to the question. With 3
    // trophies in a tournament it is the tournament's line, then the trophies' line; with 0
    // trophies the second becomes hud-exit-nothing.
    return defeat + "\n" +
           QZLang::Tran(trophies > 0 ? "hud-exit-trophies" : "hud-exit-nothing",
                        {{"trophies", std::to_string(trophies)}});
}

void ExitLevelConfirmationCommand::Execute() {
    BasicDialog* dialog =
        ui_->ShowDialog(QZLang::Tran("hud-exit"), QZLang::Tran("hud-exit-sure") + CostOfLeaving(),
                        QZLang::Tran("button-cancel"));
    if (!dialog) return;
    dialog->SetCloseOnBackgroundClick();
    // The dialog may outlive the match, which ends with the first answer to the signal.
    dialog->AddButton(
        QZLang::Tran("hud-exit"),
        [nextMatch = nextMatch_, mainMenu = mainMenu_] {
            // The handler withdraws the user and disconnects him before the menu is asked for.
            nextMatch->UserExitedMatch();
            mainMenu->Dispatch();
        },
        BasicDialog::ButtonRole::Leaving);
}

void SendEmoteCommand::Inject(Container& scope) {
    scope.Get(world_);
}

void SendEmoteCommand::Execute(const EmoteTemplate& emote) {
    world_->IO->UserEmote(emote);
}

}  // namespace grindle
