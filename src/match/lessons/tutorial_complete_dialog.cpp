#include "match/lessons/tutorial_complete_dialog.h"

#include "app/signals/scene_signals.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "simulation/core/world.h"
#include "simulation/io/world_io.h"
#include "simulation/level/nodes/action_nodes.h"
#include "simulation/level/nodes/world_nodes.h"

namespace grindle {

void TutorialCompleteDialog::Inject(Container& scope) {
    BaseDialog::Inject(scope);
    scope.Get(world_);
    mainMenu_ = scope.Find<LoadMainMenuSignal>();
}

void TutorialCompleteDialog::OnStart() {
    BaseDialog::OnStart();
    if (closeButton) closeButton->Clicked.Add(Bind<&TutorialCompleteDialog::OnClicked>(this));
    if (!completeSound.empty()) GetEngine().audio.Post(completeSound);
}

// A match without a node that ends it may belong to others, too: then only the player leaves.
void TutorialCompleteDialog::EndWorld() {
    Close();
    if (const auto* end = world_->Nodes->FindNodeType<LvlActEndLevelNode>()) {
        world_->IO->UserNodeInteraction(end->Uid());
    } else if (mainMenu_) {
        mainMenu_->Dispatch();
    }
}

}  // namespace grindle
