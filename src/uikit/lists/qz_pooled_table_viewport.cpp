/*
 * Keeps a run of consecutive rows from a provider in cells_, the first of which has the number
 * currentIndex_. Populate empties the list and sets the start; after that each round in
 * OnLateUpdate adds at most one row and gives back at most one at either end, judged by their
 * places in the window. A new row has no proper place yet, so adding one asks for Arrange in the
 * next update. That stacks the rows around one that stays where it is and then fits the content to
 * them.
 */
#include "uikit/lists/qz_pooled_table_viewport.h"

#include <algorithm>
#include <cmath>

#include "engine/frame/engine.h"
#include "engine/ui/layout/layout_item.h"

namespace grindle {

void QZPooledTableViewport::EnsureInit() {
    if (scroll_) return;
    constexpr float kLeastBound = 10;
    prePopulateBound = std::max(prePopulateBound, kLeastBound);
    scroll_ = Object().Get<ScrollView>();
    contents_ = scroll_->content;
    Placement placement = contents_->GetPlacement();
    // Hangs the content from its upper edge, so that a change of its height moves only the lower
    // end.
    placement.anchorMin.y = placement.anchorMax.y = placement.pivot.y = 1;
    contents_->Place(placement);
}

void QZPooledTableViewport::Populate(DataProvider* provider, int startingIndex) {
    // Has to come first: it gives the old rows back to the old provider and resets currentIndex_.
    RemoveAll();
    currentIndex_ = startingIndex;
    needsReposition_ = false;
    isFresh_ = true;
    dataProvider_ = provider;
}

void QZPooledTableViewport::PrePopulateNow(int count) {
    // What the first loop cannot use is left for the second: with a count of 5 and only 3 rows
    // ahead, up to 2 are added backwards.
    if (dataProvider_) {
        while (count > 0 && TryAddForwards()) --count;
        while (count > 0 && TryAddBackwards()) --count;
    }
    Reposition();
}

void QZPooledTableViewport::RemoveAll() {
    EnsureInit();
    while (!cells_.empty()) Release(cells_.end() - 1);
    currentIndex_ = 0;
    drawnCellIndex_ = 0;
    minY_ = maxY_ = 0;
    contents_->SetAnchoredPosition({contents_->AnchoredPosition().x, 0});
}

bool QZPooledTableViewport::IsAtTop() const {
    // The last row is the topmost one.
    return !cells_.empty() && PlaceInWindow(cells_.back()) <= 1;
}

void QZPooledTableViewport::ScrollToTop(float timeSecs) {
    constexpr float kAtOnce = 0.001f;
    EnsureInit();
    scroll_->StopMoving();
    // 0 stands for no scrolling at all, so even an immediate jump needs a small positive time.
    secsToTop_ = std::max(timeSecs, kAtOnce);
}

// Rows that join above push the content back, so the way is never known as a whole.
void QZPooledTableViewport::GoOnToTop(bool more) {
    if (secsToTop_ <= 0) return;
    const glm::vec2 place = contents_->AnchoredPosition();
    // After secsToTop_ seconds a factor of exp(-3), about 5%, is left: 400 has shrunk to about 20,
    // whatever the frame rate.
    const float left = place.y * std::exp(-3 * GetEngine().time.realDelta / secsToTop_);
    const bool isThere = std::abs(left) < 0.5f;
    contents_->SetAnchoredPosition({place.x, isThere ? 0 : left});
    // While rows still join above, reaching 0 is not the end; a drag by the player ends it at
    // once.
    if ((isThere && !more) || scroll_->IsDragged()) secsToTop_ = 0;
}

// --- Rows

QZPooledTableViewport::Cell QZPooledTableViewport::Prepare(UiRect& row) {
    constexpr float kOutOfTheWay = 1000;  // until it is arranged
    const float edge = SpawnFrom == Direction::Up ? 1 : 0;
    SceneObject& object = row.Object();
    object.SetParent(&contents_->Object(), false);
    object.transform.SetLocalScale(glm::vec3(1));
    row.Place({.anchorMin = {0, edge},
               .anchorMax = {1, edge},
               .anchoredPosition = {0, kOutOfTheWay},
               .sizeDelta = {0, 0}});
    GetEngine().ui.layout.Now(row);
    return {&row, 0};
}

bool QZPooledTableViewport::TryAddForwards() {
    UiRect* row = dataProvider_->GetObjectAtIndex(currentIndex_ + static_cast<int>(cells_.size()));
    if (!row) return false;
    cells_.push_back(Prepare(*row));
    // Arrange starts from the place of a row that is already there, so the very first one needs a
    // real place instead of the one out of the way.
    if (cells_.size() == 1) row->SetAnchoredPosition({0, 0});
    return true;
}

bool QZPooledTableViewport::TryAddBackwards() {
    UiRect* row = dataProvider_->GetObjectAtIndex(currentIndex_ - 1);
    if (!row) return false;
    --currentIndex_;
    // The rows have moved up by one in cells_, so the index follows the row that is to stay in
    // place: 0 becomes 1.
    ++drawnCellIndex_;
    cells_.insert(cells_.begin(), Prepare(*row));
    return true;
}

float QZPooledTableViewport::PlaceInWindow(const Cell& cell) const {
    return cell.rect->AnchoredPosition().y + contents_->AnchoredPosition().y;
}

void QZPooledTableViewport::Release(std::vector<Cell>::iterator cell) {
    // Taken before the erasure, after which the iterator must not be used.
    SceneObject& object = cell->rect->Object();
    cells_.erase(cell);
    if (dataProvider_) dataProvider_->ReleaseObject(object);
}

// A row goes only when the one before it is beyond the limit, too. Otherwise it would be wanted
// again at once.
bool QZPooledTableViewport::TryRemoveForwards() {
    if (cells_.empty()) return false;
    const auto isBeyond = [this](float place) { return place > prePopulateBound; };
    const float place = PlaceInWindow(cells_.back());
    if (!isBeyond(place)) return false;
    const bool isLonely = cells_.size() < 2 || !isBeyond(PlaceInWindow(cells_.end()[-2]));
    // With a bound of 300, a last row at 420 that is 80 high goes if the one before it is above
    // 300, too, since 420 - 80 = 340.
    if (!isLonely && isBeyond(place - cells_.back().height)) Release(cells_.end() - 1);
    return true;
}

bool QZPooledTableViewport::TryRemoveBackwards() {
    // Places below the upper edge are negative: a window 800 high and a bound of 300 give -1100.
    const float limit = -(scroll_->Viewport().Size().y + prePopulateBound);
    if (cells_.empty()) return false;
    const auto isBeyond = [limit](float place) { return place < limit; };
    const float place = PlaceInWindow(cells_.front());
    if (!isBeyond(place)) return false;
    const bool isLonely = cells_.size() < 2 || !isBeyond(PlaceInWindow(cells_[1]));
    if (!isLonely && isBeyond(place + cells_.front().height)) {
        // The second row becomes the first, so its number moves on by one, while drawnCellIndex_
        // moves back to keep naming the same row.
        ++currentIndex_;
        if (drawnCellIndex_ > 0) --drawnCellIndex_;
        Release(cells_.begin());
    }
    return true;
}

// --- Places

void QZPooledTableViewport::Arrange() {
    if (cells_.empty()) return;
    needsReposition_ = false;
    for (Cell& cell : cells_) {
        cell.height = WishOf(cell.rect->Object(), 1).preferred;
        cell.rect->SetSize(1, cell.height);
    }
    const auto middle = [](const Cell& cell) { return cell.height / 2; };
    const size_t first = std::min(drawnCellIndex_, cells_.size() - 1);
    // Both start at the lower edge of the row that stays. If it is 40 high at 0, that is -20. With
    // a padding of 10 it is put at 0 again and maxY_ becomes 30; a next row 60 high goes to 60,
    // and maxY_ becomes 100.
    minY_ = maxY_ = cells_[first].rect->AnchoredPosition().y - middle(cells_[first]);
    for (size_t i = first; i < cells_.size(); ++i) {
        cells_[i].rect->SetAnchoredPosition({0, maxY_ + middle(cells_[i])});
        maxY_ += cells_[i].height + padding;
    }
    // The rows before it are stacked downwards: from -20, one that is 20 high goes to -40, and
    // minY_ becomes -50.
    for (size_t i = first; i-- > 0;) {
        cells_[i].rect->SetAnchoredPosition({0, minY_ - padding - middle(cells_[i])});
        minY_ -= cells_[i].height + padding;
    }
    drawnCellIndex_ = 0;
    EnsureContentBounds();
    if (!std::exchange(isFresh_, false) || SpawnFrom != Direction::Up) return;
    // The distance from the content's top to the row's upper edge: a row at -100 that is 40 high
    // gives 80. Scrolling by that less the padding leaves the row one padding below the window's
    // edge.
    const float above = -cells_[first].rect->AnchoredPosition().y - middle(cells_[first]);
    contents_->SetAnchoredPosition({contents_->AnchoredPosition().x, above - padding});
}

// The content begins at its topmost row. Nothing moves on the screen by that.
void QZPooledTableViewport::EnsureContentBounds() {
    // If maxY_ is 100, the content goes up by 100 and a row at 60 goes to -40, so their sum, the
    // place in the window, is the same.
    const float up = std::exchange(maxY_, 0);
    if (up != 0) {
        contents_->SetAnchoredPosition(contents_->AnchoredPosition() + glm::vec2(0, up));
        for (const Cell& cell : cells_) {
            cell.rect->SetAnchoredPosition(cell.rect->AnchoredPosition() - glm::vec2(0, up));
        }
        minY_ -= up;
    }
    contents_->SetSizeDelta({contents_->GetPlacement().sizeDelta.x, -minY_});
}

void QZPooledTableViewport::OnLateUpdate() {
    if (!dataProvider_) return;
    if (needsReposition_ || repositionEveryFrame) Arrange();
    secsWaitedForAdd_ += GetEngine().time.delta;
    if (secsWaitedForAdd_ < delaySecsBeforeAdd) {
        needsReposition_ = false;
        return;
    }
    secsWaitedForAdd_ = 0;
    const bool added = !TryRemoveForwards() && TryAddForwards();
    const bool removed = TryRemoveBackwards();
    // A row is tried backwards only if none was added forwards and none was removed at that end;
    // otherwise it could be added and removed in turn.
    needsReposition_ = added || (!removed && TryAddBackwards());
    GoOnToTop(added);
}

}  // namespace grindle
