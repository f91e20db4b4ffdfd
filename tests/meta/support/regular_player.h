/*
 * Plays the game's economy day after day without a window, to show how far a player gets. In each
 * match a report with a drawn result and drawn teams goes to the rewarder, and what it pays is
 * then spent on an arena, upgrades, perks and card copies. The counters belong to the player and
 * not to the session, so they run on when Start saves the profile and loads it again, perhaps with
 * newer data. All draws come from the session's own generator.
 */
#pragma once

#include <gtest/gtest.h>

#include <iomanip>
#include <iostream>
#include <ranges>
#include <set>
#include <sstream>

#include "config/gameplay/bots.h"
#include "config/gameplay/entities.h"
#include "config/meta/arenas.h"
#include "config/meta/cards.h"
#include "config/meta/gear_levels.h"
#include "config/meta/shop.h"
#include "foundation/math/nearest_int.h"
#include "foundation/platform/packed_resources.h"
#include "meta/arenas/player_arena_seasons.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_inventory.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/player_shop_card_rotations.h"
#include "meta/economy/requirements.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/match/match_rewarder.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/player_level.h"
#include "meta/support/test_session.h"
#include "meta/tournaments/player_knock_out_tournament.h"
#include "meta/tournaments/player_tournaments.h"
#include "protostore/assets/assets.h"

