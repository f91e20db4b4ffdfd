#include "main/match/match_setup.h"

#include "foundation/core/errors.h"

namespace grindle {

std::shared_ptr<WorldSetupTO> MakeSetup(Config& config, const std::string& level, int seed) {
    auto setup = std::make_shared<WorldSetupTO>();
    setup->SetRoot(config.Root);
    setup->level_id = level;
    setup->seed = seed;
    if (!setup->level())
        throw Error("There is no level " + level + "; --headless --list names all.");
    return setup;
}

}  // namespace grindle
