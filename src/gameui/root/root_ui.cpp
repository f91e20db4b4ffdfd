/*
 * Puts prototypes onto the UI root or into the world and supplies them with services. Both classes
 * keep the scope itself, because objects that are added later get their services from it.
 */
#include "gameui/root/root_ui.h"

#include "app/config/game_config_handle.h"
#include "config/rules/ui_measures.h"
#include "gameui/dialogs/basic_dialog.h"

namespace grindle {

void RootUI::Inject(Container& scope) {
    scope_ = &scope;
    scope.Get(ui_, assets_, gameConfig_);
}

BasicDialog* RootUI::ShowDialog(std::string_view title, std::string_view body,
                                std::string_view firstBtn, std::function<void()> callback) const {
    auto* dialog =
        AddDialogPrototypeFromAsset<BasicDialog>(UiCommonOf(gameConfig_->Data()).basicDialog());
    if (!dialog) return nullptr;
    dialog->Populate(title, body);
    // Either a text or a callback is enough for a button; with neither, the dialog starts without
    // one.
    if (callback || !firstBtn.empty()) dialog->AddButton(firstBtn, std::move(callback));
    return dialog;
}

void WorldSpaceUI::Inject(Container& scope) {
    scope_ = &scope;
    scope.Get(assets_);
}

void WorldSpaceUI::Add(SceneObject* object) const {
    if (!object) return;
    object->SetParent(&Object());
    scope_->Inject(*object);
}

}  // namespace grindle
