#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>

#include "config/gameplay/level_rules.h"
#include "config/root/game_config.h"
#include "config/transfer/match.h"
#include "foundation/math/fixed_number.h"

namespace grindle {

class ByteLog;
class GameConfigCache;
class LogValue;
class NameGen;
struct GameplaySettings;

// What one match is built from: its setup record, the configuration that this names, and what the
// host wants of it. The host completes it before it makes the world, and keeps it as long.
class WorldSetup {
  public:
    // Tells clients with other rules apart; every change of what a frame does raises it.
    static constexpr const char* VERSION = "0.5.1";
    static constexpr const char* CH = "world";  // log channel
    static constexpr int FreeForAllTeam = -1;
    static constexpr int SpectatorTeam = 0;
    static constexpr int ValidationHashNFrames = 30;
    static constexpr int ValidationHashNControl = 30;
    static constexpr int DEFAULT_FPS = 15;
    static constexpr FixedNumber DEFAULT_SECONDS_PER_FRAME = FixedNumber::One / DEFAULT_FPS;

    // Rules and data together make a match: with others it takes another course. Whoever begins one
    // says in its record what he has.
    static void SignVersions(WorldSetupTO& setup);
    static bool HasOurVersions(const WorldSetupTO& setup);

    // Throws when the record has no level, or its configuration is not the cache's.
    WorldSetup(const WorldSetupTO* setupTO, const GameConfigCache* gameConfigCache);
    ~WorldSetup();
    // The setup of a second world of the same match, without what belongs to the first one's host.
    std::unique_ptr<WorldSetup> GetCopy() const;

    static constexpr FixedNumber ObjectReachDistance = FixedNumber::FromTwoDecimal(10);
    static constexpr FixedNumber PredictRubberBandDistance = FixedNumber::FromInt(3);
    static constexpr FixedNumber FallOffDelayTime = FixedNumber::OneThird;
    static constexpr int MaxPositionRollBackFrames = 5;
    static constexpr FixedNumber MaxAbilityTimingRollbackSecs = FixedNumber::FromTwoDecimal(30);

    const WorldSetupTO& SetupTO;
    const GameConfig& Config;
    const GameConfigCache& ConfigCache;
    const LevelTemplate& Level;
    const LevelRuleTemplate& Ruleset;  // refused without one
    const GameplaySettings& Gameplay;

    std::string UserVarnel;  // account of the local user; empty in headless worlds and replays
    std::function<void(std::span<const LogValue>)> LogHandler;  // the pieces of a message
    std::function<void(const std::string&)> LogErrorHandler;    // required
    std::function<void(const std::string& name,
                       const std::vector<std::pair<std::string, std::string>>&)>
        AnalyticsHandler;

    // The recording of a match that is still being downloaded while it plays. It only grows.
    const ByteLog* StreamingSpectatorInput = nullptr;
    int StreamingSpectatorCaughtUpPosition = 0;
    bool RecordIO;  // at first whether the match is played here and has a time limit

    bool VerboseMode = false;
    void TurnOnVerboseFor(int frameNumber);
    // True on the frame whose verbose log was asked for; the next frame ends the verbose mode.
    bool OnFrameStart(int frameNumber);

    int InitialSeed() const { return SetupTO.seed; }
    bool DevMode() const { return SetupTO.devMode; }
    // Cheats count by the record alone, because every participant has to decide alike.
    bool CheatsAllowed() const { return SetupTO.devMode; }
    bool HasRecording() const;
    bool HasTimeLimit() const { return Ruleset.endTimeSeconds > 0; }
    bool CanHaveInstantReplay() const;
    bool HasEndingScreen() const { return Ruleset.maxPlayers > 1; }
    bool CanExitMatch() const;
    bool CanRollIntoNextMatch() const;
    // What is wrong with the setup, or null.
    const char* GetSetupErrors() const;

    NameGen& Names();

  private:
    std::optional<int> verboseOnFrame_;
    bool verboseBefore_ = false;
    std::unique_ptr<NameGen> names_;
};

}  // namespace grindle
