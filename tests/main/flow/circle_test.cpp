// The whole circle of a player's evening, with the input that he would give.
#include <gtest/gtest.h>

#include <algorithm>

#include "config/gameplay/levels.h"
#include "config/meta/arenas.h"
#include "gameui/boxes/gacha_box_open_dialog.h"
#include "gameui/players/player_name_field.h"
#include "gameui/root/root_ui.h"
#include "main/support/home.h"
#include "match/ending/round_ending_screen.h"
#include "match/level_scene.h"
#include "menus/arenas/main_arena_select_button.h"
#include "menus/heroes/hero_dialog_cards.h"
#include "menus/heroes/main_hero_button.h"
#include "menus/heroes/screen_hero.h"
#include "menus/shop/shop_item_card_rotation.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_monies.h"
#include "meta/profile/player_level.h"
#include "meta/profile/player_played_levels.h"
#include "meta/profile/player_tutorial.h"
#include "simulation/core/world.h"
#include "support/captured_log.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

// The key under which the test sets, reads and compares this one currency in Monies.
constexpr uint32_t kCogs = 1;

// What the player sees when he looks through the menu.
struct State {
    std::string name;
    int cogs = 0;
    int trophies = 0;
    // Kept in the order of CardTOs(), and compared in that order too: the same cards in another
    // order count as a difference.
    std::vector<std::pair<int, int>> cards;  // level and copies
    std::vector<uint32_t> equipped;

    // Copies the values out of the profile, so a State can still be compared after the game that
    // it was taken from has gone.
    explicit State(PlayerProfile& profile)
        : name(profile.Name()),
          cogs(profile.Monies.Get(kCogs)),
          trophies(profile.Monies.Trophies()) {
        for (const auto& card : profile.CharacterCards.CardTOs()) {
            cards.emplace_back(card->level, card->numCards);
            // A selected card without a template id is noted as 0, so that it still counts in the
            // comparison.
            if (card->selected) equipped.push_back(card->template_id.value_or(0));
        }
    }
    bool operator==(const State& other) const {
        return name == other.name && cogs == other.cogs && trophies == other.trophies &&
               cards == other.cards && equipped == other.equipped;
    }
};

// Adds to Home what this test needs from a player's hands: tapping on through dialogs, single keys
// and written text.
struct Evening : Home {
    using Home::Home;

    // Waits for a screen and closes whatever is told on the way, by going on as players do.
    template <class T>
    T* PressThrough(double seconds = 60) {
        Run(1.5);  // something in front is on its way
        for (double time = 0; time < seconds; time += 0.5) {
            Run(0.5);
            auto& dialogs = Get<RootUI>().Dialogs();
            // Finding a T is not enough: while a dialog is open it may lie behind it, so the
            // tapping goes on until no dialog is left.
            if (Find<T>() && !dialogs.HasDialog()) {
                Run(1);  // what was in front goes
                return Find<T>();
            }
            Tap({20, 300});
        }
        // The time ran out. The limit counts the half seconds of the loop, not the 1.5 seconds
        // before it, and the callers assert the result.
        return nullptr;
    }
    // Down and up get a frame each, so that the game meets the key once held and once released.
    // One press therefore takes two frames.
    void PressKey(Key key) {
        for (const bool down : {true, false}) {
            Hold(key, down);
            Frame();
        }
    }
    // The text arrives as one event of its own, without key events for its letters. A field must
    // already be taking input when this is called.
    void Type(const std::string& text) {
        engine.input.incoming.push_back({.kind = WindowEvent::Kind::Text, .text = text});
        Frame();
    }
};

class Circle : public testing::TestWithParam<int64_t> {};
// The same evening is played twice, with pointer 0 as the mouse and with the first finger as
// touch. The names below make it plain which of the two has failed.
INSTANTIATE_TEST_SUITE_P(Menus, Circle, testing::Values(0, WindowEvent::kFirstFinger),
                         [](const auto& pointer) {
                             return pointer.param == 0 ? "Mouse" : "Touch";
                         });

