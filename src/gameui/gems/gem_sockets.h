#pragma once

#include "gameui/gems/gem_ui.h"

namespace grindle {

class ChooseGemDialog;
class RootUI;

// The sockets that the player's levels have opened, with the runes in them, and the next one that
// a level will open. A click lets him choose another rune.
class GemSockets : public Component {
  public:
    GemUi* socketPrototype = nullptr;
    SceneObject* holder = nullptr;
    SceneObject* chooseDialog = nullptr;  // a prototype

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnEnable() override { Populate(); }  // also after the dialog, which hides the sockets

    static constexpr auto Fields() {
        using G = GemSockets;
        return FieldsOf<&G::socketPrototype, &G::holder, &G::chooseDialog>();
    }

  private:
    struct Place {
        const GemSocketTemplate* socket;
        int slot;
    };
    void Populate();
    GemUi& AddSocket(const GemSocketTemplate& socket);
    int LevelOfNextSlot(const GemSocketTemplate& socket) const;
    const GemTemplate* GemAt(Place place) const;
    void OnSocketClicked(ButtonSymbol& button);
    void OnChosen(const GemTemplate* gem);
    void OnRemoved();

    GameAssetLoader* assets_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    UserProfile* user_ = nullptr;
    RootUI* ui_ = nullptr;
    Place changing_{};
    Weak<ChooseGemDialog> dialog_;
};

}  // namespace grindle
