#pragma once

#include <algorithm>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/objects/fields.h"
#include "engine/ui/layout/layout_group.h"
#include "engine/ui/ui_rect.h"

namespace grindle {

enum class OrientationLayoutMode { None, Portrait, Landscape };

// Gives an element one layout for tall windows and one for wide ones, a square one among them.
// Where only one is authored, that stays.
class OrientationLayoutBase : public Component {
  public:
    std::vector<OrientationLayoutMode> savedModes{OrientationLayoutMode::Portrait,
                                                  OrientationLayoutMode::Landscape};

    OrientationLayoutMode GetMatchingMode() const;
    bool IsModeSaved(OrientationLayoutMode mode) const {
        return std::find(savedModes.begin(), savedModes.end(), mode) != savedModes.end();
    }
    // The mode of the layout that was applied last.
    OrientationLayoutMode Mode() const { return mode_; }
    void Apply(OrientationLayoutMode newMode);

    void OnStart() override { Apply(GetMatchingMode()); }
    void OnUpdate() override;

  protected:
    virtual void ApplyData(OrientationLayoutMode mode) = 0;

  private:
    OrientationLayoutMode mode_ = OrientationLayoutMode::None;
};

template <class SavedLayout>
class AbstractOrientationLayout : public OrientationLayoutBase {
  public:
    SavedLayout portrait;
    SavedLayout landscape;

    static constexpr auto Fields() {
        using A = AbstractOrientationLayout;
        return FieldsOf<&A::portrait, &A::landscape, &OrientationLayoutBase::savedModes>();
    }

  protected:
    virtual void Apply(const SavedLayout& layout) = 0;

  private:
    void ApplyData(OrientationLayoutMode mode) final {
        Apply(mode == OrientationLayoutMode::Portrait ? portrait : landscape);
    }
};

struct SavedRectLayout {
    Placement placement;
    glm::vec3 localScale{1};

    static constexpr auto Fields() {
        using S = SavedRectLayout;
        return FieldsOf<&S::localScale>(
            FieldsOfPart<&S::placement, &Placement::anchorMin, &Placement::anchorMax,
                         &Placement::anchoredPosition, &Placement::sizeDelta, &Placement::pivot>());
    }
};

// Changes the place of its own element.
class OrientationLayout : public AbstractOrientationLayout<SavedRectLayout> {
  private:
    void Apply(const SavedRectLayout& layout) override;
};

struct SavedGridLayout {
    GridConstraint constraint = GridConstraint::Flexible;
    int constraintCount = 2;

    static constexpr auto Fields() {
        return FieldsOf<&SavedGridLayout::constraint, &SavedGridLayout::constraintCount>();
    }
};

// Changes the columns or rows of the grid on its element.
class OrientationGrid : public AbstractOrientationLayout<SavedGridLayout> {
  private:
    void Apply(const SavedGridLayout& layout) override;
};

struct SavedGridStretch {
    int stretchToFitColumns = 0;
    int stretchToFitRows = 0;  // when there are no columns to fit
    int fixedRows = 0;

    static constexpr auto Fields() {
        using S = SavedGridStretch;
        return FieldsOf<&S::stretchToFitColumns, &S::stretchToFitRows, &S::fixedRows>();
    }
};

// The cells of the grid on its element grow or shrink until so many columns, or rows, fill it.
class OrientationGridStretch : public AbstractOrientationLayout<SavedGridStretch>,
                               public RectListener {
  public:
    glm::vec2 originalCellSize{100};  // of cells that nothing stretches

    void OnRectResized() override;

    static constexpr auto Fields() {
        return FieldsOf<&OrientationGridStretch::originalCellSize>(
            AbstractOrientationLayout::Fields());
    }

  private:
    void Apply(const SavedGridStretch& layout) override;
};

}  // namespace grindle
