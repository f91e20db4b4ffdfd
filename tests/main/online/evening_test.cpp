// One service after another is broken for a whole evening: a member of a guild who takes part in a
// tournament reads it where he needs that service, plays on all the same, and loses nothing. Every
// trouble of every service takes some minutes of all processors:
//
//     GRINDLE_ALL_TROUBLES=1 build/release/tests/main_tests --gtest_filter='Evening.*'
#include <gtest/gtest.h>

#include <deque>
#include <iostream>
#include <random>

#include "config/meta/tutorials.h"
#include "gameui/dialogs/error_dialog.h"
#include "main/headless/scripted_hand.h"
#include "main/headless/scripted_player.h"
#include "main/support/online_game.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewarding_group.h"
#include "meta/guild/player_guild.h"
#include "meta/guild/player_guild_seasons.h"
#include "meta/match/match_report.h"
#include "meta/profile/player_tutorial.h"
#include "meta/tournaments/player_tournaments.h"
#include "meta/tournaments/player_trial_card_tournament.h"
#include "net/match/matchmaking/match_player.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "social/guilds/guild_services.h"
#include "support/captured_log.h"
#include "support/run_apart.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

// One player with services, a folder and a game of his own. What goes wrong is collected as text
// instead of being asserted, since each evening runs in a RunApart, from which the tests get a
// string and expect it to be empty. Trouble during the preparation is in that string, too.
class Evening {
  public:
    // Begins an evening well prepared, while all is well.
    Evening() {
        services_.switches.Set("sync=newer:game");
        game_.pause = std::chrono::milliseconds(10);
        game_.speed = 10;
        Expect(game_.ReachMenu(), "The first menu");
        game_.FinishTutorial();
        AllianceTO guild;
        guild.id = "guild-1";
        game_.Profile().Guild.JoinGuild(std::make_shared<Guild>(guild), nullptr);
        Expect(game_.RunUntil([&] { return game_.Profile().Guild.Alliance(); }), "A guild");
        Expect(Tournament() != nullptr, "A tournament");
        game_.Run(0.5);
        // The preparation ran with a switch set and at tenfold speed. Both are put back, so the
        // evening starts from plain services and its time limits mean what they say.
        services_.switches = {};
        game_.speed = 1;
    }

    // Plays an evening with one service in trouble, and returns what has gone wrong.
    std::string SpendWith(const std::string& service, const std::string& trouble) {
        const int64_t trophies = game_.Profile().Monies.Trophies();
        // The trouble is there before the restart, so the login and the first menu already have to
        // live with it.
        services_.switches.Set(service + "=" + trouble);
        game_.scopes.App()->Get<RestartSignal>().Dispatch();
        game_.Frame();
        game_.Frame();
        Expect(game_.ReachMenu(), "The menu");
        Press("social");
        // One of these texts is enough: the first is what a working service brings, the others are
        // the words for its failure. "Not now." is the reason given by the trouble that refuses.
        Expect(IsTold({"Mocked Member", "Could not connect", "no answer yet", "Not now."}),
               "The members");
        Press("Chat");
        Press("write");
        hand_.Write("Hello");
        hand_.Strike(Key::Enter);
        Expect(IsTold({"Hello"}), "The chat");
        if (service == "notificationservice") {
            Expect(IsTold({"The chat does not answer at the moment", "Not now."}), "The silence");
        }
        Press("Leaderboards");
        Expect(IsTold({"#1", "no answer yet", "Nobody", "could not be"}), "The leaderboards");

        // The level is the one that the tournament wants next, so the match counts for it, and
        // exactly one card must be spent afterwards.
        const GameTypePackage match{.tournament = &Tournament()->BaseTemplate(),
                                    .levelTemplate = Tournament()->GetLevelToPlay()};
        game_.Get<LoadLevelSignal>().Dispatch(LoginMode::Quick, match, nullptr);
        Expect(game_.RunUntil([&] { return IsPlaying(); }, 40), "A match");
        // A match that never came has been noted by the line above, which does not stop the
        // evening, so the scene may be missing here.
        if (auto* scene = game_.Find<LevelScene>()) Play(scene->World());
        Expect(game_.RunUntil([&] { return Tournament()->CardsSpent() == 1; }, 40), "Its result");
        game_.Get<LoadMainMenuSignal>().Dispatch();
        Expect(game_.RunUntil([&] { return game_.Find<MainMenu>() != nullptr; }, 40),
               "The way back");

        // This ends the trouble before it compares, so the checks up to the way back to the menu
        // are made with the service still broken, and those from here on with all of them well.
        Expect(Agree(), "The guild's points");
        Expect(game_.Profile().Guild.GuildUid() == "guild-1", "The guild");
        Expect(game_.Profile().Monies.Trophies() >= trophies, "Trophies");
        Expect(!game_.Find<ErrorDialog>(), "Peace");
        return problems_;
    }

