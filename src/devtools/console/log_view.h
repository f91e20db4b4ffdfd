#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "devtools/console/log_filter.h"

namespace grindle {

class WendleLogger;

// Which lines of the log are seen, and where. It shows the newest ones and follows them until it is
// dragged, and again once it is back at the newest. Only what comes into view is looked at, however
// long the log is.
class LogView {
  public:
    using LogPtr = std::shared_ptr<const ConsoleLog>;
    using Measure = std::function<float(const ConsoleLog& log)>;  // the height of a line

    struct Row {
        LogPtr log;
        float top;  // place above the lower edge of the newest line
        float height;
    };

    // Looks for new lines, once a frame.
    void Update(const WendleLogger& store, const LogFilter& filter, float height,
                const Measure& measure);
    // Chooses the lines anew: by another filter, or at another size.
    void Refresh() { isOld_ = true; }
    void ScrollToBottom();

    void Press();
    void Drag(float pixels);  // downwards
    // Ends a drag. True when it was a tap: hardly moved at all.
    bool Release();
    void Turn(float pixels);  // moves by the wheel

    bool AutoScrolling() const { return autoScrolling_; }
    // How far the lower edge of the view is above that of the newest line.
    float ScrollPosition() const { return scroll_; }
    // The lines that are seen, the newest first.
    std::vector<Row> Seen() const;
    // The line at this height above the lower edge of the view, or null.
    LogPtr At(float height) const;

  private:
    void LookBack(const LogFilter& filter, const Measure& measure);

    int64_t state_ = -1;
    std::vector<LogPtr> logs_;  // as the store had them
    size_t unread_ = 0;         // lines before it were not looked at
    std::vector<Row> rows_;     // the newest first
    float height_ = 0;

    bool isOld_ = true;
    bool autoScrolling_ = true;
    bool scrolling_ = false;
    float dragged_ = 0;
    bool scrolled_ = false;
    float scroll_ = 0;
    float scrollVelocity_ = 0;  // in pixels a frame
};

}  // namespace grindle