// Plays lesson, match, chest, upgrade, change of weapon, purchase and renaming in one game, saves,
// and then starts a second game on the same folder. What the profile showed before must be there
// again. The steps build on each other, so most of them assert before going on.
TEST_P(Circle, ClosesFromMatchToMatch) {
    const CapturedLog log;
    const TemporaryFolder folder;
    // Declared outside the block, since it is filled by the first game and read after that game
    // has been destroyed.
    std::optional<State> before;
    {
        Evening player(folder.Path());
        player.pointer = GetParam();
        auto* lesson = player.Wait<LevelScene>();
        ASSERT_TRUE(lesson);
        player.Run(12);
        // Ends the world at once instead of playing it out; the way onwards is the same circle as
        // after a played match.
        lesson->World().End();
        auto* arena = player.Wait<MainArenaSelectButton>();
        ASSERT_TRUE(arena);

        // The player knows how to play there, whatever map it is.
        for (const auto& level : player.Profile().Config().levels) {
            // Without these marks the arena's button could lead to a lesson first, and the
            // LevelScene awaited below would be that lesson instead of a match. Levels without a
            // lesson are passed over.
            if (level->tutorialLevel()) {
                player.Profile().PlayedLevels.MarkAsPlayed(*level->tutorialLevel());
            }
        }
        player.Run(5);                 // he is shown what the lesson has brought
        player.Press(*arena->Button);  // also where the lightbox lets him
        auto* match = player.Wait<LevelScene>();
        ASSERT_TRUE(match);
        player.Run(15);
        match->World().End();
        auto* ending = player.Wait<RoundEndingScreen>(40);
        ASSERT_TRUE(ending);
        player.Run(30);  // the rewards
        // The menu comes by itself where nobody waits for the player.
        if (auto* left = player.Find<RoundEndingScreen>()) player.Press(*left->leaveButton);
        ASSERT_TRUE(player.Wait<MainMenu>());

        PlayerProfile& profile = player.Profile();
        // The chests have to be there before their waiting times can be skipped. A second later
        // the button that opens one must be active.
        profile.Arenas.DebugSetAllChest();
        profile.Arenas.DebugSkipAllChestTimes(0);
        player.Run(1);
        // Looked up anew, because a match lies between this menu and the one in which the button
        // was found before.
        arena = player.Find<MainArenaSelectButton>();
        ASSERT_TRUE(arena->OpenChestButon->Object().Active());
        player.Press(*arena->OpenChestButon);
        ASSERT_TRUE(player.Wait<GachaBoxOpenDialog>());
        // The box takes several taps to get through. The arenas count as reached once no dialog is
        // in front of them.
        ASSERT_TRUE(player.PressThrough<MainArenaSelectButton>());

        player.FinishTutorial();  // he finds his way from here on
        // Gives a known amount that has to last for both the upgrade and the purchase further
        // down.
        profile.Monies.Set(kCogs, 1'000);
        const CharacterCardTemplate* card = profile.CharacterCards.CardTOs()[0]->template_();
        // The upgrade needs copies of the card as well as money.
        profile.CharacterCards.Add(card, 5);
        const auto& weaponsOfAll = profile.ConfigCache().AllCharacterCards;
        // Looks for a different card of the same entity, so that the hero's dialog has a second
        // weapon to change to.
        const auto other = std::ranges::find_if(weaponsOfAll, [&](const auto* weapon) {
            return weapon != card && weapon->entity() == card->entity();
        });
        // Has to come before the next line, which dereferences the iterator.
        ASSERT_NE(other, weaponsOfAll.end());
        profile.CharacterCards.Add(*other, 1);
        player.Press(*player.Find<MainMenu>()->heroesButton);
        player.Press(*player.Wait<MainHeroButton>());
        auto* weapons = player.Wait<HeroDialogCards>();
        ASSERT_TRUE(weapons);
        std::vector<CharacterCardUi*> views;
        weapons->Object().FindAll(views);
        for (const CharacterCardUi* view : views) {
            // Not every view has an upgrade button, so those without one are skipped.
            if (view->External_UpgradeBtn) player.Press(*view->External_UpgradeBtn);
        }
        // Asks the profile and not the dialog, so a press that changed nothing but the picture
        // would fail here.
        EXPECT_EQ(profile.CharacterCards.FindCardTo(card)->level, 2);
        player.Run(6);
        std::vector<CharacterCardButton*> buttons;
        weapons->Object().FindAll(buttons);
        for (const CharacterCardButton* button : buttons) {
            // Cards are told apart by the address of their template, which the configuration
            // shares with the buttons.
            if (button->Card() == *other) player.Press(*button);
        }
        player.Run(1);
        // The views are collected again, since the equip button has to be found on what is shown
        // after the other card was chosen.
        views.clear();
        weapons->Object().FindAll(views);
        for (const CharacterCardUi* view : views) {
            if (view->External_EquipBtn) player.Press(*view->External_EquipBtn);
        }
        // The same flag decides which cards State lists as equipped, so this choice is also part
        // of the comparison after the restart.
        EXPECT_TRUE(profile.CharacterCards.FindCardTo(*other)->selected);

        player.Press(*player.Find<MainMenu>()->shopButton);
        auto* offer = player.Wait<ShopItemCardRotation>();
        ASSERT_TRUE(offer);
        const int cogs = profile.Monies.Get(kCogs);
        player.Press(*offer->buyButton);
        // Asks just for less than before, not for a certain price, so other offers or prices do
        // not break the test as long as the offer costs this currency.
        EXPECT_LT(profile.Monies.Get(kCogs), cogs);
        ASSERT_TRUE(player.PressThrough<ShopItemCardRotation>());

        player.Press(*player.Find<MainMenu>()->profileButton);
        auto* name = player.Wait<PlayerNameField>(3);
        ASSERT_TRUE(name);
        player.Press(*name);
        // Clears names of up to 16 characters. With a shorter one the remaining presses meet an
        // empty field.
        for (size_t letter = 0; letter < 16; ++letter) player.PressKey(Key::Backspace);
        player.Type("Iron Anvil");
        player.PressKey(Key::Escape);  // ends the writing
        player.PressKey(Key::Escape);  // and closes the dialog
        player.Run(1);
        EXPECT_EQ(profile.Name(), "Iron Anvil");
        EXPECT_FALSE(player.Find<PlayerNameField>());
        // Taken directly before saving, with no frame between the two, so that the picture and the
        // saved profile are of the same moment.
        before.emplace(profile);
        player.Get<UserProfile>().Save();
    }
    // The first game ended with the block above, so this one knows the player from nothing but the
    // folder. It must reach the menu by itself.
    Evening player(folder.Path());
    ASSERT_TRUE(player.Wait<MainMenu>());
    EXPECT_TRUE(State(player.Profile()) == *before);
}

}  // namespace
}  // namespace grindle
