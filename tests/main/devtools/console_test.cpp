// The developers' tools in the whole program, worked with clicks and keys.
#include <gtest/gtest.h>

#include <set>

#include "app/signals/scene_signals.h"
#include "config/gameplay/levels.h"
#include "devtools/console/game_console.h"
#include "devtools/console/wendle_c_openers.h"
#include "devtools/console/wendle_console.h"
#include "devtools/console/wendle_password_entry.h"
#include "devtools/gui/dev_gui.h"
#include "devtools/menus/feature_flags_ui.h"
#include "devtools/menus/performance_monitor.h"
#include "engine/ui/controls/text_field.h"
#include "engine/ui/events/event_system.h"
#include "foundation/logging/wendle_logger.h"
#include "gameui/dialogs/error_dialog.h"
#include "gameui/root/game_root_ui.h"
#include "main/support/home.h"
#include "match/level_scene.h"
#include "match/runtime/world_sceno_runner.h"
#include "simulation/core/world.h"
#include "simulation/io/world_io.h"
#include "support/captured_log.h"
#include "support/environment.h"
#include "support/wait_until.h"
#include "uikit/controls/button_symbol.h"
#include "uikit/transitions/qz_ui_transitions.h"

namespace grindle {
namespace {

class ConsoleTest : public testing::Test {
  protected:
    ConsoleTest() { WendleLogger::Instance()->Clear(); }
    ~ConsoleTest() override { Logger::Init({CapturedLog::Usual}); }

    void Start() {
        home.emplace();
        gui = &home->scopes.App()->Get<DevGui>();
        console = &home->scopes.App()->Get<WendleConsole>();
        Logger::Init({WendleLogger::Instance()});
        auto* openers = home->scopes.App()->Find<WendleCOpeners>();
        openers->ShowConsoleOnError = false;
    }
    void Tap(Key key) {
        for (const auto kind : {WindowEvent::Kind::KeyDown, WindowEvent::Kind::KeyUp}) {
            Send({.kind = kind, .key = key});
        }
    }
    void Type(const std::string& text) {
        constexpr std::pair<char, Key> kKeys[] = {
            {'w', Key::W},      {'a', Key::A},      {'s', Key::S},      {' ', Key::Space},
            {'1', Key::Digit1}, {'2', Key::Digit2}, {'3', Key::Digit3}, {'4', Key::Digit4}};
        for (const char letter : text) {
            Key key = Key::None;
            for (const auto& [character, its] : kKeys) key = character == letter ? its : key;
            Send({.kind = WindowEvent::Kind::KeyDown, .key = key});
            Send({.kind = WindowEvent::Kind::Text, .text = std::string(1, letter)});
            Send({.kind = WindowEvent::Kind::KeyUp, .key = key});
        }
    }
    void Click(glm::vec2 place) {
        Send({.kind = WindowEvent::Kind::PointerMove, .position = place});
        Send({.kind = WindowEvent::Kind::PointerDown, .position = place});
        Send({.kind = WindowEvent::Kind::PointerUp, .position = place});
        home->Run(0.1);
    }
    bool Click(const std::string& button) {
        const auto place = gui->Find(button);
        if (place) Click(place->Centre());
        return place.has_value();
    }
    void Send(WindowEvent event) {
        home->engine.input.incoming.push_back(std::move(event));
        home->Frame();
    }
    LevelScene* Play(const char* level) {
        Container& session = *home->scopes.Session();
        const GameConfig& data = home->config.Game.Data();
        session.Get<LoadLevelSignal>().Dispatch(
            LoginMode::Offline, {.levelTemplate = data.GetLevelById(level)}, nullptr);
        return home->Wait<LevelScene>();
    }
    static std::string Log() {
        std::string text;
        for (const ConsoleLog& log : WendleLogger::Instance()->GetLogs())
            text += log.message + "\n";
        return text;
    }

