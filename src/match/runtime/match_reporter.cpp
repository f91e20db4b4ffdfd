/*
 * Collects the user's figures life by life and puts them into one report at the end. Each new
 * entity of the user closes the life before it, settles whose deeds are being counted, and sets
 * the tracker of that hero going. Closing a life turns its figures into hero experience and adds
 * them to the running sum. Finish closes the last life in the same way before it reads the sums.
 */
#include "match/runtime/match_reporter.h"

#include <algorithm>

#include "app/config/config_extensions.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/levels.h"
#include "config/meta/leaderboards.h"
#include "config/meta/levelling.h"
#include "foundation/math/fixed_math.h"
#include "simulation/core/game_world_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/world_entities.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_round_end_stats.h"
#include "simulation/level/level_rules.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

MatchReporter::MatchReporter(GameWorld& world, int formerNumber)
    : world_(world), formerNumber_(formerNumber) {
    world.Entities->Added.Add(Bind<&MatchReporter::OnEntityAdded>(this));
}

void MatchReporter::OnEntityAdded(Entity& entity) {
    if (&entity != world_.Players->UserEntity()) return;
    // Has to come before Follow, which may clear gains_ and with it the object that current_
    // points to. It also books the last life to the player who lived it.
    EndTrackingAndCollectXp();
    Follow(entity.Owner);
    const EntityTemplate& hero = entity.Template;
    // Heroes are told apart by the address of their template, so one who is played again goes on
    // with his earlier experience.
    const auto known =
        std::ranges::find_if(gains_, [&](const auto& gain) { return &gain->Hero == &hero; });
    current_ = known != gains_.end()
                   ? known->get()
                   : gains_.emplace_back(std::make_unique<HeroXpGain>(hero, world_)).get();
    current_->Modifiers = entity.Modifiers;
    current_->Tracker.SetPlayerEntity(&entity);
}

// The user's deeds before he got another number count on, if it was him.
void MatchReporter::Follow(const WorldPlayer& player) {
    if (&player != player_) {
        // Deeds of a former player are kept if he was the user. If not, the heroes' experience
        // gathered so far belongs to somebody else and is dropped.
        if (wasUser_) formerLives_.Add(lives_);
        if (!wasUser_) gains_.clear();
        lives_.Reset();
        player_ = &player;
        wasUser_ = false;
    }
    // Once true it stays so until another player is followed. A former number of 0 means that
    // there was none.
    wasUser_ |= world_.Players->IsUserIn() || (formerNumber_ > 0 && player.Uid() == formerNumber_);
}

void MatchReporter::EndTrackingAndCollectXp() {
    if (!current_) return;
    HeroXpGain& gain = *std::exchange(current_, nullptr);
    gain.Tracker.SetPlayerEntity(nullptr);
    const auto* hero = dynamic_cast<const CharacterEntityTemplate*>(&gain.Hero);
    // A hero without levels earns no experience, but his figures are still added to lives_ below.
    if (const HeroLevelsTemplate* leveling = hero ? hero->leveling() : nullptr) {
        FixedNumber score = GameWorldUtils::GetScore(leveling->xpCals, gain.Tracker.Stats);
        if (gain.Modifiers) {
            score = ConfigExtensions::GetModifiedCurrency(*gain.Modifiers, world_.Setup.ConfigCache,
                                                          "heroXp", score);
        }
        // Rounded after each life and not once at the end. Two lives of 2.4 on top of 10 give 12
        // and then 14, where the plain sum of 14.8 would round to 15.
        gain.Xp = FixedMath::Round(gain.Xp + score);
    }
    lives_.Add(gain.Tracker.Stats);
    // The tracker is used again for the hero's next life, which would otherwise count this one a
    // second time.
    gain.Tracker.Stats.Reset();
}

MatchReport MatchReporter::Finish() {
    EndTrackingAndCollectXp();
    MatchReport report;
    report.Setup = world_.Setup.SetupTO;
    if (world_.EndResult()) report.Result = *world_.EndResult();
    const WorldPlayer* user = world_.Players->User();
    // Without a user who is in the match, the report holds no more than the setup and the result.
    if (!user || !world_.Players->IsUserIn()) return report;
    // The user may have got a new player who never had a hero. Then it is this call that moves the
    // earlier lives into formerLives_.
    Follow(*user);
    report.Team = user->Team;
    report.CaughtUpToLive = world_.IO->CaughtUpToLive();
    report.UsedCheat = user->UsedCheat;
    report.MatchSeconds = world_.Rules->TimeSinceStart().FloatValue();
    report.Stats = user->Stats();
    // Only the former players' lives are added. lives_ belongs to the present player, whose own
    // figures were taken in the line above.
    report.Stats.Add(formerLives_);
    report.PassiveModifiers = user->PlayerTO().modifiers;
    report.AwardsHeroXp = world_.Rules->AwardHeroXP();
    for (const auto& gain : gains_) {
        report.XpByHero.push_back({&gain->Hero, FixedMath::RoundToInt(gain->Xp)});
    }
    AddBestPlaces(report);
    report.PlayersPerTeam = world_.Rules->PlayersPerTeam();
    if (!user->GuildId().empty()) {
        report.GuildMembers = static_cast<int>(std::ranges::count_if(
            world_.Players->ActivePlayers(),
            [&](const auto* player) { return player->GuildId() == user->GuildId(); }));
    }
    return report;
}

// Whoever shares the first place has it, too.
void MatchReporter::AddBestPlaces(MatchReport& report) const {
    const auto* ranks = world_.FindComponent<LevelRoundEndStats>();
    const PlayerXpCalcsTemplate* scoring = world_.Setup.Level.scoring();
    if (!ranks || !scoring) return;
    const WorldPlayer* user = world_.Players->User();
    for (const auto& row : scoring->topPlayerRows) {
        const auto& players = ranks->GetTopPlayers(*row);
        const auto own =
            std::ranges::find(players, user, &LevelRoundEndStats::PlayerToScore::Player);
        // A user who is not in the list counts with zero. The comparison takes the first entry for
        // the best: if it has 5, a user with 5 shares the place and one with 4 does not.
        const FixedNumber score = own == players.end() ? FixedNumber() : own->Score;
        const bool isBest = !players.empty() && players.front().Score <= score;
        if (isBest && row->topPlayerIncreaseStat != PlayerStatKey::Unknown) {
            report.BestPlaces.push_back(row->topPlayerIncreaseStat);
        }
    }
}

}  // namespace grindle
