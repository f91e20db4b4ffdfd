#pragma once

#include "app/assets/game_asset_loader.h"
#include "gameui/dialogs/game_ui_dialogs.h"
#include "gameui/root/game_root_ui.h"
#include "gameui/transitions/game_ui_transitions.h"

namespace grindle {

class BasicDialog;

// How everybody shows UI: gives prototypes a place on the layers of the root, and their services
// from the scope that it belongs to. Each scope has one.
class RootUI {
  public:
    static constexpr const char* TRANSITION_DEFAULT = "";
    static constexpr const char* TRANSITION_QUICK = "quick";

    void Inject(Container& scope);

    GameRootUI& GameUi() const { return *ui_; }
    GameUiDialogs& Dialogs() const { return *ui_->Object().Get<GameUiDialogs>(); }
    GameUiTransitions& Transitions() const { return *ui_->Object().Get<GameUiTransitions>(); }

    // Adds prototypes behind the HUD, on it, or in front; null when there is no such prototype.
    template <class T = SceneObject>
    T* AddPrototypeToUnderlayFromAsset(const ScenoAsset* asset) const {
        return Add<T>(asset, ui_->BottomLayer());
    }
    template <class T = SceneObject>
    T* AddPrototypeToHudFromAsset(const ScenoAsset* asset) const {
        return Add<T>(asset, ui_->HudLayer());
    }
    template <class T = SceneObject>
    T* AddPrototypeToLayerFromAsset(const ScenoAsset* asset, SceneObject& layer) const {
        return Add<T>(asset, layer);
    }
    template <class T = SceneObject>
    T* AddDialogPrototypeFromAsset(const ScenoAsset* asset) const {
        return AddDialogPrototype<T>(assets_->Load<SceneObject>(asset));
    }
    template <class T = SceneObject>
    T* AddDialogPrototype(const SceneObject* prototype) const {
        return Of<T>(Dialogs().AddDialogPrototype(prototype, scope_));
    }

    // A message with one button, which closes it and then runs the callback. More can be added.
    BasicDialog* ShowDialog(std::string_view title, std::string_view body,
                            std::string_view firstBtn = {},
                            std::function<void()> callback = nullptr) const;

  private:
    template <class T>
    static T* Of(SceneObject* object) {
        if constexpr (std::is_same_v<T, SceneObject>) {
            return object;
        } else {
            return object ? object->Get<T>() : nullptr;
        }
    }
    template <class T>
    T* Add(const ScenoAsset* asset, SceneObject& layer) const {
        return Of<T>(assets_->LoadAndInstantiate(asset, &layer));
    }

    Container* scope_ = nullptr;
    GameRootUI* ui_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
};

// Shows UI that stands among the things of a match: names on the floor, rings, arrows.
class WorldSpaceUI : public Component {
  public:
    void Inject(Container& scope) override;

    // Adds an object, which keeps its place in the world.
    void Add(SceneObject* object) const;
    template <class T = SceneObject>
    T* AddPrototypeFromAsset(const ScenoAsset* asset) const {
        if constexpr (std::is_same_v<T, SceneObject>) {
            return assets_->LoadAndInstantiate(asset, &Object());
        } else {
            return assets_->LoadAndInstantiate<T>(asset, &Object());
        }
    }

  private:
    Container* scope_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
};

}  // namespace grindle
