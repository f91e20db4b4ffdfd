#pragma once

#include <vector>

#include "gameui/boxes/gacha_box_ui.h"

namespace grindle {

class RootUI;
class UserProfile;

// A place for a box that takes its time to open. A tap starts that, opens what is ready, or offers
// to pay for the rest of the wait. Each part may be missing.
class TimedGachaBoxUi : public Component {
  public:
    GachaBoxUi* boxUi = nullptr;
    Label* openTimeTxt = nullptr;
    Label* openingTimeLeftTxt = nullptr;
    std::vector<SceneObject*> emptyHolder;  // what is seen in each state
    std::vector<SceneObject*> notEmptyHolder;
    std::vector<SceneObject*> notOpeningHolder;
    std::vector<SceneObject*> openingHolder;
    std::vector<SceneObject*> readyToOpenHolder;

    void PopulateBoxIndex(int index) { boxIndex_ = index; }

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using T = TimedGachaBoxUi;
        return FieldsOf<&T::boxUi, &T::openTimeTxt, &T::openingTimeLeftTxt, &T::emptyHolder,
                        &T::notEmptyHolder, &T::notOpeningHolder, &T::openingHolder,
                        &T::readyToOpenHolder>();
    }

  private:
    void OnClicked(ButtonSymbol&) { Interact(boxIndex_); }
    void Interact(int index);
    void OfferSkip(int index) const;

    UserProfile* user_ = nullptr;
    RootUI* ui_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    int boxIndex_ = 0;
};

// A row with as many places for boxes as the game has.
class TimedGachaBoxesUi : public Component {
  public:
    TimedGachaBoxUi* boxPrototype = nullptr;
    SceneObject* container = nullptr;

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnStart() override;

    static constexpr auto Fields() {
        return FieldsOf<&TimedGachaBoxesUi::boxPrototype, &TimedGachaBoxesUi::container>();
    }

  private:
    GameAssetLoader* assets_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
};

}  // namespace grindle
