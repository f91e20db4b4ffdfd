#pragma once

#include "gameui/arenas/arena_panel_ui.h"
#include "uikit/controls/button_symbol.h"
#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

class TutorialLightbox;

// One arena of the arenas screen, with what can be done there.
class MainArenaSelectButton : public Component {
  public:
    ButtonSymbol* Button = nullptr;  // plays
    ButtonSymbol* InfoChestButon = nullptr;
    ButtonSymbol* OpenChestButon = nullptr;
    ButtonSymbol* SkipChestButon = nullptr;
    ButtonSymbol* UnlockButon = nullptr;
    ArenaPanelUi* portrait = nullptr;
    SceneObject* currentArenaHolder = nullptr;
    UIAnimSequence* unlockedAnim = nullptr;

    // Shows an arena; the index is its place in the list.
    void Populate(const ArenaTemplate& arena, bool isCurrent, int index);
    void JustUnlocked() const;

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using M = MainArenaSelectButton;
        return FieldsOf<&M::Button, &M::InfoChestButon, &M::OpenChestButon, &M::SkipChestButon,
                        &M::UnlockButon, &M::portrait, &M::currentArenaHolder, &M::unlockedAnim>();
    }

  private:
    TutorialLightbox* lightboxes_ = nullptr;
    int btnIndex_ = 0;
    const ButtonSymbol* lastBtnShown_ = nullptr;
};

}  // namespace grindle
