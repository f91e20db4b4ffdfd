#include "match/runtime/match_commands.h"

#include "foundation/text/qz_lang.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/root/root_ui.h"
#include "match/runtime/match_signals.h"
#include "match/runtime/next_match_handler.h"
#include "simulation/core/world.h"
#include "simulation/io/world_io.h"

namespace grindle {

void ExitLevelConfirmationCommand::Inject(Container& scope) {
    scope.Get(ui_, mainMenu_, nextMatch_);
}

void ExitLevelConfirmationCommand::Execute() {
    BasicDialog* dialog = ui_->ShowDialog(QZLang::Tran("hud-exit"), QZLang::Tran("hud-exit-sure"),
                                          QZLang::Tran("button-cancel"));
    if (!dialog) return;
    dialog->SetCloseOnBackgroundClick();
    // The dialog may outlive the match, which ends with the first answer to the signal.
    dialog->AddButton(QZLang::Tran("hud-exit"), [nextMatch = nextMatch_, mainMenu = mainMenu_] {
        nextMatch->UserExitedMatch();
        mainMenu->Dispatch();
    });
}

void SendEmoteCommand::Inject(Container& scope) {
    scope.Get(world_);
}

void SendEmoteCommand::Execute(const EmoteTemplate& emote) {
    world_->IO->UserEmote(emote);
}

}  // namespace grindle
