/*
 * Lays out log lines from the newest upwards and moves a window over them by drag, wheel or
 * momentum. Update takes new snapshots while it follows the log, and LookBack then measures lines
 * until the view is filled. Once the user scrolls away the snapshot stays, so rows keep their
 * places until the view is refreshed or back at the bottom.
 */
#include "devtools/console/log_view.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "foundation/logging/wendle_logger.h"

namespace grindle {

void LogView::Update(const WendleLogger& store, const LogFilter& filter, float height,
                     const Measure& measure) {
    constexpr float kRunOn = 0.95f;
    constexpr float kAtBottom = 4;
    height_ = height;
    if (isOld_ || (autoScrolling_ && store.State() != state_)) {
        isOld_ = false;
        state_ = store.State();
        logs_ = store.Snapshot();
        unread_ = logs_.size();
        rows_.clear();
    }
    if (!scrolling_) {
        // A release at 10 pixels a frame runs on by 9.5, then 9.025 and so on, about 190 in total.
        scrollVelocity_ *= kRunOn;
        scroll_ += scrollVelocity_;
    }
    LookBack(filter, measure);
    const float top = rows_.empty() ? 0 : std::max(0.0f, rows_.back().top - height);
    // The upper end is known once the oldest line has been looked at. With the last top at 500 and
    // a height of 200 it is 300.
    if (unread_ == 0) scroll_ = std::min(scroll_, top);
    scroll_ = std::max(scroll_, 0.0f);
    if (!scrolling_ && !autoScrolling_ && scroll_ < kAtBottom) ScrollToBottom();
}

void LogView::LookBack(const LogFilter& filter, const Measure& measure) {
    while (unread_ > 0 && (rows_.empty() || rows_.back().top < scroll_ + height_)) {
        const LogPtr& log = logs_[--unread_];
        if (!filter.ShouldShow(*log)) continue;
        const float height = measure(*log);
        rows_.push_back({log, (rows_.empty() ? 0 : rows_.back().top) + height, height});
    }
}

void LogView::ScrollToBottom() {
    scroll_ = scrollVelocity_ = 0;
    autoScrolling_ = true;
    Refresh();
}

void LogView::Press() {
    scrolling_ = true;
    dragged_ = scrollVelocity_ = 0;
    scrolled_ = false;
}

void LogView::Drag(float pixels) {
    constexpr float kTap = 3;
    dragged_ += pixels;
    // The sum has a sign, so trembling back and forth stays a tap; once it is a drag it remains
    // one.
    scrolled_ |= std::abs(dragged_) > kTap;
    scrollVelocity_ = pixels;
    scroll_ += pixels;
    if (scrolled_) autoScrolling_ = false;
}

bool LogView::Release() {
    scrolling_ = false;
    if (!scrolled_) scrollVelocity_ = 0;
    return !scrolled_;
}

void LogView::Turn(float pixels) {
    // A wheel at rest must not end the following of new lines.
    if (pixels == 0) return;
    scroll_ += pixels;
    autoScrolling_ = false;
}

std::vector<LogView::Row> LogView::Seen() const {
    std::vector<Row> seen;
    for (const Row& row : rows_) {
        if (row.top <= scroll_) continue;
        // Tops grow along the rows, so nothing after this one can be in view.
        if (row.top - row.height >= scroll_ + height_) break;
        seen.push_back(row);
    }
    return seen;
}

LogView::LogPtr LogView::At(float height) const {
    for (const Row& row : rows_) {
        if (row.top > scroll_ + height) return height < 0 ? nullptr : row.log;
    }
    return nullptr;
}

}  // namespace grindle
