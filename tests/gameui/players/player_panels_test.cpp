/*
 * Checks that the widgets for a player's name and picture stay in step with the profile in both
 * directions. Each test shows a small panel from JSON, acts on it as a player would, and compares
 * the session's profile with what the panel shows. The name starts as "Fox".
 */
#include "config/root/game_config.h"
#include "gameui/players/player_avatar_list.h"
#include "gameui/players/player_name_field.h"
#include "gameui/players/player_panel.h"
#include "gameui/support/game_ui_test.h"
#include "meta/support/test_session.h"

namespace grindle {
namespace {

class PlayerPanelsTest : public GameUiTest {
  protected:
    PlayerPanelsTest() : session(data.Game.Data()) {
        session.Start();
        scope->Install([&] { scope->BindInstance(session.User()); });
        session.Profile().SetName("Fox");
    }
    template <class T>
    T& Show(const std::string& prototype) {
        return *ui->AddPrototypeToHudFromAsset<T>(Add("test/panel", prototype));
    }

    TestSession session;
};

TEST_F(PlayerPanelsTest, ANameIsStoredWithoutWhatDoesNotBelongThere) {
    auto& field = Show<TextField>(R"({"UiRect": {}, "TextField": {}, "PlayerNameField": {}})");
    // One frame lets PlayerNameField fill the text field beside it with the name.
    Run(0.05);
    EXPECT_EQ(field.Text(), "Fox");
    const struct {
        const char *typed, *stored, *seenAtTheEnd;
    } kCases[] = {{"Iron ", "Iron", "Iron"},
                  {"Iron Anvil", "Iron Anvil", "Iron Anvil"},
                  {"  Mole! ! ", "Mole", "Mole"},
                  {"?!", "Mole", "Mole"}};
    // The order counts, as a name stays until the next good one. "  Mole! ! " loses its outer
    // spaces and its marks and becomes "Mole"; "?!" leaves nothing, so "Mole" is kept.
    for (const auto& [typed, stored, seenAtTheEnd] : kCases) {
        field.OnSelect(true);
        field.SetText("");
        field.OnText(typed);
        EXPECT_EQ(field.Text(), typed) << "nobody types over what is changed under his hands";
        EXPECT_EQ(session.Profile().Name(), stored);
        // Leaving the field brings in the cleaned name that the profile has held since the text
        // was typed.
        field.OnSelect(false);
        EXPECT_EQ(field.Text(), seenAtTheEnd);
    }
}

TEST_F(PlayerPanelsTest, WhoGivesUpKeepsHisName) {
    auto& field = Show<TextField>(R"({"UiRect": {}, "TextField": {}, "PlayerNameField": {}})");
    Run(0.05);
    field.OnSelect(true);
    const WindowEvent erases{.kind = WindowEvent::Kind::KeyDown, .key = Key::Backspace};
    // Three strokes empty "Fox"; neither the shortened text nor the empty one reaches the profile.
    for (int letter = 0; letter < 3; ++letter) field.OnKey(erases);
    EXPECT_EQ(session.Profile().Name(), "Fox");
    field.OnSelect(false);
    EXPECT_EQ(field.Text(), "Fox");
}

TEST_F(PlayerPanelsTest, OnePictureIsChosenAndPanelsFollowTheProfile) {
    auto& panel = Show<PlayerPanel>(R"({
        "UiRect": {}, "PlayerPanel": {"AutoProfile": true, "nameTxt": "name", "avatar": "."},
        "PlayerAvatarPanel": {"icon": "picture"},
        "PlayerAvatarList": {"prototype": "@menu/avatar", "parent": "list"},
        "children": {"name": {"UiRect": {}, "Label": {}}, "picture": {"UiRect": {}, "UiImage": {}},
                     "list": {"UiRect": {}}}})");
    Run(0.05);
    std::vector<PlayerAvatarButton*> buttons;
    panel.Object().FindAll(buttons);
    // A mismatch stops the test here, before a button is picked by index; the data needs at least
    // three pictures.
    ASSERT_EQ(buttons.size(), data.Game.Data().playerAvatars.size());
    buttons[2]->Clicked.Dispatch(*buttons[2]);
    EXPECT_EQ(session.Profile().AvatarId(), data.Game.Data().playerAvatars[2]->id);
    for (const auto* button : buttons) {
        EXPECT_EQ(button->selectedIcon->ActiveSelf(), button == buttons[2]);
    }
    session.Profile().SetName("<b>Mole</b>");
    EXPECT_EQ(panel.nameTxt->Text(), "<b>Mole</b>");
    // The tags have to appear as plain letters, so the label must not read markup.
    EXPECT_FALSE(panel.nameTxt->Style().markup);
}

}  // namespace
}  // namespace grindle
