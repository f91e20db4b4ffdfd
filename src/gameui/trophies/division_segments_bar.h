#pragma once

#include <vector>

#include "engine/ui/controls/slider.h"
#include "gameui/arenas/trophy_division_ui.h"
#include "gameui/portraits/entity_portrait_panel.h"
#include "gameui/trophies/division_segment_state_ui.h"
#include "gameui/trophies/trophy_road.h"
#include "uikit/symbols/texts_symbol.h"

namespace grindle {

// A section of the trophy road: from one tier to the next, with a mark where each division begins,
// and the heroes whom the tier brings. Each part may be missing.
class DivisionSegmentsBar : public Component {
  public:
    TrophyDivisionUi* divisionUi = nullptr;
    TextsSymbol* subDivisionPrototype = nullptr;  // a template
    SceneObject* subDivisionsHolder = nullptr;
    SceneObject* unlocksHolder = nullptr;
    std::vector<EntityPortraitPanel*> unlockEntityUis;
    UiRect* heightVarientTarget = nullptr;  // is lifted
    Slider* fillSlider = nullptr;
    UiImage* fillImage = nullptr;
    DivisionSegmentStateUI* stateUi = nullptr;  // how the whole section looks

    void Populate(const TrophyDivision& tier, const std::vector<const EntityTemplate*>& unlocks);
    const TrophyRoad::Section& Section() const { return section_; }
    const TrophyDivision* Division() const { return division_; }
    // Shows trophies. Who keeps a division with too few of them has reached more than he has.
    void SetDisplayingTrophies(int trophies, int reached);
    void SetWidth(float width, float heightVarient);

    void OnCreate() override;
    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        using D = DivisionSegmentsBar;
        return FieldsOf<&D::divisionUi, &D::subDivisionPrototype, &D::subDivisionsHolder,
                        &D::unlocksHolder, &D::unlockEntityUis, &D::heightVarientTarget,
                        &D::fillSlider, &D::fillImage, &D::stateUi>();
    }

  private:
    struct SubDivision {
        const TrophyDivision* division;
        DivisionSegmentStateUI* state;  // or none
    };

    void AddSubDivision(const TrophyDivision& division);
    void UpdateLockStates(int before, int after) const;

    GameConfigHandle* gameConfig_ = nullptr;
    const TrophyDivision* division_ = nullptr;
    TrophyRoad::Section section_;
    std::vector<SubDivision> subDivisions_;
    glm::vec2 initialHeightVarientPos_{0};
    int displayingTrophies_ = -1;
    int reachedTrophies_ = -1;
};

// How a range looks when the trophies have changed. What was reached while the player looked on
// stays marked.
DivisionSegmentState GetSegmentState(const std::optional<DivisionSegmentState>& now, int from,
                                     int to, int before, int after);

}  // namespace grindle
