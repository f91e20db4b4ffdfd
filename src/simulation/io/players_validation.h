#pragma once

#include <array>
#include <optional>

#include "foundation/signals/fast_signal.h"
#include "simulation/core/component.h"
#include "simulation/core/world_setup.h"

namespace grindle {

class BufferIO;
class WorldPlayer;
struct StateHash;

// Tells when the participants' worlds are no longer the same: each sends the hash of its state now
// and then, and everybody compares it with his own of that frame. The match goes on either way.
class PlayersValidation : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "PlayersValidation"; }
    int Ordering() const override { return 10'000'000; }  // after everything that changes the world
    void Tick() override;

    // Dispatched with the first frame in which the worlds are known to differ.
    FastSignal<int> OnOutOfSync;

    static bool IsValidationHashSendControl(uint32_t frameByte) {
        return frameByte % WorldSetup::ValidationHashNControl == 0;
    }
    static void AddUserFrameValidationToOutput(const GameWorld& world, BufferIO& output);
    // Compares the hash that should have come with the player's steering.
    void OnPlayerControlHero(WorldPlayer& player, const std::optional<StateHash>& hash);
    void ValidatePlayerHash(WorldPlayer& player, const StateHash& theirs);

  private:
    static constexpr int kFramesKept = 5 * WorldSetup::DEFAULT_FPS;
    static constexpr int kReportsPerPlayer = 6;

    std::optional<int> FindFrameHash(int frame) const;
    void ReportMissing(const WorldPlayer& player, int frame) const;
    std::string Describe(const WorldPlayer& other, const StateHash& theirs, int mine) const;

    struct Record {
        int frame = 0;
        int hash = 0;
    };
    std::array<Record, kFramesKept> records_;  // a frame lies at its number modulo the size
    bool reported_ = false;
};

}  // namespace grindle
