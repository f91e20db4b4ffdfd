/*
 * Finds out whether this world still matches those of the other players by comparing state hashes.
 * Tick() notes each frame's hash in a ring of recent frames and at intervals sends it out through
 * WorldIO. Foreign hashes enter through OnPlayerControlHero() or ValidatePlayerHash() and are held
 * against the ring's entry for the same frame. A difference is counted on the player, reported and
 * passed on through OnOutOfSync; the world itself is not corrected.
 */
#include "simulation/io/players_validation.h"

#include "config/gameplay/levels.h"
#include "config/root/game_config.h"
#include "foundation/bytes/buffer_io.h"
#include "foundation/bytes/digest.h"
#include "simulation/core/world.h"
#include "simulation/io/frame_messages.h"
#include "simulation/io/world_io.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {

std::string TextOf(bool value) {
    return value ? "True" : "False";
}

std::string Describe(const WorldPlayer& player, int hash) {
    return player.Name() + " uid:" + std::to_string(player.Uid()) + " " +
           player.GetVersionString() + " (" + GameWorld::CreateWorldHashString(hash) +
           ") usedCheat: " + TextOf(player.UsedCheat);
}

}  // namespace

void PlayersValidation::Tick() {
    const int frame = World->Frame();
    const int hash = World->GetStateHashCode();
    // The ring overwrites its oldest entry: frame kFramesKept + 7 lands in slot 7, where frame 7
    // lay. The frame number is stored too, since the slot alone does not tell which of them it
    // holds.
    records_[static_cast<size_t>(frame % kFramesKept)] = {frame, hash};
    if (frame % WorldSetup::ValidationHashNFrames == 0 && World->Players->UserTeam() != 0) {
        World->IO->UserSendStateHash(frame, hash);
    }
}

std::optional<int> PlayersValidation::FindFrameHash(int frame) const {
    // A negative frame would give a negative remainder, and as size_t an index far outside the
    // array.
    if (frame < 0) return {};
    const Record& record = records_[static_cast<size_t>(frame % kFramesKept)];
    return record.frame == frame ? std::optional(record.hash) : std::nullopt;
}

void PlayersValidation::AddUserFrameValidationToOutput(const GameWorld& world, BufferIO& output) {
    // Halfway through a tick the hash would describe a state that belongs to no finished frame.
    if (world.IO->Ticking()) {
        throw InvalidOperationError(
            "Can't add frame validation while frame is ticking. Are you trying to trigger user "
            "input from within a Tick()? why?");
    }
    output.Write(world.Frame());
    output.Write(world.GetStateHashCode());
}

void PlayersValidation::OnPlayerControlHero(WorldPlayer& player,
                                            const std::optional<StateHash>& hash) {
    if (hash) return ValidatePlayerHash(player, *hash);
    World->IO->Report(player.Uid(), player.Name(), " (", player.Uid(),
                      ") did not send validation hash with control ", player.GetVersionString());
}

void PlayersValidation::ValidatePlayerHash(WorldPlayer& player, const StateHash& theirs) {
    // A player who sends nothing but false hashes silences only himself.
    if (player.FalseHashes >= kReportsPerPlayer) return;
    const std::optional<int> mine = FindFrameHash(theirs.frame);
    if (!mine) return ReportMissing(player, theirs.frame);
    if (*mine == theirs.hash) return;
    // The count ends at 6: mismatches that find it at 0 to 5 are reported and dispatched, later
    // ones return at the top.
    ++player.FalseHashes;
    const std::string message = Describe(player, theirs, *mine);
    // The first mismatch sets reported_ even when OnOutOfSync has listeners. Error() is thus
    // called at most once here, and the other mismatches become warnings.
    if (!std::exchange(reported_, true) && OnOutOfSync.Count() == 0) {
        Error(message);
    } else {
        Log("WARNING: ", message);
    }
    OnOutOfSync.TryDispatch(theirs.frame);
}

void PlayersValidation::ReportMissing(const WorldPlayer& player, int frame) const {
    const int now = World->Frame();
    const auto rest = " my world frame: " + std::to_string(now) + " by " + player.Name();
    if (frame >= now) {
        // With now at kFramesKept + 100, frames from that number on are too new, and frames up to
        // 101 too old.
        World->IO->Report(player.Uid(), "Received future/current frame to validate ", frame, rest);
    } else if (frame <= now - kFramesKept + 1) {
        Log("Received very old frame to validate ", frame, rest, ", must be lagging.");
    } else {
        World->IO->Report(player.Uid(), "Received frame to validate but failed!? ", frame, rest);
    }
}

std::string PlayersValidation::Describe(const WorldPlayer& other, const StateHash& theirs,
                                        int mine) const {
    const WorldPlayer* user = World->Players->User();
    // The qualifier is needed: inside the member function, Describe alone finds the member and not
    // the free function.
    std::string here = user ? grindle::Describe(*user, mine) : "HEADLESS/REPLAY, engine: ";
    if (!user) {
        here.append(WorldSetup::VERSION).append(" cms: ").append(Config().version).append(" (");
        here.append(GameWorld::CreateWorldHashString(mine)).append(")");
    }
    return "Out of sync detected at or before frame " + std::to_string(theirs.frame) + ".\n" +
           grindle::Describe(other, theirs.hash) + "\n" + here + "\nlevel: " + Setup->Level.id +
           " InitialSeed: " + std::to_string(Setup->InitialSeed()) +
           " SetupTO hash: " + Sha1Base64(Setup->SetupTO.ToBytes()) +
           " << check these details on other player's log.";
}

}  // namespace grindle
