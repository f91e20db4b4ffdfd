// How fair the game is, and how its matches feel:
//
//     balance [--seeds COUNT] [--trophies COUNT] [--bots ID] [--newcomer [--rival]] [LEVEL...]
//
// lets bots play each level with that many seeds, on all processors. They are those who would come
// for a player with that many trophies, or those with that id. A newcomer among them misses most
// and minds no goals: his first matches should be won all the same, and half of them against a
// rival who is as new and comes a second later. A share says by how much it may be off by chance
// (19 times of 20).
#include <atomic>
#include <cmath>
#include <cstdio>
#include <iostream>
#include <mutex>
#include <optional>
#include <thread>

#include "balance/played_match.h"
#include "config/gameplay/bots.h"
#include "config/gameplay/levels.h"
#include "config/root/game_config_cache.h"
#include "foundation/platform/packed_resources.h"

namespace grindle {
namespace {

MatchSum PlayAll(const GameConfigCache& config, const MatchKind& kind, int seeds) {
    MatchSum all;
    std::mutex lock;
    std::atomic<int> next = 0;
    std::vector<std::jthread> threads(std::thread::hardware_concurrency());
    for (std::jthread& thread : threads) {
        thread = std::jthread([&] {
            for (int seed = ++next; seed <= seeds; seed = ++next) {
                const MatchSum one = PlayMatch(config, kind, seed);
                const std::lock_guard held(lock);
                all.Add(one);
            }
        });
    }
    threads.clear();
    return all;
}

struct Share {
    double percent;
    double chance;  // by which it may differ
};

Share Of(int part, int all) {
    if (all == 0) return {};
    const double share = static_cast<double>(part) / all;
    return {100 * share, 196 * std::sqrt(share * (1 - share) / all)};
}

void Print(const std::string& level, const MatchSum& sum) {
    const Share first = Of(sum.wins[1], sum.wins[1] + sum.wins[2]);
    const auto percent = [&](int part) { return Of(part, sum.matches).percent; };
    std::printf("%s: team 1 wins %.1f%% (+-%.1f) of %d, even %.1f%%, endless %d\n", level.c_str(),
                first.percent, first.chance, sum.matches, percent(sum.wins[0]), sum.endless);
    std::printf(
        "    %.0f s, within a minute %.1f%%, one-sided %.0f%%, turned after half-time %.0f%%, "
        "dead %.0f%% of the time, %.1f s between fights\n",
        sum.seconds / sum.matches, percent(sum.short_), percent(sum.oneSided),
        percent(sum.comebacks), 100 * sum.secondsDead / sum.secondsPlayed,
        sum.secondsOfPeace / std::max(1, sum.peaces));
    if (sum.newcomerWins > 0) {
        std::printf("    the newcomer wins %.1f%%\n", percent(sum.newcomerWins));
    }
    for (const auto& [name, hero] : sum.heroes) {
        const Share wins = Of(hero.wins, hero.matches);
        std::printf("    %-6s wins %.1f%% (+-%.1f), kills %.2f for a death\n", name.c_str(),
                    wins.percent, wins.chance,
                    static_cast<double>(hero.kills) / std::max(1, hero.deaths));
    }
    std::fflush(stdout);
}

void Run(const std::vector<std::string>& words) {
    const PackedResources resources;
    TesselRoot root;
    const auto data = ReadDatabase<GameConfig>(resources.Read("GameConfig").value(), root);
    root.Register(data, true);
    const GameConfigCache config(*data);

    int seeds = 100;
    MatchKind kind;
    std::optional<AiTemplate> newcomer;
    std::vector<std::string> levels;
    for (size_t i = 0; i < words.size(); ++i) {
        if (words[i] == "--seeds") {
            seeds = std::stoi(words.at(++i));
        } else if (words[i] == "--trophies") {
            kind.trophies = std::stoi(words.at(++i));
        } else if (words[i] == "--bots") {
            kind.bots = data->GetAIById(words.at(++i));
        } else if (words[i] == "--newcomer") {
            newcomer = *data->GetAIById("beginner");
            newcomer->missChance2dp = 85;
            newcomer->adaptive->objectivePriority2dp = 25;
            kind.newcomer = &*newcomer;
        } else if (words[i] == "--rival") {
            kind.hasRival = true;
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
        kind.level = level;
        Print(level, PlayAll(config, kind, seeds));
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