namespace grindle {

inline constexpr int kMatchesADay = 15;  // he wins half of them
inline constexpr int kSecondsOfMatch = 225;
inline constexpr int kHeroXp = 85;  // as bots earn on average

// Somebody who comes three times a day, and takes whatever he can get. He has the game's own data.
struct RegularPlayer : Live {
    RegularPlayer() {
        TesselRoot::Default().Register(
            ReadDatabase<AssetsConfig>(*resources.Read("AssetsConfig"), TesselRoot::Default()),
            true);
        session.clock.passed = std::chrono::hours(27'430);  // the seasons have begun
        Start();
    }
    // The default root is shared and outlives the player, so what the constructor registered is
    // taken out again here.
    ~RegularPlayer() override { TesselRoot::Default().Unregister(AssetsConfig::kType); }
    // Starts a session, also with newer data after an update: he goes on with what he has.
    void Start() {
        session.device.AutoSaveEnabled.Set(true);
        // On the call from the constructor matches is 0 and there is no user yet, so User() would
        // dereference a null pointer. Later the save has to come before session.Start, which
        // replaces the profile by what the files hold.
        if (matches > 0) session.User().Save();
        session.Start();
        session.device.AutoSaveEnabled.Set(false);
        // Each start makes a new profile with signals of its own, so the handler has to be added
        // again or earned would stand still.
        profile().Monies.Changed.Add(Bind<&RegularPlayer::OnMoney>(this));
    }
    PlayerProfile& profile() { return session.Profile(); }
    PlayerKnockOutTournament& Ladder() {
        PlayerTournaments& all = profile().Tournaments;
        all.GetVisibleTournaments();
        const auto* ladder = profile().Config().GetTournamentById("iron-ladder");
        // The cast is to a reference, so a ladder of another kind throws std::bad_cast here
        // instead of giving null.
        return dynamic_cast<PlayerKnockOutTournament&>(*all.FindTournamentHandler(ladder));
    }
    void OnMoney(const CurrencyTemplate& currency, int now, int before) {
        // Counts rises only, so spending does not lower the sum: 100 to 160 adds 60, and 160 back
        // to 100 adds nothing.
        if (currency.id == 1 && now > before) earned += now - before;
    }

    void PlayDay() {
        for (int match = 0; match < kMatchesADay; ++match) {
            PlayMatch();
            Spend();
            // Falls after matches 5, 10 and 15. With 285 seconds for each match, a day comes to 21
            // hours and 71 minutes, a little over 22 hours, so days drift against the calendar.
            if (match % 5 == 4) session.Pass(std::chrono::hours(7));
        }
        // Both lists would otherwise grow through the whole run. TakeEvents also checks the last
        // match and its spending for changes that were not marked for saving.
        session.log.Take();
        session.TakeEvents();
    }

    void PlayMatch() {
        session.Pass(std::chrono::seconds(kSecondsOfMatch + 60));
        const ArenaTemplate& arena = ChooseArena();
        const bool won = session.chance.Range(0, 2) == 1;
        MatchReport report;
        report.Setup.SetArena(&arena);
        report.Setup.SetLevel(profile().Arenas.GetLevelNow(arena));
        maps.insert(report.Setup.level_id);
        // One round decides the match: the scores are 1 and 0 if he wins, 0 and 1 if he loses. He
        // is in team 1, whose score comes first.
        report.Result.scoresByTeam = {won, !won};
        for (const int team : {1, 2}) report.Result.teams.emplace_back(MakeTeam(team));
        report.Team = 1;
        report.CaughtUpToLive = report.AwardsHeroXp = true;
        report.MatchSeconds = kSecondsOfMatch;
        report.Stats.Set(PlayerStatKey::SecondsPlayed, FixedNumber::FromInt(kSecondsOfMatch));
        report.Stats.AddOne(won ? PlayerStatKey::RoundsWon : PlayerStatKey::RoundsLost);
        report.XpByHero = {{&ChooseHero(), kHeroXp}};
        const auto rewards = MatchRewarder(profile(), report).Pay().Rewards;
        ++matches;
        if (!rewards) return;
        for (const auto& step : rewards->RawSteps()) {
            const auto* learned = dynamic_cast<const RewardingHeroXpStep*>(step.get());
            if (!learned) continue;
            EXPECT_GE(learned->HeroLevelBefore, 1) << "his rewards count up from there";
            // No XP although the hero played means that something held him back. At his last level
            // that is natural, so it counts as a cap below that level only: of 4 levels, a hero at
            // level 3 without XP counts, one at level 4 does not.
            if (learned->HeroXpGained > 0) continue;
            const auto& levels = learned->HeroLeveling->leveling()->levels;
            if (learned->HeroLevelBefore < std::ssize(levels)) ++matchesAtCap;
        }
    }
    // A team of three. The player is in the first one; all others are bots.
    WorldResultTeam MakeTeam(int team) {
        const int trophies = profile().Monies.Trophies();
        const AiTemplate& bots = *profile().ConfigCache().GetAiTemplateForTrophies(trophies);
        WorldResultTeam made;
        made.team = team;
        for (int i = 0; i < 3; ++i) {
            WorldPlayerTO& player = *made.players.emplace_back(WorldPlayerTO());
            const int64_t more =
                session.chance.Range(bots.minTrophiesAdjust, bots.maxTrophiesAdjust);
            // Bots are spread around the player's own trophies, but not below zero: with 10
            // trophies and an adjustment of -25 a bot gets 0.
            player.trophies = std::max(0, NearestInt(trophies + more));
        }
        // The first place was filled like a bot's and is now overwritten, so both teams take the
        // same number of draws.
        if (team == 1) {
            made.players[0]->trophies = trophies;
            made.players[0]->varnel = profile().Varnel();
        }
        return made;
    }
    // The last arena whose chest does not open yet.
    const ArenaTemplate& ChooseArena() {
        PlayerArenas& arenas = profile().Arenas;
        for (const auto& arena : std::views::reverse(profile().ConfigCache().SortedArenas)) {
            const PlayerArenaProgressTO* progress = arenas.GetArenaProgress(*arena);
            // Arenas without progress are passed over. If a chest is already opening in each of
            // the others, the loop finds none and he plays in the last unlocked arena.
            if (progress && !arenas.GetTimeToChestFinishOpen(*progress)) return *arena;
        }
        return *arenas.LastUnlockedArena();
    }
    // The favourite hero, or whoever has learned least.
    const EntityTemplate& ChooseHero() {
        const EntityTemplate* chosen = nullptr;
        int least = 0;
        for (const auto& hero : profile().Heroes.GetHeroes()) {
            const EntityTemplate* entity = hero->template_();
            if (!entity) continue;
            // The favourite is simply the first hero in the list that has a template, whatever XP
            // he has.
            if (hasFavourite) return *entity;
            const int xp = profile().Heroes.GetCumulativeHeroXP(entity);
            // On a tie the earlier hero stays: of 50, 30 and 30 XP the second is chosen. At least
            // one hero needs a template, as the result is dereferenced below.
            if (chosen && xp >= least) continue;
            chosen = entity;
            least = xp;
        }
        return *chosen;
    }

    void Spend() {
        profile().ArenaSeasons.UpdateSeason();
        for (const auto& arena : profile().Config().arenas) {
            if (profile().Arenas.OpenArenaChest(*arena)) ++boxes;
        }
        const ArenaTemplate* next = profile().Arenas.GetNextArenaToUnlock();
        if (next && Requirements::IsRequirementsMet(profile(), next->requirement.Get())) {
            profile().Arenas.UnlockArena(*next);
        }
        for (const auto& card : profile().Config().characterCards) {
            if (Buy(profile().CharacterCards.Upgrade(*card))) ++upgrades;
        }
        for (const auto& perk : profile().Config().gearGems) {
            if (perk->sockets_id.empty()) {
                Buy(profile().Inventory.BuyPerk(*perk, 0));
            }
        }
        // Copies come last, and not at all while some card has enough copies for its next upgrade.
        // Otherwise they would eat up the Cogs that this upgrade still lacks.
        if (!SavesForAnUpgrade()) BuyCopies();
    }
    bool Buy(const Purchase& purchase) {
        const bool isInCogs = purchase.Price.currency_id == 1u;
        // Only prices in currency 1 respect the savings. With 500 Cogs and savings of 300, a price
        // of 200 goes through and 201 is refused before the purchase is tried.
        if (isInCogs && profile().Monies.Get(1u) - purchase.Price.amount < savings) return false;
        return TryPurchase(profile(), purchase) != nullptr;
    }
    bool SavesForAnUpgrade() {
        return std::ranges::any_of(profile().CharacterCards.CardTOs(), [&](const auto& card) {
            return profile().CharacterCards.HasCardsToUpgrade(*card);
        });
    }
    void BuyCopies() {
        PlayerShopCardRotations& shop = profile().ShopCardRotations;
        for (const auto& item : profile().Config().shopItems) {
            const auto* place = As<CardRotationShopItemTemplate>(item.Get());
            if (place) Buy(shop.BuyCard(shop.FindRotationTo(*place)));
        }
    }

    int MostUpgrades() {
        size_t most = 0;
        for (const auto& card : profile().Config().characterCards) {
            // The first entry is the level a card starts with, so three entries make two upgrades.
            most += card->leveling()->levels.size() - 1;
        }
        return static_cast<int>(most);
    }
    int HeroLevels() {
        int levels = 0;
        for (const auto& hero : profile().Heroes.GetHeroes()) {
            levels += profile().Heroes.GetHeroLevel(hero->template_());
        }
        return levels;
    }
    bool HasEverything() {
        // The tally grows only by what Spend buys, so the comparison with the full number holds as
        // long as cards gain levels in no other way.
        return upgrades == MostUpgrades() && !profile().Arenas.GetNextArenaToUnlock() &&
               !profile().Level.NextLevelTemplate() && HeroLevels() == MostHeroLevels();
    }
    int MostHeroLevels() {
        int levels = 0;
        for (const auto& entity : profile().Config().entities) {
            const auto* hero = As<CharacterEntityTemplate>(entity.Get());
            // Heroes without levels or without a card are left out, since they would raise the
            // total that HasEverything compares with the heroes he has.
            if (hero && hero->leveling() && profile().CharacterCards.FindACardForEntity(*hero)) {
                levels += static_cast<int>(hero->leveling()->levels.size());
            }
        }
        return levels;
    }
    // The sum of all that only grows.
    int Progress() { return upgrades + HeroLevels() + profile().Level.Level(); }

    std::string Describe() {
        std::ostringstream text;
        // A width holds for the next value only, so it is set again before each number to keep the
        // columns in line.
        text << std::setw(6) << matches << " matches:" << std::setw(5) << boxes << " boxes,"
             << std::setw(3) << upgrades << " of " << MostUpgrades() << " upgrades, "
             << profile().Heroes.GetNumOwnedHeroes() << " heroes with" << std::setw(3)
             << HeroLevels() << " levels, player level" << std::setw(3) << profile().Level.Level()
             << ", " << profile().Arenas.TrophiesDivision()->name << ", " << earned
             << " Cogs earned, " << profile().Monies.Get(2u) << " gems";
        return text.str();
    }

    // Has to stay above session, whose initializer reads the game's data from it: members are
    // built in the order of their declaration.
    const PackedResources resources;
    TestSession session{*FromBytes<GameConfig>(*resources.Read("GameConfig"))};
    bool hasFavourite = false;
    int savings = 0;  // Cogs that he keeps for ladders
    int matches = 0, matchesAtCap = 0, boxes = 0, upgrades = 0, earned = 0;
    std::set<std::string> maps;
};

}  // namespace grindle
