#pragma once

#include <memory>
#include <optional>

#include "foundation/signals/signal.h"

namespace grindle {

struct ArenaTemplate;
struct LevelTemplate;
struct MultiplayerRoom;
struct TournamentTemplate;
struct WorldSetupTO;

// The doors between the scenes of the program. Whoever wants to go somewhere dispatches one of
// these; only the commands that listen know what happens then. They belong to the login session,
// but for the restart, which outlives it.

class LoginSignal : public Signal<> {};
class LoadMainMenuSignal : public Signal<> {};
// Leads to the next match of the arena that was just played.
class NextMatchSignal : public Signal<> {};

// How a match is entered. Without a choice a room is created.
enum class LoginMode { Unset, Offline, Quick, CreateRoom, JoinRoom, Spectate };

// The game to play. The level may be null when a room brings its own.
struct GameTypePackage {
    const ArenaTemplate* arena = nullptr;
    const TournamentTemplate* tournament = nullptr;
    const LevelTemplate* levelTemplate = nullptr;
    bool isRematch = false;  // with those who were in the last match

    // Fields for developers.
    std::optional<int> seed;  // of chance in the match; drawn unless told
    bool devMode = false;     // also without the setting
};
class LoadLevelSignal
    : public Signal<LoginMode, const GameTypePackage&, const std::shared_ptr<MultiplayerRoom>&> {};

// Leads back into the interrupted match that the profile remembers.
class RejoinLevelSignal : public Signal<> {};
// Plays a match that carries its recording.
class LoadReplaySignal : public Signal<const std::shared_ptr<const WorldSetupTO>&> {};

// Ends the login session, with everything that belongs to it, and starts anew.
class RestartSignal : public Signal<> {};

}  // namespace grindle
