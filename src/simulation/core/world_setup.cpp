#include "simulation/core/world_setup.h"

#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "config/root/game_config_cache.h"
#include "config/root/lang_config.h"
#include "foundation/core/errors.h"
#include "simulation/core/name_gen.h"
#include "simulation/core/world_errors.h"

namespace grindle {
namespace {

const WorldSetupTO& Valid(const WorldSetupTO* setupTO, const GameConfigCache* cache) {
    if (!setupTO) throw ArgumentError("Requires WorldSetupTO.");
    if (!setupTO->level()) throw ArgumentError("Requires Level.");
    const TesselDatabase* config = setupTO->Root().GetDb(GameConfig::kType);
    if (!config) throw ArgumentError("Requires GameConfig - not defined in setupTO's root.");
    if (!cache) throw ArgumentError("Requires gameConfigCache - not defined in setupTO's root.");
    if (config != &cache->Config) {
        throw ArgumentError("gameConfigCache and setupTO's game config is not the same.");
    }
    if (!setupTO->level()->ruleset()) {
        throw KavoException(WorldErrorCodes::Config,
                            "Level " + setupTO->level()->id + " has no ruleset.");
    }
    return *setupTO;
}

const GameplaySettings& GameplayOf(const GameConfig& config) {
    static const GameplaySettings kDefaults;
    return config.GameplaySettings ? *config.GameplaySettings : kDefaults;
}

}  // namespace

void WorldSetup::SignVersions(WorldSetupTO& setup) {
    setup.engineVersion = VERSION;
    setup.cmsVersion = setup.GetDb<GameConfig>().version;
}

bool WorldSetup::HasOurVersions(const WorldSetupTO& setup) {
    return setup.engineVersion == VERSION && setup.cmsVersion == setup.GetDb<GameConfig>().version;
}

WorldSetup::WorldSetup(const WorldSetupTO* setupTO, const GameConfigCache* gameConfigCache)
    : SetupTO(Valid(setupTO, gameConfigCache)),
      Config(gameConfigCache->Config),
      ConfigCache(*gameConfigCache),
      Level(*setupTO->level()),
      Ruleset(*Level.ruleset()),
      Gameplay(GameplayOf(Config)),
      RecordIO(!HasRecording() && HasTimeLimit()) {}

WorldSetup::~WorldSetup() = default;

std::unique_ptr<WorldSetup> WorldSetup::GetCopy() const {
    auto copy = std::make_unique<WorldSetup>(&SetupTO, &ConfigCache);
    copy->UserVarnel = UserVarnel;
    copy->RecordIO = RecordIO;
    copy->LogHandler = LogHandler;
    copy->LogErrorHandler = LogErrorHandler;
    return copy;
}

void WorldSetup::TurnOnVerboseFor(int frameNumber) {
    verboseOnFrame_ = frameNumber;
    verboseBefore_ = VerboseMode;
    VerboseMode = true;
}

bool WorldSetup::OnFrameStart(int frameNumber) {
    if (!verboseOnFrame_ || frameNumber <= *verboseOnFrame_) {
        return verboseOnFrame_ && frameNumber == *verboseOnFrame_;
    }
    verboseOnFrame_.reset();
    VerboseMode = verboseBefore_;
    return false;
}

bool WorldSetup::HasRecording() const {
    return (SetupTO.recording && !SetupTO.recording->empty()) || StreamingSpectatorInput;
}

bool WorldSetup::CanHaveInstantReplay() const {
    return !HasRecording() && RecordIO && HasTimeLimit() && Gameplay.instantReplay &&
           Gameplay.instantReplay->enabled;
}

bool WorldSetup::CanExitMatch() const {
    return Level.levelSettings() && Level.levelSettings()->canExit;
}

bool WorldSetup::CanRollIntoNextMatch() const {
    return Gameplay.nextMatchWaitTimeSecs > 0 && Level.canStayInRoomAfter && SetupTO.arena() &&
           Level.offlineMode != YesNoAuto::Yes;
}

const char* WorldSetup::GetSetupErrors() const {
    return LogErrorHandler ? nullptr : "LogErrorHandler not assigned.";
}

NameGen& WorldSetup::Names() {
    if (!names_) {
        names_ = std::make_unique<NameGen>(
            static_cast<const LangConfig*>(SetupTO.Root().GetDb(LangConfig::kType)));
    }
    return *names_;
}

}  // namespace grindle
