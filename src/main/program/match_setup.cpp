#include "main/program/match_setup.h"

#include "main/options.h"

namespace grindle {

std::shared_ptr<WorldSetupTO> MakeSetup(const std::string& level, int seed) {
    auto setup = std::make_shared<WorldSetupTO>();
    setup->level_id = level;
    setup->seed = seed;
    if (!setup->level()) {
        throw UsageError("There is no level " + level + "; --headless --list names all.");
    }
    return setup;
}

}  // namespace grindle
