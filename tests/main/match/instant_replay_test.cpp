// The second world that shows the user how his hero died.
#include <gtest/gtest.h>

#include <map>

#include "config/gameplay/emotes.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/levels.h"
#include "engine/ui/graphics/label.h"
#include "foundation/signals/connection.h"
#include "gameui/root/game_root_ui.h"
#include "main/support/game.h"
#include "match/runtime/level_runner.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_visual_hook.h"
#include "simulation/io/world_io.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "support/captured_log.h"
#include "support/threads_at_rest.h"
#include "support/wait_until.h"
#include "worldview/overlays/emote_bubble_overlay.h"
#include "worldview/replay/instant_replay_manager.h"
#include "worldview/replay/replay_world.h"
#include "worldview/replay/respawn_huds.h"
#include "worldview/views/world_view.h"

namespace grindle {
namespace {

// A match in which the thread of the second world gets on as it does beside pictures of their usual
// length.
struct ReplayGame : Game {
    double Frame() override {
        LetOthersWork();
        return Game::Frame();
    }
};

LevelHudInstantReplay* Hud(LevelScene* match) {
    return match->Services().Get<GameRootUI>().HudLayer().FindFirst<LevelHudInstantReplay>();
}

// The state of the match in each frame.
struct Hashes : Live {
    explicit Hashes(GameWorld& match) : world(match) {
        ended = Connection(world.IO->FrameEnded, Bind<&Hashes::OnFrameEnded>(this));
    }
    void OnFrameEnded() { all[world.Frame()] = world.GetStateHashCode(); }

