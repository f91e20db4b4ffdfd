#include <exception>
#include <iostream>
#include <vector>

#include "config/rules/joining.h"
#include "engine/sample/run_sample.h"
#include "foundation/core/errors.h"
#include "foundation/platform/packed_resources.h"
#include "main/logging/game_logging.h"
#include "main/match/headless_client.h"
#include "main/match/headless_match.h"
#include "main/match/play_match.h"
#include "main/options.h"

namespace grindle {
namespace {

void Run(const Options& options) {
    if (options.help) {
        std::cout << DescribeOptions();
    } else if (options.sample) {
        RunSample(
            {.screenshot = options.screenshot.value_or(""), .after = options.after.value_or(1)});
    } else if (options.headless) {
        const PackedResources resources;
        Config config(resources);
        if (options.list) {
            std::cout << ListLevels(config.Game.Data());
            return;
        }
        if (!options.level) throw Error("--headless needs a --level ID; --list names all.");
        const LevelTemplate* level = config.Game.Data().GetLevelById(*options.level);
        const std::string result =
            options.connect && !(level && IsPlayedOffline(*level))
                ? PlayHeadlessOnline(options)
                : PlayHeadless(config, *options.level, static_cast<int>(options.seed.value_or(1)));
        std::cout << result << "\n";
    } else {
        PlayMatches(options);
    }
}

}  // namespace
}  // namespace grindle

int main(int count, char** words) {
    const grindle::GameLogging logging(grindle::GameLogging::Settings::FromEnvironment());
    try {
        grindle::Run(grindle::ParseOptions(std::vector<const char*>(words + 1, words + count)));
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
