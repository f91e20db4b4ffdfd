// How fair the game is: balance [--seeds COUNT] [--bots ID] [--newcomer] [LEVEL...] lets bots play
// each level with that many seeds, on all processors, and prints who won and how each hero did. A
// newcomer among them misses most and minds no goals: his first matches should be won all the same.
#include <atomic>
#include <cstdio>
#include <iostream>
#include <map>
#include <mutex>
#include <optional>
#include <thread>

#include "config/gameplay/bots.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/levels.h"
#include "config/root/game_config_cache.h"
#include "config/root/settings.h"
#include "config/transfer/match.h"
#include "foundation/platform/packed_resources.h"
#include "simulation/bots/ai_controller.h"
#include "simulation/bots/level_ai_manager.h"
#include "simulation/combat/entity_assist_tracker.h"
#include "simulation/core/world.h"
#include "simulation/core/world_components_installer.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/world_entities.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_scores.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {

// No match lasts that long.
constexpr int kMostFrames = 15 * 60 * 30;

struct HeroSum {
    int kills = 0;
    int deaths = 0;
    int matches = 0;  // that he was played in to the end
    int wins = 0;
};

struct Sum {
    int wins[3] = {};  // of nobody, team 1, team 2
    int endless = 0;
    int newcomerWins = 0;
    int64_t frames = 0;
    std::map<std::string, HeroSum> heroes;
};

struct Kills : Live {
    explicit Kills(Sum& counted) : sum(counted) {}
    void OnDied(Entity& died) {
        const auto pair = GetVictimAndKiller(died);
        if (!pair) return;
        ++sum.heroes[pair->victim->Template.name].deaths;
        if (pair->killer != pair->victim) ++sum.heroes[pair->killer->Template.name].kills;
    }
    Sum& sum;
};

// Somebody on his first day, played by a bot: a person for all rules, without trophies.
class Newcomer : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "Newcomer"; }
    void Tick() override {
        if (!player) {
            Box<WorldPlayerTO> made;
            made.Make().SetRoot(Config().Root());
            made->varnel = made->name = "Newcomer";
            for (const CharacterCardTemplate* card : Config().metaConfig->startingCards()) {
                CharacterTO& hero = made->characters.emplace_back().Make();
                hero.SetRoot(Config().Root());
                hero.card.Make().SetRoot(Config().Root());
                hero.card->template_id = card->id;
                hero.card->level = 1;
            }
            player = &World->Players->Join(std::move(made), 1, 1 + Setup->InitialSeed() % 2);
        }
        player->LastPlayerInputTime = World->Time();
        if (player->HeroWaitingToChoose && player->HeroSecondsToRespawn <= 0 &&
            !player->HeroWaitingToSpawn) {
            player->HeroWaitingToSpawn = World->Players->GetCardChoiceForAi(*player);
        }
        if (player->HasActiveEntity() && !player->HasActiveAi()) player->StartAi(*bot);
    }
    const AiTemplate* bot = nullptr;
    WorldPlayer* player = nullptr;
};

Sum Play(const GameConfigCache& config, const std::string& level, int seed, const AiTemplate* bots,
         const AiTemplate* newcomer) {
    Sum sum;
    WorldSetupTO setupTO;
    setupTO.SetRoot(config.Config.Root());
    setupTO.level_id = level;
    setupTO.seed = seed;
    WorldSetup setup(&setupTO, &config);
    setup.LogErrorHandler = [](const std::string& text) { std::cerr << text << "\n"; };
    GameWorld world(setup);
    WorldComponentsInstaller::AddComponentsTo(world);
    Newcomer* person = newcomer ? world.AddComponent<Newcomer>() : nullptr;
    if (person) person->bot = newcomer;
    world.FindComponent<LevelAiManager>()->OverrideAiTemplate(bots);
    Kills kills(sum);
    world.Entities->Died.Add(Bind<&Kills::OnDied>(&kills));
    while (!world.HasEnded() && world.Frame() < kMostFrames) {
        world.IO->OnFrameStart(world.Frame() + 1, {});
        world.IO->OnFrameEnd();
    }
    sum.frames = world.Frame();
    const int winner = world.Scores->GetWinningTeam();
    if (person && person->player->Team == winner) ++sum.newcomerWins;
    ++(world.HasEnded() ? sum.wins[winner] : sum.endless);
    for (const WorldPlayer* player : world.Players->ActivePlayers()) {
        const Entity* last = player->GetEntity();
        if (!last) continue;
        HeroSum& hero = sum.heroes[last->Template.name];
        ++hero.matches;
        hero.wins += player->Team == winner;
    }
    return sum;
}

