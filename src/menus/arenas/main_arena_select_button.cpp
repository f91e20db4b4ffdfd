#include "menus/arenas/main_arena_select_button.h"

#include "engine/container/container.h"
#include "gameui/guidance/tutorial_lightbox.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void MainArenaSelectButton::OnCreate() {
    if (unlockedAnim) unlockedAnim->ActivationStyle = ActivationStyles::None;
}

void MainArenaSelectButton::Inject(Container& scope) {
    scope.Get(lightboxes_);
}

void MainArenaSelectButton::Populate(const ArenaTemplate& arena, bool isCurrent, int index) {
    btnIndex_ = index;
    if (portrait) portrait->Populate(arena);
    SetActiveIfExists(currentArenaHolder, isCurrent);
}

void MainArenaSelectButton::JustUnlocked() const {
    if (unlockedAnim) unlockedAnim->OnTriggerSequence();
}

// The tutorial is asked once about each thing that can be done now: it may have something to say.
void MainArenaSelectButton::OnUpdate() {
    const std::pair<ButtonSymbol*, const char*> kElements[] = {{UnlockButon, "arena-unlock-"},
                                                               {OpenChestButon, "arena-open-"},
                                                               {SkipChestButon, "arena-skip-"},
                                                               {Button, "arena-"}};
    for (const auto& [button, element] : kElements) {
        if (!button || !button->Object().Active()) continue;
        if (button == lastBtnShown_ || !lightboxes_->IsFree()) return;
        if (!TutorialLightbox::HasCome(*button)) return;
        lastBtnShown_ = button;
        lightboxes_->TryShow(element + std::to_string(btnIndex_ + 1), *button);
        return;
    }
}

}  // namespace grindle
