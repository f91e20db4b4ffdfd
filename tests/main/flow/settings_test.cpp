#include <gtest/gtest.h>

#include <fstream>
#include <string>

#include "engine/ui/controls/toggle.h"
#include "main/support/home.h"
#include "menus/profile/main_profile_panel.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "support/captured_log.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

// Whoever adds a choice must also give players the switch for it, and follow the switch.
TEST(Settings, EachChoiceOfThePlayerHasASwitchInHisProfile) {
    const CapturedLog log;
    const TemporaryFolder folder;
    Home home(folder.Path());
    home.BeginInMenu();
    auto* menu = home.Wait<MainMenu>();
    ASSERT_TRUE(menu);
    home.Press(*menu->profileButton);
    auto* panel = home.Wait<MainProfilePanel>();
    ASSERT_TRUE(panel);
    std::vector<Toggle*> switches;
    panel->Object().FindAll(switches);
    std::vector<bool> before;
    for (const Toggle* each : switches) {
        before.push_back(each->IsOn());
        home.Press(*each);
        home.Run(0.5);
    }
    home.device.Save();
    const SettingsStore saved(folder.Path() / "settings.json");

    std::ifstream header("src/app/settings/device_settings.h");
    std::string line;
    while (std::getline(header, line) && line.find("The player's choices") == line.npos) continue;
    int choices = 0;
    for (; std::getline(header, line) && !line.empty(); ++choices) {
        const size_t key = line.find('"') + 1;
        EXPECT_TRUE(saved.HasKey(line.substr(key, line.find('"', key) - key)))
            << "device_settings.h: no switch of menu/profile.json changes" << line.substr(3);
    }
    EXPECT_GE(choices, 2);

    // Whoever comes back finds them as he has left them.
    home.engine.input.incoming = {{.kind = WindowEvent::Kind::KeyDown, .key = Key::Escape}};
    home.Run(2);
    home.Press(*menu->profileButton);
    panel = home.Wait<MainProfilePanel>();
    ASSERT_TRUE(panel);
    switches.clear();
    panel->Object().FindAll(switches);
    ASSERT_EQ(switches.size(), before.size());
    for (size_t i = 0; i < before.size(); ++i) {
        EXPECT_NE(switches[i]->IsOn(), before[i])
            << GetHierarchicalPath(switches[i]->Object()) << " does not show what was chosen";
    }
}

}  // namespace
}  // namespace grindle
