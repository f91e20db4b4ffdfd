/*
 * Plays a match of bots from a seed, frame by frame, and sums up how it went. PlayMatch builds the
 * world, adds its components, newcomers and spectator, and then steps it until it ends or reaches
 * a limit of frames. Meanwhile two observers write into the same MatchSum: Kills hears of deaths
 * as they happen, and Pace looks at the world after each frame and draws its conclusions in
 * Finish. Whatever shapes the match has to be in place before the first frame. MatchSum::Add then
 * joins the sums of many matches into one.
 */
#include "balance/played_match.h"

#include <iostream>
#include <vector>

#include "config/gameplay/entities.h"
#include "config/root/game_config_cache.h"
#include "config/root/settings.h"
#include "config/transfer/match.h"
#include "simulation/bots/ai_controller.h"
#include "simulation/bots/level_ai_manager.h"
#include "simulation/combat/entity_assist_tracker.h"
#include "simulation/core/world.h"
#include "simulation/core/world_components_installer.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/world_entities.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {

// Every number of seconds in the sum is a count of frames divided by this, so it has to agree with
// the pace at which the world steps.
constexpr int kFramesPerSecond = 15;
// More frames than any match lasts.
constexpr int kMostFrames = 30 * 60 * kFramesPerSecond;

struct Kills : Live {
    explicit Kills(MatchSum& counted) : sum(counted) {}
    void OnDied(Entity& died) {
        const auto pair = GetVictimAndKiller(died);
        if (!pair) return;
        ++sum.heroes[pair->victim->Template.name].deaths;
        // Who kills himself has a death but no kill to his name.
        if (pair->killer != pair->victim) ++sum.heroes[pair->killer->Template.name].kills;
    }
    MatchSum& sum;
};

// How a match feels to those who play it.
class Pace {
  public:
    Pace(const GameWorld& world, MatchSum& sum) : world_(world), sum_(sum) {}

    // To be called once for each frame: the size of leaders_ serves as the length of the match.
    // Frames outside the active time count for nothing here.
    void Note() {
        if (!world_.Rules->WithinActiveTime()) return;
        leaders_.push_back(world_.Scores->GetWinningTeam());
        for (const WorldPlayer* player : world_.Players->ActivePlayers()) {
            // Passes over those on neither side, such as the spectator, who joins as team 0.
            if (player->Team < 1) continue;
            ++frames_;
            if (player->HasActiveEntity()) {
                NoteLife(*player);
            } else {
                ++framesDead_;
                // The next life starts with a fresh count, so the time spent dead does not pass
                // for peace.
                lives_.erase(player);
            }
        }
    }
    void Finish() {
        const int winner = world_.Scores->GetWinningTeam();
        const int halfTime = leaders_.empty() ? 0 : leaders_[leaders_.size() / 2];
        // Even at half-time or at the end is no comeback: team 2 ahead in the middle frame and
        // team 1 at the end is one.
        sum_.comebacks = winner > 0 && halfTime > 0 && halfTime != winner;
        // 60 * 15 = 900 frames: a match with 899 active frames is short, one with 900 is not.
        sum_.short_ = leaders_.size() < 60 * kFramesPerSecond;
        const int other = world_.Scores->GetTeamScore(WorldPlayers::GetInvertedTeam(winner));
        // Multiplied rather than divided, to stay exact: 2 points against 9 are one-sided (8 < 9),
        // 2 against 8 are not.
        sum_.oneSided = winner > 0 && other * 4 < world_.Scores->GetTeamScore(winner);
        // Frames are counted for each player: six of them over 900 frames make 5400, or 360
        // seconds.
        sum_.secondsPlayed = static_cast<double>(frames_) / kFramesPerSecond;
        sum_.secondsDead = static_cast<double>(framesDead_) / kFramesPerSecond;
    }

  private:
    struct Life {
        FixedNumber damage;  // done and taken
        int quietFrames = 0;
    };

    // Notes how long somebody lives and fights: who neither hits nor is hit for three seconds is
    // not in a fight.
    void NoteLife(const WorldPlayer& player) {
        constexpr int kPause = 3 * kFramesPerSecond;
        const PlayerStats& stats = player.Stats();
        const FixedNumber damage =
            stats.Get(PlayerStatKey::Damage) + stats.Get(PlayerStatKey::DamageTaken);
        // A new life starts from the damage so far, so what was done in earlier lives does not
        // look like a hit.
        Life& life = lives_.try_emplace(&player, Life{damage}).first->second;
        ++life.quietFrames;
        // Stores the new total and compares the old one with it: no difference means that nobody
        // was hit in this frame, and the quiet goes on.
        if (std::exchange(life.damage, damage) == damage) return;
        // A peace is counted when damage ends it: a hit in the 46th frame gives one of 46 / 15,
        // about 3.07 seconds, and one in the 45th gives none. Quiet that ends with a death or with
        // the match is dropped.
        if (life.quietFrames > kPause) {
            ++sum_.peaces;
            sum_.secondsOfPeace += static_cast<double>(life.quietFrames) / kFramesPerSecond;
        }
        life.quietFrames = 0;
    }

    const GameWorld& world_;
    MatchSum& sum_;
    std::vector<int> leaders_;  // by frame
    int frames_ = 0;
    int framesDead_ = 0;
    std::map<const WorldPlayer*, Life> lives_;
};