void Add(Sum& all, const Sum& one) {
    for (int team = 0; team < 3; ++team) all.wins[team] += one.wins[team];
    all.endless += one.endless;
    all.newcomerWins += one.newcomerWins;
    all.frames += one.frames;
    for (const auto& [name, hero] : one.heroes) {
        HeroSum& sum = all.heroes[name];
        sum.kills += hero.kills;
        sum.deaths += hero.deaths;
        sum.matches += hero.matches;
        sum.wins += hero.wins;
    }
}

Sum PlayAll(const GameConfigCache& config, const std::string& level, int seeds,
            const AiTemplate* bots, const AiTemplate* newcomer) {
    Sum all;
    std::mutex lock;
    std::atomic<int> next = 0;
    std::vector<std::jthread> threads(std::thread::hardware_concurrency());
    for (std::jthread& thread : threads) {
        thread = std::jthread([&] {
            for (int seed = ++next; seed <= seeds; seed = ++next) {
                const Sum one = Play(config, level, seed, bots, newcomer);
                const std::lock_guard held(lock);
                Add(all, one);
            }
        });
    }
    threads.clear();
    return all;
}

void Print(const std::string& level, int seeds, const Sum& sum) {
    std::printf("%-12s ", level.c_str());
    if (sum.newcomerWins > 0) std::printf("newcomer wins %3d | ", sum.newcomerWins);
    std::printf("%3d : %3d  even %2d  endless %d  %3d s ", sum.wins[1], sum.wins[2], sum.wins[0],
                sum.endless, static_cast<int>(sum.frames / seeds / 15));
    for (const auto& [name, hero] : sum.heroes) {
        std::printf(" | %s wins %2d%% kills %.2f", name.c_str(),
                    hero.matches ? 100 * hero.wins / hero.matches : 0,
                    hero.deaths ? static_cast<double>(hero.kills) / hero.deaths : 0);
    }
    std::printf("\n");
    std::fflush(stdout);
}

void Run(std::vector<std::string> words) {
    const PackedResources resources;
    TesselRoot root;
    const auto data = ReadDatabase<GameConfig>(resources.Read("GameConfig").value(), root);
    root.Register(data, true);
    const GameConfigCache config(*data);

    int seeds = 100;
    const AiTemplate* bots = nullptr;
    std::optional<AiTemplate> newcomer;
    std::vector<std::string> levels;
    for (size_t i = 0; i < words.size(); ++i) {
        if (words[i] == "--seeds") {
            seeds = std::stoi(words.at(++i));
        } else if (words[i] == "--bots") {
            bots = data->GetAIById(words.at(++i));
        } else if (words[i] == "--newcomer") {
            newcomer = *data->GetAIById("beginner");
            newcomer->missChance2dp = 85;
            newcomer->adaptive->objectivePriority2dp = 25;
        } else {
            levels.push_back(words[i]);
        }
    }
    if (levels.empty()) {
        for (const auto& level : data->levels) {
            if (level->offlineMode != YesNoAuto::Yes) levels.push_back(level->id);
        }
    }
    for (const std::string& level : levels) {
        Print(level, seeds, PlayAll(config, level, seeds, bots, newcomer ? &*newcomer : nullptr));
    }
}

}  // namespace
}  // namespace grindle

int main(int count, char** words) {
    try {
        grindle::Run({words + 1, words + count});
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
