#pragma once

#include "menus/boosters/booster_ui.h"

namespace grindle {

class QZBaseDialog;
class RootUI;

// The places for boosters. One that is free lets the player choose among those on offer.
class BoostsList : public Component {
  public:
    BoosterUi* itemPrototype = nullptr;
    SceneObject* slotsContainer = nullptr;
    bool roosterNextAvailable = false;    // marks the next place while there is something for it
    SceneObject* chooseDialog = nullptr;  // a prototype

    void Repopulate();

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnStart() override { Repopulate(); }

    static constexpr auto Fields() {
        using B = BoostsList;
        return FieldsOf<&B::itemPrototype, &B::slotsContainer, &B::roosterNextAvailable,
                        &B::chooseDialog>();
    }

  private:
    void AddSlot(const BoosterTO* running, bool isMarked);
    void OnSlotClicked(ButtonSymbol& button);
    void OnDialogClosed(QZBaseDialog&) { Repopulate(); }

    GameAssetLoader* assets_ = nullptr;
    UserProfile* user_ = nullptr;
    RootUI* ui_ = nullptr;
};

}  // namespace grindle
