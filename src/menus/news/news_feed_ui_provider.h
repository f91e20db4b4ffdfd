#pragma once

#include "foundation/core/live.h"

namespace grindle {

class Container;
class MacrosRunner;
class QZNewsStoryHandle;
class Scopes;

// Where news lead: to the screen with all of them, and to whatever the button of a story does.
class NewsFeedUiProvider : public Live {
  public:
    void Inject(Container& session);

    // Opens the news with that story first, or with their own choice; only within the main menu.
    void OpenNewsFeedDialog(const QZNewsStoryHandle* initialStory) const;
    void ExecuteCallToActionMacroFor(const QZNewsStoryHandle& story) const;

  private:
    Scopes* scopes_ = nullptr;
    MacrosRunner* macros_ = nullptr;
};

}  // namespace grindle