    GameWorld& world;
    std::map<int, int> all;
    Connection ended;
};

// Frames that were equal, up to the first that was not.
int CountEqualFrames(ReplayWorld& replay, const std::map<int, int>& hashes) {
    int equal = 0;
    while (replay.Tick()) {
        const auto then = hashes.find(replay.World().Frame());
        if (then == hashes.end() || then->second != replay.World().GetStateHashCode()) break;
        ++equal;
    }
    return equal;
}

TEST(InstantReplay, TheSecondWorldIsTheMatchInEachLevel) {
    Game game;
    for (const auto& level : game.config.Game.Data().levels) {
        LevelScene* match = game.Start(level->id);
        if (!match->World().Setup.CanHaveInstantReplay()) continue;
        const Hashes hashes(match->World());
        ReplayWorld alone(match->World());
        ReplayWorld threaded(match->World());
        constexpr FixedNumber kLag = FixedNumber::FromInt(4);
        threaded.FollowInThread(kLag);
        for (int i = 0; i < 60 * 30; ++i) {
            game.engine.RunFrame(1 / 30.0);
            alone.OnPicture();
            threaded.OnPicture();
        }
        const int frames = match->World().Frame();
        EXPECT_EQ(CountEqualFrames(alone, hashes.all), frames) << level->id;
        EXPECT_TRUE(WaitUntil([&] { return threaded.Time() > match->World().Time() - kLag; }));
        {
            ReplayWorld::Hold hold;
            ASSERT_TRUE(WaitUntil([&] { return (hold = threaded.TryTake()).owns_lock(); }))
                << "the thread sleeps";
            const int behind = frames - threaded.World().Frame();
            EXPECT_NEAR(behind, 60, 2) << level->id;
            EXPECT_EQ(CountEqualFrames(threaded, hashes.all), behind) << level->id;
        }
    }
}

TEST(InstantReplay, ShowsADeathAndLeavesEverythingAsItWas) {
    ReplayGame game;
    LevelScene* match = game.Start("scrapyard");
    const auto& replays = match->Services().Get<InstantReplayManager>();
    const WorldView& view = match->Services().Get<WorldView>();
    const GameRootUI& ui = match->Services().Get<GameRootUI>();
    const auto user = [&] { return match->World().Players->User(); };
    const auto chooseAnother = [&] {  // for his next life
        const bool mayWait = user()->HasActiveEntity() && !user()->CanChangeClassNow();
        if (!mayWait || user()->HeroWaitingToSpawn) return;
        const auto& heroes = match->Player().Characters();
        const bool playsFirst = user()->Plays(heroes[0]->card->template_());
        match->World().IO->UserChooseHero(*heroes[playsFirst ? 1 : 0], true);
    };
    for (const bool skips : {false, true}) {
        ASSERT_TRUE(game.RunUntil(
            [&] {
                if (skips) chooseAnother();
                return replays.ReplayingVictimEntityView();
            },
            180));
        EXPECT_EQ(user()->HeroWaitingToSpawn != nullptr, skips);
        EXPECT_FALSE(view.Playing());
        const auto* hud = ui.HudLayer().FindFirst<LevelHudInstantReplay>();
        ASSERT_TRUE(hud);
        EXPECT_TRUE(replays.ReplayingVictimEntityView()->GetEntity()->IsAlive());
        if (skips) {
            hud->skinButton->OnClick({});
            game.Run(1);
        } else {
            EXPECT_TRUE(game.RunUntil([&] { return game.engine.time.Scale() < 0.5f; }, 3))
                << "slowly";
            EXPECT_TRUE(game.RunUntil([&] { return !replays.CurrentReplay(); }, 6));
            game.Run(0.1);
        }
        EXPECT_FALSE(replays.CurrentReplay());
        EXPECT_TRUE(view.Playing());
        EXPECT_EQ(game.engine.time.Scale(), 1);
        EXPECT_FALSE(ui.InteractionLocked());
        EXPECT_FALSE(ui.HudLayer().FindFirst<LevelHudInstantReplay>());
        ASSERT_TRUE(game.RunUntil([&] { return user()->HasActiveEntity(); }, 10));
    }
    EXPECT_GT(match->Runner().MirroredFrames(), 0);
}

// Things that are said in a replay hang on the screen of the match, and its services end with it.
TEST(InstantReplay, TakesAlongWhatItHasPutOnTheScreen) {
    ReplayGame game;
    LevelScene* match = game.Start("scrapyard");
    const auto& replays = match->Services().Get<InstantReplayManager>();
    const SceneObject& layer = match->Services().Get<GameRootUI>().BottomLayer();
    ASSERT_TRUE(game.RunUntil([&] { return replays.ReplayingVictimEntityView(); }, 180));
    const auto bubble = [&] { return layer.FindFirst<EmoteBubbleOverlay>(); };
    ASSERT_TRUE(game.RunUntil([&] { return !bubble(); }, 3));
    replays.ReplayingVictimEntityView()->GetEntity()->Visual->EmoteDispatch.Dispatch(
        *game.config.Game.Data().emotes[1]);
    game.Run(0.1);
    EXPECT_TRUE(bubble());
    Hud(match)->SkipClicked.Dispatch();
    game.Run(0.2);
    EXPECT_FALSE(replays.CurrentReplay());
    EXPECT_FALSE(bubble());
}

struct Saboteur : Live {
    void OnPlayingChanged(bool) { throw Error("A view is broken."); }
};

TEST(InstantReplay, AnErrorEndsItAndNothingElse) {
    ReplayGame game;
    LevelScene* match = game.Start("scrapyard");
    const auto& replays = match->Services().Get<InstantReplayManager>();
    ASSERT_TRUE(game.RunUntil([&] { return replays.ReplayingVictimEntityView(); }, 180));
    Saboteur saboteur;
    match->Object()
        .FindInChildren("ReplayWorldView")
        ->Get<WorldView>()
        ->PlayingChanged.Add(Bind<&Saboteur::OnPlayingChanged>(&saboteur));
    CapturedLog log;
    Hud(match)->SkipClicked.Dispatch();
    game.Run(0.5);
    EXPECT_NE(log.Take().find("A view is broken."), std::string::npos);
    EXPECT_FALSE(replays.CurrentReplay());
    EXPECT_TRUE(match->Services().Get<WorldView>().Playing());
    EXPECT_FALSE(match->Object().FindInChildren("ReplayWorldView"));
    EXPECT_EQ(game.engine.time.Scale(), 1);
    EXPECT_TRUE(game.RunUntil([&] { return replays.ReplayingVictimEntityView(); }, 180))
        << "the next";
}

TEST(InstantReplay, GivesWayToTheWishForAnotherHero) {
    ReplayGame game;
    LevelScene* match = game.Start("scrapyard");
    const auto& replays = match->Services().Get<InstantReplayManager>();
    WorldPlayers& players = *match->World().Players;
    ASSERT_TRUE(
        game.RunUntil([&] { return players.User() && players.User()->HasActiveEntity(); }, 10));
    ASSERT_TRUE(game.RunUntil([&] { return !players.User()->HasActiveEntity(); }, 180));
    game.Run(0.2);
    players.UserWantsToChangeClass = true;
    game.Run(0.2);
    EXPECT_TRUE(players.UserIsChangingClass);
    game.Run(2);
    EXPECT_FALSE(replays.CurrentReplay());
}

// A replay gives way to the choice of a hero: nobody waits for the end of one that he has asked
// for.
TEST(InstantReplay, LiesNotUnderTheChoiceOfAHero) {
    ReplayGame game;
    LevelScene* match = game.Start("scrapyard");
    const auto& replays = match->Services().Get<InstantReplayManager>();
    const SceneObject& layer = match->Services().Get<GameRootUI>().HudLayer();
    ASSERT_TRUE(game.RunUntil([&] { return replays.ReplayingVictimEntityView(); }, 180));
    Hud(match)->SkipClicked.Dispatch();
    const auto again = [&] {
        const auto* hud = layer.FindFirst<SpawningInSecsHud>();
        return hud && hud->replayBtn && hud->replayBtn->Object().Active() ? hud->replayBtn
                                                                          : nullptr;
    };
    ASSERT_TRUE(game.RunUntil(again, 3));
    again()->OnClick({});
    ASSERT_TRUE(game.RunUntil([&] { return Hud(match); }, 3));
    game.Run(0.5);
    ASSERT_TRUE(Hud(match)->changeBtnButton);
    Hud(match)->changeBtnButton->OnClick({});
    game.Run(0.2);
    EXPECT_TRUE(match->World().Players->UserIsChangingClass);
    EXPECT_FALSE(replays.CurrentReplay());
    EXPECT_FALSE(match->Object().FindInChildren("ReplayWorldView"));
}

// The match ends in the middle of a replay: its world ends, the frames stop, the scene goes.
TEST(InstantReplay, EndsWithTheMatch) {
    ReplayGame game;
    const auto waitForReplay = [&](LevelScene* match) {
        const auto& replays = match->Services().Get<InstantReplayManager>();
        return game.RunUntil([&] { return replays.ReplayingVictimEntityView(); }, 180);
    };
    LevelScene* match = game.Start("scrapyard");
    ASSERT_TRUE(waitForReplay(match));
    match = game.Start("clockworks");
    EXPECT_EQ(game.engine.time.Scale(), 1);
    ASSERT_TRUE(waitForReplay(match));
    const GameRootUI& ui = match->Services().Get<GameRootUI>();
    match->Runner().OnFramesPaused();
    game.Run(0.3);
    EXPECT_FALSE(match->Services().Get<InstantReplayManager>().CurrentReplay());
    match->Runner().OnFramesResumed();
    ASSERT_TRUE(waitForReplay(match));
    const CapturedLog log;  // the world that mirrors it goes on
    match->World().End();
    game.Run(0.2);
    EXPECT_FALSE(match->Services().Get<InstantReplayManager>().CurrentReplay());
    EXPECT_FALSE(ui.HudLayer().FindFirst<LevelHudInstantReplay>());
}

}  // namespace
}  // namespace grindle
