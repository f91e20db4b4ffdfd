#pragma once

#include <vector>

#include "engine/ui/controls/scroll_view.h"

namespace grindle {

// A long list on a vertical ScrollView, of which only the rows near the window exist. Rows may be
// of any height; each lies above the one before it. They are taken from whoever has the data, and
// given back when they are far away. Rows that join at either end do not move those that are seen.
class QZPooledTableViewport : public Component, public RectListener {
  public:
    class DataProvider {
      public:
        // A row by its number, ready to be seen. Null when there is none: the list also asks for
        // the one before the first, -1, and the one after the last.
        virtual UiRect* GetObjectAtIndex(int index) = 0;
        virtual void ReleaseObject(SceneObject& row) = 0;

      protected:
        ~DataProvider() = default;
    };
    // Where the list begins to fill.
    enum class Direction { Up, Down };

    float padding = 0;             // between rows
    float prePopulateBound = 300;  // how far beyond the window rows exist; at least 10
    Direction SpawnFrom = Direction::Up;
    bool repositionEveryFrame = false;  // for rows that change their height by themselves
    float delaySecsBeforeAdd = 0;       // between two rounds of taking and giving back

    void Populate(DataProvider* provider, int startingIndex);
    // Makes rows at once, not one a frame: forwards from the last row, then backwards.
    void PrePopulateNow(int count);
    void RemoveAll();
    // To be called when rows have changed their height.
    void Reposition() { needsReposition_ = true; }

    bool IsAtTop() const;
    // Scrolling takes about so long, and longer when there are many rows on the way.
    void ScrollToTop(float timeSecs);
    size_t DrawnCellsCount() const { return cells_.size(); }

    void OnEnable() override { Reposition(); }
    void OnRectResized() override { Reposition(); }
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        using Q = QZPooledTableViewport;
        return FieldsOf<&Q::padding, &Q::prePopulateBound, &Q::SpawnFrom, &Q::repositionEveryFrame,
                        &Q::delaySecsBeforeAdd>();
    }

  private:
    struct Cell {
        UiRect* rect;
        float height;  // that it wishes
    };

    void EnsureInit();
    Cell Prepare(UiRect& row);
    bool TryAddForwards();
    bool TryAddBackwards();
    // Takes a row away that is too far off; true when it has to stay, so nothing fits beyond it.
    bool TryRemoveForwards();
    bool TryRemoveBackwards();
    // How far the middle of a row is above the upper edge of the window.
    float PlaceInWindow(const Cell& cell) const;
    void Release(std::vector<Cell>::iterator cell);
    void Arrange();
    void EnsureContentBounds();
    void GoOnToTop(bool more);

    DataProvider* dataProvider_ = nullptr;
    ScrollView* scroll_ = nullptr;
    UiRect* contents_ = nullptr;
    std::vector<Cell> cells_;  // in the order of the data
    int currentIndex_ = 0;     // of the first
    size_t drawnCellIndex_ =
        0;  // which of them was the first at the last layout: it stays in place
    float minY_ = 0;
    float maxY_ = 0;
    double secsWaitedForAdd_ = 0;
    float secsToTop_ = 0;  // while it is on its way there
    bool needsReposition_ = false;
    bool isFresh_ = false;  // the row that it began with is to be seen as a whole
};

}  // namespace grindle
