#pragma once

#include "gameui/badges/rooster.h"

namespace grindle {

class UserProfile;

// Marks a button of the menu while something waits behind it.
class MainMenuTab : public Component {
  public:
    enum class Tabs {
        Profile,  // runes that would fit into a socket
        Loot,     // boxes that can be opened
    };
    Tabs Tab = Tabs::Profile;
    Rooster* rooster = nullptr;

    void Inject(Container& scope) override;
    void OnStart() override;

    static constexpr auto Fields() { return FieldsOf<&MainMenuTab::Tab, &MainMenuTab::rooster>(); }

  private:
    UserProfile* user_ = nullptr;
};

}  // namespace grindle
