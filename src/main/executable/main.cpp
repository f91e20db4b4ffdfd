/*
 * Turns the words of the command line into one run of the program and its outcome into an exit
 * code. Start chooses the data folder, locks it, sets up logging and only then lets Run pick what
 * to do: help, a sample, a scene, a headless run or the game. Problems come back as exceptions,
 * and Start decides for each kind whether it is logged, printed or also shown in a box. The exit
 * code is 0 after a run that returns and 1 after an error handled here or when another instance
 * holds the folder.
 */
#include <chrono>
#include <csignal>
#include <exception>
#include <filesystem>
#include <iostream>
#include <vector>

#include "app/constants/app_config.h"
#include "config/rules/joining.h"
#include "engine/sample/run_sample.h"
#include "engine/window/message_box.h"
#include "engine/window/window.h"
#include "foundation/files/folder_lock.h"
#include "foundation/files/write_file_safely.h"
#include "foundation/logging/log_exception.h"
#include "foundation/platform/data_folder.h"
#include "foundation/platform/packed_resources.h"
#include "main/flow/play_game.h"
#include "main/headless/headless_client.h"
#include "main/headless/headless_match.h"
#include "main/headless/headless_tests.h"
#include "main/headless/headless_visit.h"
#include "main/logging/game_logging.h"
#include "main/options.h"
#include "main/window/edit_scene.h"
#include "main/window/show_scene.h"
#include "scenekit/signals/signal_validation.h"

namespace grindle {
namespace {

namespace fs = std::filesystem;

// Where the program keeps what must not be lost: with the player of this device, or nowhere.
fs::path ChooseDataFolder(const Options& options) {
    if (options.help || options.sample || options.scene || options.edit) return {};
    // A headless run counts as the player's when it has a script, or when it connects and a
    // gateway is set; connecting without a gateway keeps nothing. With a window only the guest
    // option decides.
    const bool isPlayer =
        options.headless
            ? options.script || (options.connect && !AppConfig::FromEnvironment().GATEWAY.empty())
            : !options.IsForGuest();
    return isPlayer ? PersistentDataFolder() : fs::path();
}

std::string RunHeadless(const Options& options, const fs::path& dataFolder) {
    // A fixture comes first and a script second, so neither needs a level or a list.
    if (options.fixture) {
        const PackedResources resources;
        Config config(resources);
        return RunTestsHeadless(config, *options.fixture) + "\n";
    }
    if (options.script) return VisitHeadless(options, dataFolder) + "\n";
    if (!options.list && !options.level) {
        throw UsageError("--headless needs a --level ID; --list names all.");
    }
    {
        // The block ends the life of these resources and this config before a run online begins.
        const PackedResources resources;
        Config config(resources);
        const GameConfig& data = config.Game.Data();
        if (options.list) return ListLevels(data);
        const LevelTemplate* level = data.GetLevelById(*options.level);
        // A level that is played offline stays here even when a connection is asked for. An
        // unknown level stays here only without one.
        if (!options.connect || (level && IsPlayedOffline(*level))) {
            // Without a seed the run takes 1, so repeated runs begin with the same number.
            const auto seed = static_cast<int>(options.seed.value_or(1));
            return PlayHeadless(config, *options.level, seed) + "\n";
        }
    }
    // Runs that go online load data of their own.
    const bool hasLogin = !AppConfig::FromEnvironment().GATEWAY.empty();
    return (hasLogin ? VisitHeadless(options, dataFolder) : PlayHeadlessOnline(options)) + "\n";
}

void Run(const Options& options, const fs::path& dataFolder) {
    // The order matters when several options are set: the first one that fits here wins.
    if (options.help) {
        std::cout << DescribeOptions();
    } else if (options.sample) {
        RunSample({.screenshot = options.screenshot.value_or(""),
                   .after = options.after.value_or(1),
                   .size = options.PictureSize()});
    } else if (options.scene) {
        ShowScene(options);
    } else if (options.edit) {
        EditScene(options);
    } else if (options.headless) {
        std::cout << RunHeadless(options, dataFolder);
    } else {
        PlayGame(options, dataFolder);
    }
}

// Tells a problem to who started the program. That may have been an icon, so nobody reads what is
// printed.
void Say(const Options& options, const std::string& problem) {
    std::cerr << problem << "\n";
    // Headless runs and screenshots keep to the error stream, so no box waits to be closed.
    if (!options.headless && !options.screenshot) ShowMessageBox(problem);
}

int Start(const Options& options) {
    const fs::path dataFolder = ChooseDataFolder(options);
    // A game that is started again at once meets the old one, which still says goodbye to its
    // services.
    constexpr std::chrono::seconds kGoodbye(3);
    // Declared before the logging, so it is released after it: locals are destroyed in reverse
    // order, and the folder stays locked until the log has been closed.
    const FolderLock lock(dataFolder, kGoodbye);
    // Checked before logging is set up, so a second instance leaves without starting a log.
    if (lock.BelongsToAnother()) {
        Say(options, "Grindle is running already.");
        return 1;
    }
    const auto settings = GameLogging::Settings::FromEnvironment(dataFolder);
    const GameLogging logging(settings);
    if (settings.debug) EnableSignalValidation();
    // The special kinds stand before std::exception, as the first handler that fits is taken.
    try {
        Run(options, dataFolder);
        return 0;
    } catch (const UsageError& error) {
        // A wrong use of the options is no failure of the program, so it is neither logged nor
        // shown in a box.
        std::cerr << error.what() << "\n";
    } catch (const NoWindowError& error) {
        Say(options, error.what());
    } catch (const FileError& error) {
        LogException("The program ends", std::current_exception());
        Say(options,
            "The game cannot use its files, and leaves them as they are.\n" + error.ForPlayers());
    } catch (const std::exception& error) {
        LogException("The program ends", std::current_exception());
        Say(options, error.what());  // without a stack
    }
    return 1;
}

}  // namespace
}  // namespace grindle

int main(int count, char** words) {
    // Otherwise writing to a pipe whose reader has gone would end the process.
    std::signal(SIGPIPE, SIG_IGN);  // nobody has to read what the program prints
    try {
        // The first word is the program's name and is left out. Options are parsed before Start is
        // entered, so its handlers cannot catch their errors, and the one below does.
        return grindle::Start(
            grindle::ParseOptions(std::vector<const char*>(words + 1, words + count)));
    } catch (const grindle::UsageError& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
