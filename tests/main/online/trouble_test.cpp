// Whatever the services do, the player ends up in the menu, in a match, or reads what happened next
// to a button that leads him there. Every trouble at every step takes a minute of all processors:
//
//     GRINDLE_ALL_TROUBLES=1 build/release/tests/main_tests --gtest_filter='Trouble.*'
#include <gtest/gtest.h>

#include <deque>
#include <iostream>

#include "app/features/game_features.h"
#include "gameui/dialogs/error_dialog.h"
#include "main/support/online_game.h"
#include "simulation/core/world.h"
#include "support/captured_log.h"
#include "support/run_apart.h"

namespace grindle {
namespace {

constexpr double kLongestWait = 35;  // so soon he must know what is wrong

enum class Step { Connect, Login, Sync, Download, Search, Handshake, Match };

struct StepInfo {
    const char* name;
    const char* wrong;                  // what the switch goes for
    std::vector<const char*> troubles;  // the first one is always tried
};
const StepInfo kSteps[] = {
    {"connect", "connect", {"stranger", "silent", "hang-up"}},
    {"login",
     "userservice",
     {"silent", "slow:2", "slow:9", "hang-up", "half", "garbage", "single-bytes", "twice",
      "status:2", "status:3", "status:4", "status:5", "status:6", "status:10", "status:12",
      "redirect:127.0.0.1:1"}},
    {"sync",
     "sync",
     {"half", "slow:9", "silent", "hang-up", "garbage", "single-bytes", "status:500", "body:<html>",
      "body:", "maintenance:Back at noon"}},
    {"download",
     "files",
     {"body:<html>", "slow:9", "silent", "hang-up", "half", "garbage", "status:404"}},
    {"search",
     "quick",
     {"hang-up", "slow:9", "silent", "half", "garbage", "single-bytes", "status:500", "body:{}"}},
    {"handshake", "relay", {"garbage", "slow:2", "silent", "hang-up", "half", "single-bytes"}},
    {"match", "relay", {"hang-up", "slow:2", "silent", "half", "garbage", "single-bytes"}},
};

class Sufferer {
  public:
    Sufferer(Step step, const std::string& trouble) {
        const std::string set = std::string(kSteps[static_cast<int>(step)].wrong) + "=";
        services_.switches.Set("sync=newer:game");
        if (step < Step::Search) services_.switches.Set(set + trouble);
        services_.Work();  // tells the door, which stands in a thread of its own
        game_.emplace(services_);
        game_->pause = std::chrono::milliseconds(15);
        if (step < Step::Search) return;
        EXPECT_TRUE(game_->ReachMenu());
        game_->scopes.App()->Get<GameFeatures>().Instance.Multiplayer_Override =
            MultiplayerMode::VexaSyncTcp;  // which has every trouble
        if (step != Step::Match) services_.switches.Set(set + trouble);
        game_->Search();
        if (step != Step::Match) return;
        EXPECT_TRUE(game_->RunUntil([&] { return IsPlaying(); }));
        services_.switches.Set(set + trouble);
        game_->Run(1);  // or he is where he was
    }

    // Where the player ends up, and where the button of a dialog leads him once all is well again.
    std::string Fate() {
        if (!game_->RunUntil([&] { return IsFree(); }, kLongestWait)) return "STUCK" + Look();
        std::string fate = Look();
        for (int press = 0; press < 3; ++press) {
            ButtonSymbol* button = FindButton();
            if (!button) return fate;
            services_.switches = {};
            game_->Run(0.5);
            game_->Press(*button);
            const auto hasGoneOn = [&] { return IsFree() && FindButton() != button; };
            if (!game_->RunUntil(hasGoneOn, kLongestWait)) return fate + " > STUCK" + Look();
            fate += " > " + Look();
        }
        return fate + " > DIALOGS WITHOUT END";
    }

  private:
    bool IsPlaying() {
        auto* match = game_->Find<LevelScene>();
        return match && match->World().Frame() > 15;
    }
    // An error dialog lies over everything, and works while all else is locked.
    ButtonSymbol* FindButton() {
        if (auto* dialog = game_->Find<ErrorDialog>()) return dialog->closeBtn;
        BasicDialog* dialog = game_->Dialog();
        return dialog && !dialog->buttons.empty() ? dialog->buttons[0] : nullptr;
    }
    bool IsFree() {
        if (game_->Find<ErrorDialog>()) return true;
        const GameRootUI& ui = game_->Ui();
        const bool isCovered = ui.Transitions().State() != QZUITranstionState::FadedOut;
        return !isCovered && !ui.InteractionLocked() &&
               (game_->Find<MainMenu>() || IsPlaying() || FindButton());
    }
    std::string Look() {
        std::string text;
        if (auto* dialog = game_->Find<ErrorDialog>()) text = dialog->messageTxt->Text();
        if (BasicDialog* dialog = game_->Dialog()) text = dialog->bodyTxt->Text();
        if (!text.empty()) return "\"" + text.substr(0, text.find('\n')) + "\"";
        return game_->Find<MainMenu>() ? "menu" : game_->Find<LevelScene>() ? "match" : "nothing";
    }

    const CapturedLog log_;
    TestServices services_;
    std::optional<OnlineGame> game_;
};

TEST(Trouble, LeadsOnAtEveryStep) {
    struct Case {
        Step step;
        std::string trouble;
        std::unique_ptr<RunApart> player;
    };
    const bool all = std::getenv("GRINDLE_ALL_TROUBLES") != nullptr;
    std::deque<Case> cases;
    for (const StepInfo& info : kSteps) {
        const auto step = static_cast<Step>(&info - kSteps);
        for (const char* trouble : info.troubles) {
            if (!all && trouble != info.troubles[0]) continue;
            cases.push_back({step, trouble, nullptr});
        }
    }
    // Cases run several at once, because most of them wait for something to time out.
    constexpr size_t kAtOnce = 16;
    for (size_t i = 0; i < cases.size() + kAtOnce; ++i) {
        if (i < cases.size()) {
            Case& next = cases[i];
            next.player = std::make_unique<RunApart>(
                [&next] { return Sufferer(next.step, next.trouble).Fate(); });
        }
        if (i < kAtOnce) continue;
        const Case& done = cases[i - kAtOnce];
        const std::string fate = done.player->Result();
        const char* step = kSteps[static_cast<int>(done.step)].name;
        if (all) std::cout << step << "  " << done.trouble << "  " << fate << std::endl;
        EXPECT_FALSE(fate.empty()) << step << " " << done.trouble;
        for (const char* bad : {"STUCK", "nothing", "WITHOUT END"}) {
            EXPECT_EQ(fate.find(bad), fate.npos) << step << " " << done.trouble << ": " << fate;
        }
    }
}

}  // namespace
}  // namespace grindle
