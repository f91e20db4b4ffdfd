#pragma once

#include <string>
#include <vector>

#include "gameui/arenas/trophy_division_ui.h"
#include "gameui/portraits/entity_portrait_panel.h"
#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

// A division on the strip of a TrophiesChangedDialog, reached or not, with the heroes that it
// brings. Each part may be missing.
class TrophiesChangedSectionUi : public Component {
  public:
    TrophyDivisionUi* divisionUi = nullptr;
    std::vector<SceneObject*> reachedGos;
    std::vector<SceneObject*> notReachedGos;
    UIAnimSequence* justReachedAnimation = nullptr;
    SceneObject* unlocksHolder = nullptr;
    std::vector<EntityPortraitPanel*> unlockEntityUis;
    std::string reachedSound;
    std::string downDivisionSound;

    void Populate(const TrophyDivision& division,
                  const std::vector<const EntityTemplate*>& unlocks);
    bool Reached() const { return reached_; }
    // A change is seen and heard, but for the first time, when it is only shown.
    void SetReached(bool reached);

    void OnCreate() override;

    static constexpr auto Fields() {
        using T = TrophiesChangedSectionUi;
        return FieldsOf<&T::divisionUi, &T::reachedGos, &T::notReachedGos, &T::justReachedAnimation,
                        &T::unlocksHolder, &T::unlockEntityUis, &T::reachedSound,
                        &T::downDivisionSound>();
    }

  private:
    void Draw() const;

    bool reached_ = false;
    bool canAnimate_ = false;
};

}  // namespace grindle
