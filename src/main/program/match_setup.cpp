#include "main/program/match_setup.h"

#include "main/options.h"
#include "simulation/core/world_setup.h"

namespace grindle {

std::shared_ptr<WorldSetupTO> MakeSetup(const std::string& level, int seed) {
    auto setup = std::make_shared<WorldSetupTO>();
    setup->level_id = level;
    setup->seed = seed;
    WorldSetup::SignVersions(*setup);
    if (!setup->level()) {
        throw UsageError("There is no level " + level + "; --headless --list names all.");
    }
    return setup;
}

}  // namespace grindle
