/*
 * Turns command line options into a running match in three separate steps. CheckNames compares the
 * names with the game data before there is a program. GoStraightIntoMatch prepares the profile,
 * features and analytics of a new session and then dispatches the level load. TakeWantedHero is
 * for repeated calls afterwards, because the level scene appears only later.
 */
#include "main/flow/straight_into_match.h"

#include <algorithm>

#include "analytics/session/session_analytics.h"
#include "app/features/game_features.h"
#include "app/signals/scene_signals.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/levels.h"
#include "config/meta/arenas.h"
#include "config/meta/cards.h"
#include "config/rules/cards.h"
#include "foundation/platform/packed_resources.h"
#include "main/logging/name_player.h"
#include "main/options.h"
#include "main/program/game_program.h"
#include "match/level_scene.h"
#include "match/runtime/world_sceno_runner.h"
#include "meta/economy/player_character_cards.h"
#include "meta/profile/user_profile.h"
#include "net/backend/rpc/rpc_services.h"

namespace grindle {
namespace {

constexpr const char* kUsualLevel = "scrapyard";

// The result is null only when nothing was found and the table is empty too.
template <class Table, class Found>
auto OrFirst(const Table& table, Found found) {
    return found || table.empty() ? found : table.front().Get();
}

// The game that was played last, or the first there is.
GameTypePackage LastGame(const GameConfig& config, const DeviceSettings& device) {
    return {.arena = OrFirst(config.arenas, config.GetArenaById(device.LastArena.Get())),
            .levelTemplate = OrFirst(config.levels, config.GetLevelById(device.LastLevel.Get()))};
}

void OwnEveryHero(PlayerProfile& guest) {
    for (const CharacterCardTemplate* card : guest.ConfigCache().AllCharacterCards) {
        // Looks for the entity, not the card, so a hero already owned through some other card is
        // left as he is.
        if (!guest.CharacterCards.FindACardForEntity(*card->entity())) {
            guest.CharacterCards.Add(card, 1);
        }
    }
}

}  // namespace

void CheckNames(const Options& options) {
    if (!options.level && !options.hero) return;
    // Reads the data for itself, as this runs before a GameProgram exists.
    const PackedResources resources;
    Config config(resources);
    const GameConfig& data = config.Game.Data();
    if (options.level && !data.GetLevelById(*options.level)) {
        throw UsageError("There is no level " + *options.level + "; --headless --list names all.");
    }
    if (!options.hero) return;
    // Gathered during the search for use in the error text. Each name brings its own leading
    // space, so the message has none after "one of".
    std::string known;
    for (const CharacterCardTemplate* card : config.Game.Cache().AllCharacterCards) {
        const std::string& name = card->entity()->idLabel;
        if (name == *options.hero) return;
        if (known.find(" " + name) == known.npos) known += " " + name;
    }
    throw UsageError("There is no hero " + *options.hero + ". Choose one of" + known + ".");
}

void GoStraightIntoMatch(GameProgram& program, Container& session, const Options& options) {
    const GameConfig& config = program.config.Game.Data();
    auto& user = session.Get<UserProfile>();
    // The profile has to be loaded before heroes are added to it.
    user.EnsureLoaded({});
    if (options.IsForGuest()) OwnEveryHero(user.Profile);
    if (options.tcp) {
        session.Get<GameFeatures>().Instance.Multiplayer_Override = MultiplayerMode::VexaSyncTcp;
    }
    session.Get<SessionAnalytics>().TryStartSession();
    NamePlayerInLog(session);
    GameTypePackage game;
    if (options.quick) game = LastGame(config, program.device);
    // A named level replaces the last game as a whole, its arena included. With quick alone the
    // last game stays, and with neither option the usual level is played.
    if (options.level || !options.quick) {
        game = {.levelTemplate = config.GetLevelById(options.level.value_or(kUsualLevel))};
    }
    // Set only now, since the assignment above would wipe out the seed.
    if (options.seed) game.seed = static_cast<int>(*options.seed);
    game.devMode = options.screenshot.has_value();
    const LoginMode mode = options.connect ? LoginMode::Quick : LoginMode::Offline;
    session.Get<LoadLevelSignal>().Dispatch(mode, game, nullptr);
}

bool TakeWantedHero(GameProgram& program, const Options& options) {
    auto* match = program.engine.scenes.FindFirst<LevelScene>();
    // No match yet, which tells the caller to ask again later.
    if (!match) return false;
    for (const auto& hero : match->Player().Characters()) {
        // Without a wanted hero nobody is skipped, and the first character is taken.
        if (options.hero && GetEntity(hero.Get())->idLabel != options.hero) continue;
        match->Player().Want(*hero);
        break;
    }
    return true;
}

}  // namespace grindle
