// Somebody who presses whatever he sees, at any time.
#include <gtest/gtest.h>

#include <set>

#include "app/signals/scene_signals.h"
#include "config/gameplay/entities.h"
#include "config/transfer/profile_inventory.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/label.h"
#include "foundation/time/server_time.h"
#include "gameui/root/root_ui.h"
#include "main/support/home.h"
#include "menus/shop/shop_category_item.h"
#include "meta/ads/video_ads_helper.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewarding_group.h"
#include "meta/profile/player_heroes.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

// A player whose choices all come from one seed. Random actions alternate with checks that the
// menu has come to rest and that its screen is up to date. The trail names the buttons pressed,
// for the message of a failure.
class RandomHand : public Home {
  public:
    explicit RandomHand(uint32_t seed) : chance_(seed) {
        Wait<MainMenu>();
        Get<LoadLevelSignal>().RemoveAll();  // he stays in the menu
        for (const uint32_t currency : {1u, 2u, 3u}) Profile().Monies.Set(currency, Draw(3000));
        for (const auto* card : Profile().ConfigCache().AllCharacterCards) {
            // About half of the cards get copies, from 0 to 59 of each.
            if (Draw(2)) Profile().CharacterCards.Add(card, Draw(60));
        }
        // Experience for perks, and for places for runes.
        RewardingGroup rewards(Profile());
        for (const auto& hero : Profile().Heroes.GetHeroes()) {
            Profile().Heroes.AddHeroXP(*hero->template_(), Draw(8000), rewards);
        }
    }
    // The debug time belongs to the shared ServerTime and would outlast this player. Jumps of
    // 1,000 and 2,500 minutes are taken back as -3,500.
    ~RandomHand() override { ServerTime::Instance().AddDebugMinutes(-minutesLater_); }

    void DoSomething() {
        // The values 0 to 3 stand for one special action each, and the other 16 of 20 press a
        // button.
        const int what = Draw(20);
        if (what == 0) {
            PressEscape();
        } else if (what == 1) {
            const int minutes = Draw(3000);
            minutesLater_ += minutes;
            ServerTime::Instance().AddDebugMinutes(minutes);
        } else if (what == 2) {
            Profile().Arenas.DebugSetAllChest();
        } else if (what == 3) {
            Get<VideoAdsHelper>().DebugReady = Draw(2) == 0;
        } else {
            PressAButton();
        }
        // Waits 0, 0.3, 0.6 or 0.9, so that actions also fall into the middle of animations.
        Run(Draw(4) * 0.3);
    }

    // Everything in front of the menu goes by itself, by a tap or by a key.
    void ComeToRest() {
        const SceneObject& dialogs = Get<RootUI>().GameUi().DialogLayer();
        // Closing one dialog can bring up the next, so this goes on until the layer is empty. The
        // limit of 60 rounds turns a dialog that cannot be closed into a failure instead of an
        // endless loop.
        for (int i = 0; i < 60 && !dialogs.Children().empty(); ++i) {
            PressEscape();
            Tap({3, 3});
            Run(1);
        }
        EXPECT_TRUE(dialogs.Children().empty()) << trail;
        Run(5);
        // A dialog that stopped the time or locked the input must have undone it when it went.
        EXPECT_EQ(engine.time.Scale(), 1) << trail;
        EXPECT_FALSE(Get<RootUI>().GameUi().InteractionLocked()) << trail;
    }

    // Opens the screen anew, which must say the same as the open one did.
    void OpenScreenAnew() {
        const std::string name = Screen().name;
        const MenuPlace place = name == "arenas"   ? MenuPlace::Arenas
                                : name == "shop"   ? MenuPlace::Shop
                                : name == "heroes" ? MenuPlace::Heroes
                                                   : MenuPlace::None;
        // Other screens are not compared.
        if (place == MenuPlace::None) return;
        const auto untilOtherMaps = TimeToOtherMaps();
        Frame();
        const std::multiset<std::string> before = ReadScreen();
        // The tab that is open is the one that cannot be pressed.
        const auto isOpen = [](const ShopCategoryItem* tab) {
            return tab->Interactivity() == Interactivities::Disabled;
        };
        const auto tabs = FindAll<ShopCategoryItem>(Screen());
        // Kept as a position, because the tabs themselves may not survive the change of screen.
        const auto tab = std::ranges::find_if(tabs, isOpen) - tabs.begin();
        // The way through the news makes the menu leave the screen, so that it has to be opened
        // again.
        Find<MainMenu>()->Goto(MenuPlace::News, {});
        Run(2);
        Find<MainMenu>()->Goto(place, {});
        Run(2);
        if (!tabs.empty()) Press(*FindAll<ShopCategoryItem>(Screen())[static_cast<size_t>(tab)]);
        Run(5);
        const std::multiset<std::string> after = ReadScreen();
        // The time left only shrinks until the maps change, and then it jumps up. From 60 seconds
        // to 45 the texts must agree; from 5 seconds to an hour new maps came in between, and the
        // texts may differ.
        if (TimeToOtherMaps() <= untilOtherMaps) {
            EXPECT_EQ(before, after) << trail;
        }
    }

