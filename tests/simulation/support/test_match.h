#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "config/gameplay/levels.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/frame_input.h"
#include "simulation/io/world_io.h"
#include "simulation/support/test_content.h"
#include "support/loaded_config.h"

namespace grindle {

class Entity;

using TestFrame = std::vector<FrameMessage>;

// One device: a world of its own, and what its user sent since the last frame.
class TestClient {
  public:
    // A client without a player id has no user.
    TestClient(LoadedConfig& config, const WorldSetupTO& setupTO, int playerId);

    void Apply(int frame, const TestFrame& messages);
    Entity& Hero() const;  // of the user
    Entity& HeroOf(int playerId) const;

    const int playerId;
    WorldSetup setup;
    GameWorld world;
    TestFrame outbox;
    std::vector<std::string> errors;  // that the world logged
};

// A match between players who each have a world, with what the relay does between them.
class TestMatch {
  public:
    explicit TestMatch(const TestContent& content = {}, int players = 2, int seed = 1)
        : TestMatch(content.config, content.config.levels[0]->id, players, seed) {}
    TestMatch(const GameConfig& game, const std::string& level, int players, int seed);

    // Plays frames, and compares the hash after each between all worlds.
    void Run(int frames = 1);
    // Does something in every world alike, as a part of the next frame.
    void RunWith(const std::function<void(TestClient&)>& action);
    // Gives all cards to everybody, before the first frame. Otherwise everybody has one.
    void GiveAllCards();
    // Starts the match: everybody has a hero after this.
    void Start();
    // Kills a hero, by numbers of players; without a killer it was the victim itself.
    void Kill(int victim, int killer = 0);

    TestClient& operator[](int index) { return *clients[static_cast<size_t>(index)]; }
    static WorldPlayerTO MakePlayer(int playerId);

    LoadedConfig config;
    Box<WorldSetupTO> setupTO;
    std::vector<std::unique_ptr<TestClient>> clients;
    std::vector<TestFrame> frames;  // all that were played; the first frame is number 1
    std::vector<int> hashes;        // of the state after each
    TestFrame extra;                // goes into the next frame first
};

}  // namespace grindle
