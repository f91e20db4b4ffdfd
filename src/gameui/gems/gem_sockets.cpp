/*
 * Builds a row of sockets from the config and the player's inventory, and changes the inventory
 * when he picks or removes a rune. Populate makes everything anew each time the component is
 * enabled. A click stores its place in changing_, which the dialog's callbacks then read, so that
 * field has to be right for as long as the dialog is open.
 */
#include "gameui/gems/gem_sockets.h"

#include <algorithm>
#include <any>

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/meta/gear_levels.h"
#include "config/meta/levelling.h"
#include "config/transfer/match.h"
#include "gameui/gems/choose_gem_dialog.h"
#include "gameui/root/root_ui.h"
#include "meta/economy/player_inventory.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void GemSockets::OnCreate() {
    HideIfParented(socketPrototype, &Object());
}

void GemSockets::Inject(Container& scope) {
    scope.Get(assets_, gameConfig_, user_, ui_);
}

void GemSockets::Populate() {
    // Populate runs on each enabling, so without this the old sockets would stay beside the new
    // ones.
    DestroyChildren(holder, true);
    for (const auto& socket : gameConfig_->Data().gemSockets) {
        const int slots = user_->Profile.Inventory.GetSlotCount(*socket);
        for (int slot = 0; slot < slots; ++slot) {
            GemUi& ui = AddSocket(*socket);
            const GemTemplate* gem = GemAt({socket.Get(), slot});
            ui.Populate(gem, gem ? 1 : 0);
            if (!ui.UseButton) continue;
            // OnSocketClicked casts this back to exactly Place; with another type in it, any_cast
            // would throw.
            ui.UseButton->UserData = Place{socket.Get(), slot};
            ui.UseButton->Clicked.Add(Bind<&GemSockets::OnSocketClicked>(this));
        }
        if (const int level = LevelOfNextSlot(*socket)) AddSocket(*socket).PopulateAsLocked(level);
    }
}

GemUi& GemSockets::AddSocket(const GemSocketTemplate& socket) {
    GemUi* ui = assets_->InstantiateInjected(socketPrototype, holder);
    ui->Object().SetActive(true);
    // The socket has to be known before the caller populates the copy, because an empty place
    // shows the socket's icon.
    ui->SetSocket(&socket);
    return *ui;
}

// The level that opens another place of a socket; 0 when none does.
int GemSockets::LevelOfNextSlot(const GemSocketTemplate& socket) const {
    // Takes the slots that each level opens from those the player has, until a level opens more
    // than he has. With 2 slots and levels 3, 7 and 12 opening one each, the count goes 1, 0, -1,
    // and the answer is 12. This needs the levels in ascending order. A level that lists the
    // socket twice counts twice.
    int slots = user_->Profile.Inventory.GetSlotCount(socket);
    for (const PlayerLevelTemplate* level : gameConfig_->Cache().PlayerLevels()) {
        slots -= static_cast<int>(std::ranges::count(level->socketUnlocks_id, socket.id));
        if (slots < 0) return level->level;
    }
    return 0;
}

// Sockets that are taken stand in front of the free ones.
const GemTemplate* GemSockets::GemAt(Place place) const {
    const GemChain* chain = user_->Profile.Inventory.GetActiveGemChain(place.socket);
    // With two runes in the chain, slots 0 and 1 are taken and slot 2 gives null.
    const bool isTaken = chain && place.slot < static_cast<int>(chain->gems.size());
    return isTaken ? chain->gems[place.slot]->template_() : nullptr;
}

void GemSockets::OnSocketClicked(ButtonSymbol& button) {
    changing_ = std::any_cast<Place>(button.UserData);
    auto* dialog = ui_->AddDialogPrototype<ChooseGemDialog>(chooseDialog);
    if (!dialog) return;
    dialog_ = dialog;
    // The callbacks hold this component weakly, as it may be destroyed before the dialog calls
    // them.
    dialog->Clicked = [self = Weak(this)](const GemTemplate* gem) {
        if (self) self->OnChosen(gem);
    };
    dialog->RemoveFromUse = [self = Weak(this)](const GemTemplate&) {
        if (self) self->OnRemoved();
    };
    dialog->Show(*changing_.socket, GemAt(changing_));
}

void GemSockets::OnChosen(const GemTemplate* gem) {
    PlayerInventory& inventory = user_->Profile.Inventory;
    if (gem) {
        inventory.SetActiveGem(*changing_.socket, changing_.slot, *gem);
    } else {
        inventory.ClearActiveGem(*changing_.socket, changing_.slot);
    }
    user_->MarkDirty();
    // Closing comes last, so that sockets rebuilt when they are enabled again already read the new
    // rune.
    if (dialog_) dialog_->Close();
}

// The runes behind a removed one have moved up, so what he chooses now comes after them.
void GemSockets::OnRemoved() {
    PlayerInventory& inventory = user_->Profile.Inventory;
    inventory.ClearActiveGem(*changing_.socket, changing_.slot);
    const GemChain* chain = inventory.GetActiveGemChain(changing_.socket);
    // If slot 0 of three runes is cleared, two remain and the next choice goes to slot 2. Without
    // a chain it goes to slot 0.
    changing_.slot = chain ? static_cast<int>(chain->gems.size()) : 0;
}

}  // namespace grindle