    std::string trail;

  private:
    // Used as 0 to count - 1: a button is picked with the size of the list as the count.
    int Draw(int count) { return chance_.Range(0, count); }

    template <class T>
    static std::vector<T*> FindAll(const SceneObject& object) {
        std::vector<T*> found;
        object.FindAll(found);
        return found;
    }
    const SceneObject& Screen() {
        return *Find<MainMenu>()->Screens->Contents->Object().Children().back();
    }
    std::chrono::milliseconds TimeToOtherMaps() {
        PlayerProfile& profile = Profile();
        return profile.Arenas.Sequencer().GetTimeToNextArenaChange(profile.NowMs());
    }
    // The texts of the screen but for times, which pass.
    std::multiset<std::string> ReadScreen() {
        // A multiset, so that equal texts are counted while their order does not matter.
        std::multiset<std::string> texts;
        for (const Label* label : FindAll<Label>(Screen())) {
            const std::string text(label->Text());
            // Looks at what follows the last digit. "Ends in 3h" has a letter there and is left
            // out, while "250" ends with its digit and "3/10 cards" goes on with a space, so both
            // stay. Without a digit, npos + 1 wraps to 0, and the text stays as well.
            const size_t unit = text.find_last_of("0123456789") + 1;
            const bool isTime = unit > 0 && unit < text.size() && std::isalpha(text[unit]);
            if (!isTime) texts.insert(label->Object().name + ": " + text);
        }
        return texts;
    }

    void PressEscape() {
        // Held for one frame and then let go, so that the next call counts as a new press.
        Hold(Key::Escape, true);
        Frame();
        Hold(Key::Escape, false);
    }
    // Presses a button, mostly one that nothing covers.
    void PressAButton() {
        const GameRootUI& ui = Get<RootUI>().GameUi();
        const auto dialogs = ui.DialogLayer().Children();
        // With a dialog open, 7 of 8 draws keep to the foremost one. The rest choose from the
        // whole interface, covered buttons included.
        const bool isInFront = !dialogs.empty() && Draw(8) > 0;
        auto buttons = FindAll<ButtonSymbol>(isInFront ? *dialogs.back() : ui.Object());
        std::erase_if(buttons, [](const ButtonSymbol* button) {
            return button->Interactivity() == Interactivities::Disabled ||
                   !IsInteractable(button->Object());
        });
        if (buttons.empty()) return Tap({400, 300});
        const auto& button = *buttons[static_cast<size_t>(Draw(static_cast<int>(buttons.size())))];
        // Noted before the press, which may destroy the button.
        trail += "\n" + std::string(GetHierarchicalPath(button.Object()));
        PressAtOnce(button, 1 + Draw(2));
    }

    Chance chance_;
    int minutesLater_ = 0;
};

TEST(RandomHand, FindsNothingThatIsStuckOrOutOfDate) {
    CapturedLog log(LogLevel::Warn);
    for (uint32_t seed = 1; seed <= 4; ++seed) {
        RandomHand player(seed);
        // Drops what was logged while the player was set up, so that only his actions are judged.
        log.Take();
        // Stops at the first failure, so the trail printed is that of the round that failed. Each
        // round makes 15 random actions and then checks the result.
        for (int round = 0; round < 10 && !testing::Test::HasFailure(); ++round) {
            player.trail.clear();
            for (int i = 0; i < 15; ++i) player.DoSomething();
            player.ComeToRest();
            player.OpenScreenAnew();
            EXPECT_EQ(log.Take(), "") << seed << player.trail;
        }
    }
}

}  // namespace
}  // namespace grindle
