#pragma once

#include <deque>

#include "foundation/core/live.h"
#include "meta/meta_ui.h"

namespace grindle {

class QZBaseDialog;
class RootUI;

// What the player must read, whatever loads meanwhile. It waits for the menu, stays there until he
// has closed it, and outlasts the login session.
class Notices : public Live {
  public:
    // Adds a notice, unless the same one waits already.
    void Add(MetaUi::Message notice, MetaUi::Done read = {});
    // Shows the next notice in the menu, while nothing else is in front. True when one has come.
    bool ShowNext(const RootUI& ui);

  private:
    // A dialog that ends with its scene is never closed, and comes again.
    void OnClosed(QZBaseDialog&);

    struct Notice {
        MetaUi::Message message;
        MetaUi::Done read;
    };
    std::deque<Notice> waiting_;
};

}  // namespace grindle
