#include "match/runtime/match_commands.h"

#include "foundation/text/qz_lang.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/root/root_ui.h"
#include "match/runtime/match_signals.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "simulation/core/world.h"
#include "simulation/io/world_io.h"

namespace grindle {

void ExitLevelConfirmationCommand::Inject(Container& scope) {
    scope.Get(ui_, multiplayer_, mainMenu_);
}

void ExitLevelConfirmationCommand::Execute() {
    BasicDialog* dialog = ui_->ShowDialog(QZLang::Tran("hud-exit"), QZLang::Tran("hud-exit-sure"),
                                          QZLang::Tran("button-cancel"));
    if (!dialog) return;
    dialog->SetCloseOnBackgroundClick();
    // The dialog may outlive the match, which ends with the first answer to the signal.
    dialog->AddButton(QZLang::Tran("hud-exit"), [multiplayer = multiplayer_, mainMenu = mainMenu_] {
        multiplayer->Disconnect();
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