    // Guilds are joined, left, founded and played for while answers are lost, late or doubled. In
    // the end the game and the services know the same.
    std::string SpendInChaos(unsigned seed, int steps) {
        // One generator makes all the draws, so a seed that has failed can be tried again by its
        // number.
        std::mt19937 random(seed);
        const auto draw = [&](auto& options) { return options[random() % std::size(options)]; };
        constexpr const char* kServices[] = {"allianceservice", "notificationservice", "sync",
                                             "season"};
        constexpr const char* kTroubles[] = {"",        "silent",   "slow:2",    "slow:7",
                                             "hang-up", "half",     "garbage",   "twice",
                                             "bare",    "status:2", "shortened", "refuses:No."};
        constexpr const char* kEnds[] = {"guild-season", "guild-day"};
        for (int step = 0; step < steps; ++step) {
            services_.switches.Set(std::string(draw(kServices)) + "=once," + draw(kTroubles));
            PlayerGuild& guild = game_.Profile().Guild;
            // Of ten wishes, 0 starts the game anew, 1 ends a season or a day, and 2 to 5 bring
            // points. The other four leave the guild if there is one; without one, 6 founds a
            // guild and 7 to 9 join the known one.
            const unsigned wish = random() % 10;
            if (wish == 0) {
                services_.switches.Set("sync=");  // nobody can play without it
                game_.scopes.App()->Get<RestartSignal>().Dispatch();
                game_.Frame();
                game_.Frame();
                Expect(game_.ReachMenu(), "The menu");
            } else if (wish == 1) {
                services_.switches.Set(std::string(draw(kEnds)) + "=ends");
            } else if (wish <= 5) {
                RewardingGroup rewards(game_.Profile());
                // The report of a match is handed in directly, which brings points to the guild
                // without a match being played.
                MatchReport report;
                report.Stats.Add(PlayerStatKey::KillingBlows, FixedNumber::FromInt(3));
                game_.Profile().GuildSeasons.MatchFinished(report, rewards);
            } else if (guild.Alliance()) {
                guild.LeaveGuild();
            } else if (wish == 6) {
                guild.CreateGuild("Foxes" + std::to_string(step), nullptr);
            } else {
                AllianceTO record;
                record.id = "guild-1";
                guild.JoinGuild(std::make_shared<Guild>(record), nullptr);
            }
            // From 0 to 1.9 s pass, so the next wish may come while the answer to the last is
            // still on its way.
            game_.Run(0.1 * (random() % 20));
        }
        Expect(Agree(), "Agreement");
        return problems_;
    }

