/*
 * Puts the developer tools on the stage, one for each row of the table at the end. A row takes its
 * tool from the app scope, shows it through DevGui and leaves a guard in stage.held that hides it
 * again; the level editor is held directly instead. The console rows share OpenConsole, which
 * fills the log, shows the console and may press one control. The logger is one instance for the
 * whole program, so FillLog clears it before it writes.
 */
#include "devtools/console/game_console.h"
#include "devtools/console/wendle_c_email.h"
#include "devtools/console/wendle_c_inspector.h"
#include "devtools/console/wendle_c_toast.h"
#include "devtools/console/wendle_console.h"
#include "devtools/gui/dev_gui.h"
#include "devtools/leveleditor/level_editor.h"
#include "devtools/menus/debug_console_menus.h"
#include "devtools/menus/feature_flags_ui.h"
#include "devtools/menus/performance_monitor.h"
#include "devtools/menus/room_traffic_stats.h"
#include "devtools/menus/udp_test.h"
#include "foundation/logging/wendle_logger.h"
#include "tour/tour.h"

namespace grindle {
namespace {

// Hides a tool that it has opened when the row ends.
template <class Tool>
void KeepOpen(TourStage& stage, Tool& tool) {
    auto& gui = stage.program.scopes.App()->Get<DevGui>();
    gui.Show(tool);
    // The held pointer does not own the tool: its deleter hides the tool and frees nothing. It
    // keeps a reference to the DevGui, which must therefore outlive the entry.
    stage.held.emplace_back(&tool, [&gui](void* shown) { gui.Hide(*static_cast<Tool*>(shown)); });
}

void FillLog(TourData data) {
    WendleLogger& logger = *WendleLogger::Instance();
    logger.Clear();
    // Twelve rounds write three lines each and an error at i = 0, 5 and 10, which makes 39
    // entries; 600 rounds write 1920.
    const int count = data == TourData::None ? 0 : data == TourData::Most ? 600 : 12;
    const auto log = [&](LogLevel level, const char* channel,
                         std::initializer_list<LogValue> values) {
        // The entry gets a pointer and a count into the initializer list, which lives no longer
        // than the call of log.
        logger.Log({level, channel, {}, {values.begin(), values.size()}});
    };
    for (int i = 0; i < count; ++i) {
        log(LogLevel::Debug, "config", {"Loaded", i, "levels of", std::vector<int>(4)});
        log(LogLevel::Info, "comms",
            {"Signed in as", std::string("<b>Fox</b>"), "after", 0.25f * i, "s"});
        log(LogLevel::Warn, "shop", {"The offer has ended meanwhile"});
        if (i % 5 == 0) {
            // Whole sentences of 46 characters are added until 500 are reached, so the text has 11
            // of them and 506 characters.
            std::string text;
            while (text.size() < 500) text += "The connection was lost and nobody knows why. ";
            log(LogLevel::Error, "comms", {text});
        }
    }
}

WendleConsole& OpenConsole(TourStage& stage, TourData data, const char* press = nullptr) {
    FillLog(data);
    auto& console = stage.program.scopes.App()->Get<WendleConsole>();
    KeepOpen(stage, console);
    stage.Run(0.1);
    // Looked up after the console has run for a moment. If there is no such place, the console
    // stays open and nothing is pressed.
    const auto place = stage.program.scopes.App()->Get<DevGui>().Find(press ? press : "");
    if (!place) return console;
    // Press and release go into separate runs, both at the centre that was found before the press.
    for (const auto kind : {WindowEvent::Kind::PointerDown, WindowEvent::Kind::PointerUp}) {
        stage.engine.input.incoming.push_back({.kind = kind, .position = place->Centre()});
        stage.Run(0.1);
    }
    return console;
}

const TourArea kArea(
    "devtools",
    {{"console", [](TourStage& stage, TourData data) { OpenConsole(stage, data); }},
     {"channels", [](TourStage& stage, TourData data) { OpenConsole(stage, data, "Channels"); }},
     {"levels", [](TourStage& stage, TourData data) { OpenConsole(stage, data, "Levels"); }},
     {"search", [](TourStage& stage, TourData data) { OpenConsole(stage, data, "Search"); }},
     {"menu",
      [](TourStage& stage, TourData data) {
          stage.program.scopes.App()->Get<DebugConsoleMenus>();
          OpenConsole(stage, data, "Menu");
      }},
     {"inspector",
      [](TourStage& stage, TourData data) {
          auto& inspector = stage.program.scopes.App()->Get<WendleCInspector>();
          FillLog(data);
          const LogValue pieces[] = {"The menu stands on", stage.Ui().GameUi(), "and is ready"};
          // Logged after FillLog, which clears the log, so that this entry is the last of the
          // snapshot that Focus gets below. It also means that the snapshot has an entry with
          // TourData::None.
          WendleLogger::Instance()->Log({LogLevel::Error, "ui", {}, pieces});
          KeepOpen(stage, stage.program.scopes.App()->Get<WendleConsole>());
          inspector.Focus(WendleLogger::Instance()->Snapshot().back());
      }},
     {"toast",
      [](TourStage& stage, TourData data) {
          // An empty log has no last error to tell of, so None is filled like Ordinary.
          FillLog(data == TourData::None ? TourData::Ordinary : data);
          auto& toast = stage.program.scopes.App()->Get<WendleCToast>();
          toast.Tell(WendleLogger::Instance()->LastError());
          KeepOpen(stage, toast);
      }},
     {"flags",
      [](TourStage& stage, TourData) {
          KeepOpen(stage, stage.program.scopes.App()->Get<FeatureFlagsUI>());
      }},
     {"email",
      [](TourStage& stage, TourData) {
          KeepOpen(stage, stage.program.scopes.App()->Get<WendleEmailEntry>());
      }},
     {"udp",
      [](TourStage& stage, TourData) {
          auto& test = stage.program.scopes.App()->Get<UdpTest>();
          test.Open();
          KeepOpen(stage, test);
      }},
     {"stats",
      [](TourStage& stage, TourData) {
          auto& monitor = stage.program.scopes.App()->Get<PerformanceMonitor>();
          monitor.SetShowing(true);
          KeepOpen(stage, monitor);
          stage.Run(1);
          KeepOpen(stage, stage.program.scopes.App()->Get<RoomTrafficStats>());
      }},
     {"editor", [](TourStage& stage, TourData data) {
          // The number of the TourData value is the index, so the entries must keep the order of
          // that enum.
          const char* const kScenes[] = {"scrapyard", "learn-zones-script", "long-rail"};
          stage.held.push_back(std::make_shared<LevelEditor>(*stage.program.scopes.App(),
                                                             kScenes[static_cast<size_t>(data)]));
      }}});

}  // namespace
}  // namespace grindle
