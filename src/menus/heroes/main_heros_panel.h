/*
 * Declares a list of hero buttons that is built anew whenever it is enabled, and that reports a
 * chosen hero through a signal instead of opening anything itself.
 */
#pragma once

#include "gameui/heroes/hero_detail_signals.h"
#include "menus/heroes/main_hero_button.h"

namespace grindle {

class DeviceSettings;

// All heroes below each other. Whoever listens shows the one that is pressed.
class MainHerosPanel : public Component {
  public:
    MainHeroButton* ButtonPrototype = nullptr;
    SceneObject* listContainer = nullptr;

    // Does the same as a press on the hero's button. Needs the signal, so Inject must have run
    // before.
    void EntitySelected(const EntityTemplate& hero) const { detailShow_->Dispatch(hero); }

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnEnable() override { Refresh(); }

    static constexpr auto Fields() {
        return FieldsOf<&MainHerosPanel::ButtonPrototype, &MainHerosPanel::listContainer>();
    }

  private:
    void Refresh();
    void OnHeroClicked(ButtonSymbol& button);

    GameAssetLoader* assets_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    const DeviceSettings* device_ = nullptr;
    ScreenHeroesDetailShowSignal* detailShow_ = nullptr;
};

}  // namespace grindle
