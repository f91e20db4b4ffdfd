#pragma once

#include <string>
#include <string_view>

#include "app/macros/macros_runner.h"
#include "app/signals/goto_tab_signal.h"
#include "foundation/text/char_replacer.h"

namespace grindle {

class Device;
class GameConfigHandle;
class RootUI;
class Scopes;
class StandardSessionStringReplacer;

// The words that scripts of the services may use:
//
//     wait:1.5              seconds of the game
//     closeAllDialogs
//     dialog:heroes:7       a tab of the main menu, and what is seen there; nothing in a match
//     url:https://a.example/?who=[name]
class GameMacros : public Live {
  public:
    void Inject(Container& session);
    void OnInjected();

    // Each value takes the place of its name, encoded, so that none can lead to another address.
    static std::string AddressOf(const MacrosRunner::Arguments& arguments,
                                 const Replacements& replacements);

  private:
    Routine Wait(MacrosRunner::Arguments arguments) const;
    Routine CloseAllDialogs() const;
    Routine OpenDialog(MacrosRunner::Arguments arguments) const;
    Routine GoToUrl(MacrosRunner::Arguments arguments) const;

    ScreenLaunchData FindLaunchData(MenuPlace tab, const std::string& id) const;

    Device* device_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    MacrosRunner* runner_ = nullptr;
    RootUI* ui_ = nullptr;
    Scopes* scopes_ = nullptr;
    StandardSessionStringReplacer* texts_ = nullptr;
};

}  // namespace grindle
