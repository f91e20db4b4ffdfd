/*
 * Plays one match in several worlds at once, one for each client, and checks that they stay alike.
 * What a world sends lands in the outbox of its client. Run() gathers the extra messages and all
 * outboxes into one frame, applies it to every client and compares the hashes of their states, so
 * something sent now takes effect only with the next Run(). The constructor merely queues the
 * joins; Start() plays them and then has teams and heroes chosen, which Hero(), HeroOf() and
 * Kill() rely on.
 */
#include "simulation/support/test_match.h"

#include <gtest/gtest.h>

#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "config/meta/cards.h"
#include "simulation/combat/world_ability_outputs.h"
#include "simulation/core/world_components_installer.h"
#include "simulation/core/world_tasks.h"
#include "simulation/entities/entity.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

// The world is built from a lambda because the log handler and the user must be in setup before
// the world's constructor sees it. This needs setup to be declared before world.
TestClient::TestClient(LoadedConfig& config, const WorldSetupTO& setupTO, int player)
    : playerId(player), setup(&setupTO, &config.Cache()), world([this]() -> WorldSetup& {
          setup.LogErrorHandler = [this](const std::string& text) { errors.push_back(text); };
          // MakePlayer writes the same text into the join message, so the two have to change
          // together.
          if (playerId > 0) setup.UserVarnel = "account" + std::to_string(playerId);
          return setup;
      }()) {
    WorldComponentsInstaller::AddComponentsTo(world);
    world.Players->SetUserNumber(playerId);
    world.IO->QueueHandler = [this](uint8_t code, std::vector<uint8_t> message, bool) {
        outbox.push_back({world.Players->UserNumber(), code, std::move(message)});
    };
}

void TestClient::Apply(int frame, const TestFrame& messages) {
    ApplyFrame(*world.IO, frame, messages);
}

Entity& TestClient::Hero() const {
    return HeroOf(playerId);
}
Entity& TestClient::HeroOf(int id) const {
    return *world.Players->FindActive(id)->GetEntity();
}

WorldPlayerTO TestMatch::MakePlayer(int playerId) {
    WorldPlayerTO player;
    player.name = "Player " + std::to_string(playerId);
    player.varnel = "account" + std::to_string(playerId);
    CharacterTO character;
    character.card.Make().template_id = TestContent::kCard;
    player.characters.emplace_back(std::move(character));
    return player;
}

TestMatch::TestMatch(const GameConfig& game, const std::string& level, int players, int seed)
    : config(game) {
    WorldSetupTO setup;
    setup.level_id = level;
    setup.seed = seed;
    // Written to bytes and read back with the config's root. All clients share this one object,
    // and it is declared before them, so it outlives their worlds.
    setupTO = FromBytes<WorldSetupTO>(setup.ToBytes(), &config.Root());
    for (int id = 1; id <= players; ++id) {
        clients.push_back(std::make_unique<TestClient>(config, *setupTO, id));
        extra.push_back({id, WorldIO::CODE_SERVER_PLAYER_JOIN, MakePlayer(id).ToBytes()});
    }
}

void TestMatch::Run(int count) {
    for (; count > 0; --count) {
        // Taking the messages out leaves extra empty, so each is played once. They come before
        // those of the clients, which follow in the order of the players.
        TestFrame frame = std::exchange(extra, {});
        for (auto& client : clients) {
            for (FrameMessage& message : std::exchange(client->outbox, {})) {
                frame.push_back(std::move(message));
            }
        }
        frames.push_back(std::move(frame));
        for (auto& client : clients) {
            // All outboxes were emptied before the first Apply(), so what a world sends during
            // this frame waits for the next one, whichever client comes first.
            client->Apply(static_cast<int>(frames.size()), frames.back());
            ASSERT_EQ(client->world.GetStateHashCode(), clients[0]->world.GetStateHashCode())
                << "frame " << frames.size();
        }
        hashes.push_back(clients.empty() ? 0 : clients[0]->world.GetStateHashCode());
    }
}

void TestMatch::RunWith(const std::function<void(TestClient&)>& action) {
    // Act and client are parameters and not captures, since a coroutine keeps copies of its
    // parameters but not of the lambda's captures.
    const auto once = [](std::function<void(TestClient&)> act, TestClient* client) -> Routine {
        act(*client);
        co_return;
    };
    for (auto& client : clients) client->world.Tasks->Start(once(action, client.get()), nullptr);
    Run();
}

void TestMatch::GiveAllCards() {
    // Rewrites the joins that still wait in extra. After the first Run() there are none left, and
    // the call would change nothing.
    for (FrameMessage& join : extra) {
        WorldPlayerTO player = MakePlayer(join.sender);
        player.characters.clear();
        for (const auto& card : config->characterCards) {
            player.characters.emplace_back().Make().card.Make().template_id = card->id;
        }
        join.payload = player.ToBytes();
    }
}

void TestMatch::Start() {
    // Plays the joins. Each step of Start() only sends messages, so a Run() has to follow before
    // the next step can build on it.
    Run();
    for (auto& client : clients) {
        client->world.IO->UserJoinTeam(MakePlayer(client->playerId),
                                       (client->playerId - 1) % 2 + 1);
    }
    Run();
    for (auto& client : clients) {
        const WorldPlayerTO& player = client->world.Players->User()->PlayerTO();
        client->world.IO->UserChooseHero(*player.characters[0], false);
    }
    Run(3);
}

void TestMatch::Kill(int victim, int killer) {
    static const AbilityOutput output = [] {  // the pictures look at it later
        AbilityOutput deadly;
        // Ten times the 100 hp of the hero in TestContent.
        deadly.damage.Make().damageMin = Value(1000);
        return deadly;
    }();
    RunWith([&](TestClient& client) {
        Entity& hero = client.HeroOf(victim);
        client.world.AbilityOutputs->DeployDirectOutput(
            &output, killer > 0 ? client.HeroOf(killer) : hero, hero);
    });
}

}  // namespace grindle
