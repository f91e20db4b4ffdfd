#pragma once

#include <ranges>
#include <string>
#include <vector>

#include "engine/ui/graphics/label.h"

namespace grindle {

// The way to the screen that is shown: "Bruna/Heroes/".
class MainMenuBreadcrumbs : public Component {
  public:
    Label* TextDisplay = nullptr;

    // The screen that was opened first stands last.
    void UpdateCrumbs(const std::vector<std::string>& screenNames) const {
        if (!TextDisplay) return;
        std::string path;
        for (const std::string& name : screenNames | std::views::reverse) path += name + "/";
        TextDisplay->SetText(path);
    }

    static constexpr auto Fields() { return FieldsOf<&MainMenuBreadcrumbs::TextDisplay>(); }
};

}  // namespace grindle