// Somebody on his first day, played by a bot: a person for all rules, without trophies.
class Newcomer : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "Newcomer"; }
    void Tick() override {
        if (World->Time() < comesAt) return;
        if (!player) Join();
        player->LastPlayerInputTime = World->Time();
        // The last condition keeps the choice made once: without it a new card would be picked on
        // every tick until he spawns.
        if (player->HeroWaitingToChoose && player->HeroSecondsToRespawn <= 0 &&
            !player->HeroWaitingToSpawn) {
            player->HeroWaitingToSpawn = World->Players->GetCardChoiceForAi(*player);
        }
        // Asked on every tick, since a hero who has come anew may be without an AI.
        if (player->HasActiveEntity() && !player->HasActiveAi()) player->StartAi(*bot);
    }
    // Has to be set before the first hero appears, as Tick dereferences it.
    const AiTemplate* bot = nullptr;
    int number = 1;
    FixedNumber comesAt;
    WorldPlayer* player = nullptr;

  private:
    void Join() {
        Box<WorldPlayerTO> made;
        made.Make().SetRoot(Config().Root());
        made->varnel = made->name = "Newcomer " + std::to_string(number);
        for (const CharacterCardTemplate* card : Config().metaConfig->startingCards()) {
            CharacterTO& hero = made->characters.emplace_back().Make();
            hero.SetRoot(Config().Root());
            hero.card.Make().SetRoot(Config().Root());
            hero.card->template_id = card->id;
            hero.card->level = 1;
        }
        // Sides change with the seed, and the rival gets the other one: with seed 5, number 1
        // joins team 2 and number 2 joins team 1.
        const int team = 1 + (Setup->InitialSeed() + number - 1) % 2;
        player = &World->Players->Join(std::move(made), number, team);
    }
};

// Adds somebody who only watches, which is enough for bots: they come as strong as the people in a
// match.
void AddSpectator(GameWorld& world, int trophies) {
    WorldPlayerTO player;
    player.SetRoot(world.Setup.Config.Root());
    player.varnel = "spectator";
    player.trophies = trophies;
    world.Players->Join(std::move(player), 1, 0);
}

}  // namespace

// A new field of MatchSum has to be added here too, or it stays at its default in the sum of many
// matches.
void MatchSum::Add(const MatchSum& other) {
    matches += other.matches;
    for (int team = 0; team < 3; ++team) wins[team] += other.wins[team];
    endless += other.endless;
    newcomerWins += other.newcomerWins;
    short_ += other.short_;
    oneSided += other.oneSided;
    comebacks += other.comebacks;
    seconds += other.seconds;
    secondsPlayed += other.secondsPlayed;
    secondsDead += other.secondsDead;
    secondsOfPeace += other.secondsOfPeace;
    peaces += other.peaces;
    for (const auto& [name, hero] : other.heroes) {
        HeroSum& sum = heroes[name];
        sum.kills += hero.kills;
        sum.deaths += hero.deaths;
        sum.matches += hero.matches;
        sum.wins += hero.wins;
    }
}

// Called from several threads at once with the same config, so whatever a match changes has to
// stay in locals.
MatchSum PlayMatch(const GameConfigCache& config, const MatchKind& kind, int seed) {
    MatchSum sum;
    sum.matches = 1;
    WorldSetupTO setupTO;
    setupTO.SetRoot(config.Config.Root());
    setupTO.level_id = kind.level;
    setupTO.seed = seed;
    WorldSetup setup(&setupTO, &config);
    setup.LogErrorHandler = [](const std::string& text) { std::cerr << text << "\n"; };
    GameWorld world(setup);
    WorldComponentsInstaller::AddComponentsTo(world);
    Newcomer* newcomer = kind.newcomer ? world.AddComponent<Newcomer>() : nullptr;
    if (newcomer) newcomer->bot = kind.newcomer;
    if (newcomer && kind.hasRival) {
        auto& rival = *world.AddComponent<Newcomer>();
        rival.bot = kind.newcomer;
        rival.number = 2;
        rival.comesAt = FixedNumber::Two;
    }
    world.FindComponent<LevelAiManager>()->OverrideAiTemplate(kind.bots);
    if (kind.trophies >= 0) AddSpectator(world, kind.trophies);
    Kills kills(sum);
    world.Entities->Died.Add(Bind<&Kills::OnDied>(&kills));
    Pace pace(world, sum);
    while (!world.HasEnded() && world.Frame() < kMostFrames) {
        world.IO->OnFrameStart(world.Frame() + 1, {});
        world.IO->OnFrameEnd();
        // Comes after the end of the frame, so that Pace sees its finished state.
        pace.Note();
    }
    pace.Finish();
    sum.seconds = static_cast<double>(world.Frame()) / kFramesPerSecond;
    const int winner = world.Scores->GetWinningTeam();
    sum.newcomerWins = newcomer && newcomer->player->Team == winner;
    // A match that was cut off counts as endless and for no team, so wins and endless together
    // make up the number of matches.
    ++(world.HasEnded() ? sum.wins[winner] : sum.endless);
    for (const WorldPlayer* player : world.Players->ActivePlayers()) {
        const Entity* last = player->GetEntity();
        // Even matches are left out, so that they do not lower a hero's share of wins.
        if (!last || winner == 0) continue;
        HeroSum& hero = sum.heroes[last->Template.name];
        ++hero.matches;
        hero.wins += player->Team == winner;
    }
    return sum;
}

}  // namespace grindle
