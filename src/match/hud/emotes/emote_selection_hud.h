#pragma once

#include <vector>

#include "engine/ui/ui_rect.h"
#include "match/hud/emotes/emote_selection_item.h"
#include "match/hud/level/world_view_play_linked.h"

namespace grindle {

class FullTextUI;
class GameAssetLoader;
class SendEmoteSignal;

// One button for each kind of emotes. Pressed, it opens those of its kind; the one on which the
// pointer is let go is sent.
class EmoteSelectionHud : public MatchPanel {
  public:
    EmoteSelectionItem* btnPrototype = nullptr;
    SceneObject* btnsGrid = nullptr;
    SceneObject* subBtnsGrid = nullptr;
    UiRect* subBtnsGridHolder = nullptr;

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        using E = EmoteSelectionHud;
        return FieldsOf<&E::btnPrototype, &E::btnsGrid, &E::subBtnsGrid, &E::subBtnsGridHolder>();
    }

  private:
    std::vector<const EmoteTemplate*> EmotesOf(const EmoteTemplate* category) const;
    EmoteSelectionItem* AddButton(const EmoteTemplate& emote, SceneObject& parent) const;
    void OnCategoryPressed(EmoteSelectionItem& category);
    void OnCategoryEntered(EmoteSelectionItem& category);
    void OnReleased(EmoteSelectionItem& category, const PointerEvent& event);
    void Close();

    GameAssetLoader* assets_ = nullptr;
    EmoteCooldown* cooldown_ = nullptr;
    SendEmoteSignal* sendEmote_ = nullptr;
    FullTextUI* fullText_ = nullptr;  // none where nobody is signed in
    std::vector<EmoteSelectionItem*> subCatItems_;
};

}  // namespace grindle