    std::optional<Environment> developer{
        std::in_place, std::map<std::string, std::string>{{"GRINDLE_DEBUG", "1"}}};
    std::optional<Home> home;
    DevGui* gui = nullptr;
    WendleConsole* console = nullptr;
};

struct HeroChoices : Live {
    void Count(const CharacterTO&) { ++count; }
    int count = 0;
};

TEST_F(ConsoleTest, WhatIsTypedAndClickedThereIsForTheConsoleAlone) {
    Start();
    ASSERT_TRUE(home->Wait<MainMenu>());
    LevelScene* match = Play("scrapyard");
    ASSERT_TRUE(match);
    home->Run(8);
    HeroChoices choices;
    match->World().IO->UserChoseHero.Add(Bind<&HeroChoices::Count>(&choices));
    const auto state = [&] {
        const auto& input = home->engine.input;
        return std::tuple(input.Held(Key::W), input.Direction(), input.ButtonHeld(0));
    };
    Send({.kind = WindowEvent::Kind::KeyDown, .key = Key::W});
    EXPECT_TRUE(home->engine.input.Held(Key::W));
    Tap(Key::Backquote);
    home->Run(0.2);
    ASSERT_TRUE(console->Visible());
    EXPECT_FALSE(home->engine.input.Held(Key::W));
    const int frame = match->World().Frame();
    const auto before = state();
    ASSERT_TRUE(Click("Search"));
    Type("was 1234");
    Click(glm::vec2(640, 200));
    EXPECT_EQ(console->Filter().SearchTerm(), "was 1234");
    EXPECT_EQ(state(), before);
    Tap(Key::Escape);
    EXPECT_TRUE(home->Find<LevelScene>());
    EXPECT_GT(match->World().Frame(), frame);  // the match goes on
    ASSERT_TRUE(Click("Hide"));
    EXPECT_FALSE(console->Visible());
    EXPECT_EQ(WendleLogger::Instance()->Errors(), 0) << Log();
    home->Run(1);
    EXPECT_EQ(choices.count, 0);
    Type("1");  // the same key, without the console
    home->Run(1);
    EXPECT_GT(choices.count, 0);
    EXPECT_FALSE(home->Find<GameRootUI>()->Transitions().Transitioning());
}

// The key of the console is a letter, too.
TEST_F(ConsoleTest, WhatIsTypedIntoATextOfTheGameDoesNotOpenIt) {
    Start();
    ASSERT_TRUE(home->Wait<MainMenu>());
    auto& ui = home->Ui().Object();
    auto& field = home->engine.Create("field", &ui).Add<TextField>();
    field.label = &home->engine.Create("text", &field.Object()).Add<Label>();
    auto& events = *ui.FindFirst<EventSystem>();
    auto& overlay = home->scopes.App()->Get<PerformanceMonitor>();
    for (const bool isToolShown : {false, true}) {
        home->Run(1);  // the cover of the console goes
        overlay.SetShowing(isToolShown);
        events.Select(&field.Object());
        ASSERT_TRUE(field.TakesKeys());
        Tap(Key::Backquote);
        EXPECT_FALSE(console->Visible());
        events.Select(nullptr);
        Tap(Key::Backquote);
        EXPECT_TRUE(console->Visible());
        Tap(Key::Backquote);
        EXPECT_FALSE(console->Visible());
    }
}

TEST_F(ConsoleTest, FiltersAndSearchesTheLog) {
    Start();
    ASSERT_TRUE(home->Wait<MainMenu>());  // it says much while it opens
    Logger::WarnCh("shop", "Nothing to sell");
    Logger::Info("A fine day");
    Logger::Info("A fine day");
    console->SetVisible(true);
    home->Run(0.1);
    ASSERT_GE(console->View().Seen().size(), 2u);
    const auto isRepeated = [](const LogView::Row& row) { return row.log->repeats == 1; };
    EXPECT_TRUE(std::ranges::any_of(console->View().Seen(), isRepeated));
    ASSERT_TRUE(Click("Levels"));
    ASSERT_TRUE(Click("Warn"));
    ASSERT_EQ(console->View().Seen().size(), 1u);
    EXPECT_EQ(console->View().Seen()[0].log->message, "Nothing to sell");
    EXPECT_TRUE(gui->Find("[Warn]"));
    ASSERT_TRUE(Click("Debug"));
    ASSERT_TRUE(Click("Channels"));
    ASSERT_TRUE(Click("shop"));
    EXPECT_EQ(console->View().Seen().size(), 1u);
    ASSERT_TRUE(Click("[shop]"));
    EXPECT_TRUE(gui->Find("[ * ]"));
    // A line of the log is opened by a tap.
    Click(glm::vec2(100, 5));
    ASSERT_TRUE(Click("Copy"));
    ASSERT_TRUE(Click("Back"));
    EXPECT_FALSE(gui->Find("Copy"));
}

// Entries that are there to break things are left out. Whatever another one opens is closed again.
TEST_F(ConsoleTest, EveryEntryOfTheMenuWorksEverywhere) {
    const std::set<std::string> breaks{"test/app/NullPointer", "test/app/NullPointerThread",
                                       "test/app/Egl error",   "test/app/Fill 256mb Mem",
                                       "test/DeviceFarmLoc",   "test/CodePerformance"};  // slow
    Start();
    const std::vector<std::string> paths = console->Menu.Paths();
    EXPECT_GT(paths.size(), 60u);
    enum class Place { Login, Menu, Match };
    for (const Place place : {Place::Login, Place::Menu, Place::Match}) {
        for (const std::string& path : paths) {
            if (breaks.contains(path)) continue;
            if (!home) Start();
            if (place != Place::Login && !home->Find<MainMenu>() && !home->Find<LevelScene>()) {
                home.reset();
                Start();
                ASSERT_TRUE(home->Wait<MainMenu>()) << path;
            }
            if (place == Place::Match && !home->Find<LevelScene>()) {
                ASSERT_TRUE(Play("scrapyard")) << path;
            }
            WendleLogger::Instance()->Clear();
            console->SetVisible(true);
            console->Menu.Find(path)();
            home->Run(0.3);
            for (const ConsoleLog& log : WendleLogger::Instance()->GetLogs()) {
                EXPECT_LT(log.level, ConsoleLevel::Error) << path << ": " << log.message;
            }
            if (place == Place::Login) home.reset();
        }
    }
}

// The game tells of what an entry has broken, and is there again after a click; or it ends.
TEST_F(ConsoleTest, WhatIsThereToBreakThingsBreaksThemAsErrorsDo) {
    struct Case {
        const char* path;
        bool tells;
        bool quits;
    };
    for (const Case& each :
         {Case{"test/app/NullPointer", true, false},
          Case{"test/app/NullPointerThread", true, false}, Case{"test/app/Egl error", true, true},
          Case{"test/app/Fill 256mb Mem", false, false}, Case{"test/DeviceFarmLoc", false, true}}) {
        SCOPED_TRACE(each.path);
        home.reset();
        Start();
        ASSERT_TRUE(home->Wait<MainMenu>());
        ASSERT_TRUE(Play("scrapyard"));
        console->AddMenu("it", console->Menu.Find(each.path));
        console->SetVisible(true);
        home->Run(0.1);
        ASSERT_TRUE(Click("Menu") && Click("it"));
        // A fault on another thread is told when that gets round to it.
        EXPECT_TRUE(WaitUntil([&] {
            home->Run(0.1);
            return home->Find<ErrorDialog>() || !each.tells;
        }));
        home->Run(1);
        console->SetVisible(false);
        home->Run(each.quits ? 80 : 1);
        EXPECT_EQ(home->engine.application.QuitAsked(), each.quits);
        auto* dialog = home->Find<ErrorDialog>();
        ASSERT_EQ(dialog != nullptr, each.tells);
        if (each.quits) continue;
        if (dialog) home->Press(*dialog->Object().FindFirst<ButtonSymbol>());
        EXPECT_TRUE(dialog ? home->Wait<MainMenu>() != nullptr
                           : home->Find<LevelScene>() != nullptr);
        EXPECT_FALSE(home->Find<ErrorDialog>());
    }
}

TEST_F(ConsoleTest, PlayersNeedThePasswordOnce) {
    developer.reset();
    Start();
    auto& game = home->scopes.App()->Get<GameConsole>();
    game.StartConsole();
    EXPECT_FALSE(game.Started());  // without a lock there is none

    const char* const kDigest = "3d0b1ff2bc7a8ef9c14b1e7a3a5a6e2f";
    const Environment deployment(
        {{"GRINDLE_CONSOLE_PASSWORD", kDigest}, {"GRINDLE_CONSOLE_SALT", "salt"}});
    home.reset();
    Start();
    auto& second = home->scopes.App()->Get<GameConsole>();
    second.StartConsole();
    ASSERT_TRUE(second.Started());
    auto& lock = home->scopes.App()->Get<WendlePasswordEntry>();
    lock.Password = lock.Hash("was 1234");
    EXPECT_FALSE(home->scopes.App()->Get<FeatureFlagsUI>().Toggle());
    home->Run(0.1);
    EXPECT_FALSE(console->Visible());
    ASSERT_TRUE(Click("password"));
    Type("was 123");
    EXPECT_FALSE(console->Visible());
    Type("4");
    home->Run(0.1);
    EXPECT_TRUE(console->Visible());
    EXPECT_EQ(home->device.ConsolePassword.Get(), lock.Password);
    EXPECT_TRUE(home->scopes.App()->Get<FeatureFlagsUI>().Toggle());
}

TEST_F(ConsoleTest, AHeldCornerOpensIt) {
    Start();
    Send({.kind = WindowEvent::Kind::PointerDown, .position = {20, 700}});
    home->Run(0.8);
    EXPECT_FALSE(console->Visible());
    home->Run(0.4);
    EXPECT_TRUE(console->Visible());
}

}  // namespace
}  // namespace grindle