  private:
    // Whether game and services agree once all is well again. The game may leave itself a minute
    // before it asks.
    bool Agree() {
        // At twentyfold speed a minute that the game leaves itself is over in 3 s. The condition
        // is asked again and again, because the two sides may agree only after the game has asked
        // the services.
        services_.switches = {};
        game_.speed = 20;
        const bool agrees = game_.RunUntil([&] { return Agrees(); });
        game_.speed = 1;
        return agrees;
    }
    bool Agrees() {
        // The service is asked about the account that the game's ticket belongs to. If there is
        // none, the truth stays without a guild, and the game agrees only if it knows of none
        // either.
        const TestAccount* account = services_.accounts.FindByTicket(
            game_.Get<GameAllianceService>().Parent->Authentication.Ticket);
        SyncResponse truth;
        if (account) services_.guilds.Describe(account->varnel, truth);
        PlayerProfile& profile = game_.Profile();
        const std::string guild = truth.alliance ? truth.alliance->id : "";
        if (guild != profile.Guild.GuildUid()) return false;
        const PlayerGuildSeasonsTO& saved = *profile.Record().guildSeasons;
        // Without a guild there is nothing more to compare. With one, the season must be the same
        // as well as the score, as equal points from different seasons would prove nothing.
        return guild.empty() ||
               (truth.seasonId == saved.seasonId &&
                truth.allianceTotalizerScore == profile.GuildSeasons.AllianceTotalizerScore());
    }
    // Notes the failure with the first 100 characters on the screen and goes on. Later steps must
    // therefore bear that an earlier one has not worked.
    void Expect(bool isThere, const char* what) {
        if (isThere) return;
        problems_ += std::string(what) + " missing at " + hand_.ReadAll().substr(0, 100) + "\n";
    }
    void Press(const char* element) {
        Expect(game_.RunUntil([&] { return hand_.Press(element); }, 10), element);
        game_.Run(0.1);
    }
    bool IsTold(std::initializer_list<const char*> texts) {
        return game_.RunUntil(
            [&] {
                const std::string all = hand_.ReadAll();
                return std::ranges::any_of(
                    texts, [&](const char* text) { return all.find(text) != all.npos; });
            },
            5);
    }
    // Plays a match for long enough that it counts.
    void Play(GameWorld& world) {
        const WorldPlayerTO profile = game_.Get<IMatchPlayer>().CreateWorldPlayerTO(nullptr);
        ScriptedPlayer hero(world, profile);
        const auto hasPlayed = [&] {
            hero.Step();
            // A minute of the match in frames. The services run it at eight times the speed, so it
            // takes about 7.5 s, well within the limit of 40. The hero acts once each time the
            // condition is asked.
            return world.Frame() > 60 * WorldSetup::DEFAULT_FPS;
        };
        Expect(game_.RunUntil(hasPlayed, 40), "Its course");
        world.End();
    }
    bool IsPlaying() {
        auto* match = game_.Find<LevelScene>();
        // A scene alone is not enough: some frames must have passed, which shows that the match is
        // running.
        return match && match->World().Frame() > 15;
    }
    // Gives the first tournament of this kind, or null. Callers ask anew instead of keeping the
    // pointer, which owns nothing and would not outlast the profile after a restart.
    PlayerTrialCardTournament* Tournament() {
        for (const auto& each : game_.Profile().Tournaments.GetVisibleTournaments()) {
            if (auto* cards = dynamic_cast<PlayerTrialCardTournament*>(each.get())) return cards;
        }
        return nullptr;
    }

    const CapturedLog log_;
    // The order matters: the game is built from the services and the folder, and the hand from the
    // game's engine. They are destroyed the other way round.
    TestServices services_{0, 8};
    const TemporaryFolder folder_;
    OnlineGame game_{services_, folder_.Path()};
    ScriptedHand hand_{game_.engine};
    std::string problems_;
};

TEST(Evening, EndsInAgreement) {
    std::deque<RunApart> players;
    const int steps = std::getenv("GRINDLE_ALL_TROUBLES") ? 40 : 12;
    for (unsigned seed = 1; seed <= 10; ++seed) {
        players.emplace_back([=] { return Evening().SpendInChaos(seed, steps); });
    }
    // Results are asked for only after all ten have been started, so the players can run side by
    // side.
    for (const RunApart& player : players) EXPECT_EQ(player.Result(), "");
}

TEST(Evening, NeedsNoSingleService) {
    struct Case {
        std::string service;
        std::string trouble;
        std::unique_ptr<RunApart> player;
    };
    const bool all = std::getenv("GRINDLE_ALL_TROUBLES") != nullptr;
    std::deque<Case> cases;
    const auto add = [&](std::initializer_list<const char*> services,
                         std::initializer_list<const char*> troubles) {
        for (const char* service : services) {
            for (const char* trouble : troubles) cases.push_back({service, trouble, nullptr});
        }
    };
    if (all) {
        add({"notificationservice", "guildservice", "allianceservice", "gameservice"},
            {"silent", "status:2", "hang-up", "slow:8", "refuses:Not now."});
        add({"leaderboards", "season", "room", "profile", "stream", "identity"},
            {"silent", "hang-up", "slow:8", "status:500"});
    } else {
        add({"notificationservice", "guildservice", "leaderboards"}, {"silent"});
    }
    constexpr size_t kAtOnce = 12;
    // A window moves over the cases: step i starts case i and then waits for case i - 12. The loop
    // goes on for 12 steps after the last start to collect the rest. With 3 cases, steps 0 to 2
    // start them and steps 12 to 14 read their results.
    for (size_t i = 0; i < cases.size() + kAtOnce; ++i) {
        if (i < cases.size()) {
            // The function keeps a reference to its case, so the list must be complete before the
            // first one starts and may not change afterwards.
            Case& next = cases[i];
            next.player = std::make_unique<RunApart>(
                [&next] { return Evening().SpendWith(next.service, next.trouble); });
        }
        if (i < kAtOnce) continue;
        const Case& done = cases[i - kAtOnce];
        const std::string problems = done.player->Result();
        if (all) std::cout << done.service << "  " << done.trouble << "  " << problems << std::endl;
        EXPECT_EQ(problems, "") << done.service << " " << done.trouble;
    }
}

}  // namespace
}  // namespace grindle
