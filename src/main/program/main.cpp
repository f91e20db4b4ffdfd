#include <exception>
#include <iostream>
#include <vector>

#include "app/constants/app_config.h"
#include "config/rules/joining.h"
#include "engine/sample/run_sample.h"
#include "foundation/logging/log_exception.h"
#include "foundation/platform/packed_resources.h"
#include "main/flow/headless_visit.h"
#include "main/flow/play_game.h"
#include "main/logging/game_logging.h"
#include "main/match/headless_client.h"
#include "main/match/headless_match.h"
#include "main/match/headless_tests.h"
#include "main/options.h"
#include "main/window/edit_scene.h"
#include "main/window/show_scene.h"
#include "scenekit/signals/signal_validation.h"

namespace grindle {
namespace {

std::string RunHeadless(const Options& options) {
    if (options.fixture) {
        const PackedResources resources;
        Config config(resources);
        return RunTestsHeadless(config, *options.fixture) + "\n";
    }
    if (options.script) return VisitHeadless(options) + "\n";
    if (!options.list && !options.level) {
        throw UsageError("--headless needs a --level ID; --list names all.");
    }
    {
        const PackedResources resources;
        Config config(resources);
        const GameConfig& data = config.Game.Data();
        if (options.list) return ListLevels(data);
        const LevelTemplate* level = data.GetLevelById(*options.level);
        if (!options.connect || (level && IsPlayedOffline(*level))) {
            const auto seed = static_cast<int>(options.seed.value_or(1));
            return PlayHeadless(config, *options.level, seed) + "\n";
        }
    }
    // With data of their own.
    const bool hasLogin = !AppConfig::FromEnvironment().GATEWAY.empty();
    return (hasLogin ? VisitHeadless(options) : PlayHeadlessOnline(options)) + "\n";
}

void Run(const Options& options) {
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
        std::cout << RunHeadless(options);
    } else {
        PlayGame(options);
    }
}

}  // namespace
}  // namespace grindle

int main(int count, char** words) {
    const auto settings = grindle::GameLogging::Settings::FromEnvironment();
    const grindle::GameLogging logging(settings);
    if (settings.debug) grindle::EnableSignalValidation();
    try {
        grindle::Run(grindle::ParseOptions(std::vector<const char*>(words + 1, words + count)));
        return 0;
    } catch (const grindle::UsageError& error) {
        std::cerr << error.what() << "\n";
    } catch (const std::exception& error) {
        grindle::LogException("The program ends", std::current_exception());
        std::cerr << error.what() << "\n";  // without a stack, for who started it
    }
    return 1;
}
