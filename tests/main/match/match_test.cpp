/*
 * Plays matches through the support class Game and checks what the player gets to see and do. A
 * test starts or shows a match, lets time pass with Run, feeds in keys, pointers or window events,
 * and then looks at three places: the simulated world, the runner that mirrors its frames, and the
 * layers of the UI. The LevelScene that Start returns leads to all three. Time passes only when a
 * test asks for it, so nearly everything here depends on how long a test runs between an input and
 * its check. The last test does without a Game and compares two headless runs.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <set>

#include "app/assets/game_asset_loader.h"
#include "app/features/game_features.h"
#include "app/signals/scene_signals.h"
#include "app/signals/screen_changed_signal.h"
#include "config/gameplay/emotes.h"
#include "config/gameplay/levels.h"
#include "engine/render/stage/camera.h"
#include "engine/ui/graphics/ui_image.h"
#include "foundation/platform/packed_resources.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/root/game_root_ui.h"
#include "gameui/texts/full_text_ui.h"
#include "main/headless/headless_match.h"
#include "main/support/game.h"
#include "match/controls/buttons_control_ui.h"
#include "match/ending/round_ended_dialog.h"
#include "match/ending/round_ending_screen.h"
#include "match/hud/cannon/cannon_overlay.h"
#include "match/hud/choose_class/in_game_choose_class_menu.h"
#include "match/runtime/hero_numbers.h"
#include "match/runtime/level_runner.h"
#include "match/runtime/match_signals.h"
#include "match/runtime/world_sceno_runner.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/combat/ability_state.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/world_entities.h"
#include "simulation/io/recording.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "support/captured_log.h"
#include "support/temporary_folder.h"
#include "worldview/camera/follow_cam.h"
#include "worldview/replay/respawn_huds.h"
#include "worldview/stage/in_game_choose_class_poses.h"
#include "worldview/views/world_sceno_hooks.h"
#include "worldview/views/world_view.h"

namespace grindle {
namespace {

// How many shots of a hero are in the air during the next moments.
int ShotsOf(const Entity& hero, Game& game) {
    // This adds up samples and not shots: a projectile that is in the air during ten of the 30
    // samples counts ten times. Callers can therefore only compare the result with zero. The call
    // itself moves the game on by 30 * 0.05 = 1.5 seconds, with whatever keys or pointers are held
    // at the time.
    int shots = 0;
    for (int i = 0; i < 30; ++i) {
        game.Run(0.05);
        for (const Ref<Entity>& entity : hero.World->Entities->Entities()) {
            // The root parent is compared, so a projectile whose direct parent is itself a child
            // of the hero counts as his, too.
            shots += entity->ProjectileTemplate && entity->GetRootParent().Uid == hero.Uid;
        }
    }
    return shots;
}

TEST(Match, ViewsNeverChangeIt) {
    Game game;
    // All levels run in the same Game, so each match after the first also has to take the place of
    // the one before.
    for (const auto& level : game.config.Game.Data().levels) {
        LevelScene* match = game.Start(level->id);
        game.Run(45);
        // More than 600 frames in 45 seconds are over 13 a second, so a match that stalls or stops
        // being mirrored on its way does not pass.
        EXPECT_GT(match->Runner().MirroredFrames(), 600) << level->id;
        const WorldPlayer* user = match->World().Players->User();
        ASSERT_TRUE(user) << level->id;
        EXPECT_TRUE(user->GetEntity()) << level->id;
    }
}

// The user fires the cannon, says something, takes another hero, and looks on in the end.
TEST(Match, IsTheSameForAllWhateverTheUserDoes) {
    Game game;
    LevelScene* match = game.Start("practice-yard");
    game.Run(8);
    // Calls the handlers of the button directly, first the press and then the click, without a
    // pointer that has to hit it. The half second afterwards lets the game answer before the next
    // step looks at the result.
    const auto press = [&](ButtonSymbol& button) {
        button.OnPress({});
        button.OnClick({});
        game.Run(0.5);
    };
    press(*game.engine.scenes.FindFirst<CannonButton>()->button);
    auto* cannon = game.engine.scenes.FindFirst<CannonOverlay>();
    ASSERT_TRUE(cannon);
    // The pointer stays down for half a second while the cannon's overlay is open. A hero who
    // still listened to it would have used his weapon by then, and the state of that weapon would
    // show time left.
    game.engine.input.incoming = {{WindowEvent::Kind::PointerDown, {700, 400}}};
    game.Run(0.5);
    const EntityAbilities& weapons = *match->World().Players->UserEntity()->Abilities;
    const auto* weapon = weapons.GetCurrentWeaponAbility(WeaponTypeAssignment::Primary);
    EXPECT_EQ(weapons.TryGetState(*weapon)->TotalLeft(), 0) << "the hero does not shoot, too";
    game.engine.input.incoming = {{WindowEvent::Kind::PointerUp, {700, 400}}};
    press(*cannon->FireButton);
    EXPECT_TRUE(cannon->Charging->ActiveSelf()) << "it has fired";
    press(*cannon->QuitButton);

    const auto& emote = game.config.Game.Data().emotes[1];
    match->Services().Get<SendEmoteSignal>().Dispatch(*emote);
    // Only the number of the hero is kept, as another entity takes his place within the next ten
    // seconds.
    const int hero = match->World().Players->UserEntity()->Uid;
    match->Player().Want(*match->Player().Characters()[1]);
    game.Run(10);
    EXPECT_NE(match->World().Players->UserEntity()->Uid, hero);
    // Both counts agree only if no frame of the match was left out by the mirror, whatever the
    // user did in between.
    EXPECT_EQ(match->Runner().MirroredFrames(), match->World().Frame());

    // This has to be set before the match starts. The user then is still in team 0 after a minute,
    // and the mirror has to keep step for somebody who plays no hero as well.
    game.scopes.App()->Get<GameFeatures>().Instance.Game_TeamAutoJoin = -1;
    match = game.Start("scrapyard");
    game.Run(60);
    EXPECT_EQ(match->World().Players->UserTeam(), 0);
    EXPECT_EQ(match->Runner().MirroredFrames(), match->World().Frame());
}

// A match that cannot start is taken away whole, whatever fails: half of one would only do harm, as
// its parts have no services.
TEST(Match, OneThatCannotStartLeavesNothingBehind) {
    // Fails at two different moments. OnScene puts a factory that throws into the container of the
    // new scene, so the error comes out when that service is made. OnScreen throws from within the
    // dispatch of a signal, when the screen changes.
    struct Fault : Live {
        void OnScene(Container& scope) {
            scope.BindSingle<GameFeatures>(
                [](Container&) -> std::unique_ptr<GameFeatures> { throw Error("Broken data."); });
        }
        void OnScreen(const ScreenInfo&) { throw Error("Broken data."); }
    } fault;
    Game game;
    CapturedLog log;
    auto& screens = game.Get<ScreenChangedSignal>();
    for (const bool isEarly : {true, false}) {
        if (isEarly) {
            game.scopes.SceneLoadedExtraLoaders.Add(Bind<&Fault::OnScene>(&fault));
        } else {
            screens.Add(Bind<&Fault::OnScreen>(&fault));
        }
        // The error must not leave Enter as an exception: the caller gets false, the log gets the
        // message, and the game has to go on running for another second.
        EXPECT_FALSE(game.Enter("scrapyard", false));
        game.Run(1);
        EXPECT_NE(log.Take().find("Broken data."), std::string::npos);
    }
    // Only the handler of the signal is taken away here, and yet the next Enter has to succeed.
    // The test thus counts on an extra loader being used for one scene and not for those after it.
    screens.RemoveAll();
    EXPECT_TRUE(game.Enter("scrapyard", false));
    game.Run(3);
}

// The user sees the winners, and not the match from behind them.
TEST(Match, AHeroStageThatIsLeavingTakesNoPicture) {
    Game game;
    LevelScene* match = game.Start("scrapyard");
    game.Run(8);
    match->World().Players->UserWantsToChangeClass = true;
    game.Run(1);
    auto* menu = game.engine.scenes.FindFirst<InGameChooseClassMenu>();
    ASSERT_TRUE(menu);
    // The camera of the match sits on the same object as its FollowCam. It is off while the menu
    // shows its own stage.
    auto* own = game.engine.scenes.FindFirst<FollowCam>()->Object().Get<Camera>();
    EXPECT_FALSE(own->Enabled());
    // No time passes between leaving the menu and giving the picture to the new camera. The stage
    // of the heroes is therefore still on its way out when the picture gets a new owner, and must
    // not hand it back to the camera of the match once it is gone.
    menu->exitButton->OnClick({});
    SceneObject& stage = game.engine.Create("stage");
    const auto taken = own->Object().Get<FollowCam>()->GivePictureTo(stage.Add<Camera>());
    game.Run(2);
    EXPECT_FALSE(game.engine.scenes.FindFirst<InGameChooseClassPoses>());
    EXPECT_FALSE(own->Enabled());
    EXPECT_EQ(game.engine.stage.MainCamera(), stage.Get<Camera>());
}

TEST(Match, IsCoveredFromItsFirstPictureOnUntilItIsReady) {
    Game game;
    LevelScene* match = game.Start("scrapyard");
    const GameRootUI& ui = match->Services().Get<GameRootUI>();
    // A single frame is run, because the cover has to be opaque in the very first picture. Any
    // longer wait would miss a flash of the unfinished match.
    game.engine.RunFrame(1 / 60.0);
    const auto* cover = ui.TransitionLayer().FindFirst<UiImage>();
    ASSERT_TRUE(cover);
    EXPECT_EQ(cover->Alpha(), 1);
    game.Run(1.5);
    EXPECT_FALSE(ui.InteractionLocked());
}

// Notes things that are loaded while the match is shown, which makes it stutter.
struct FirstLoads : Live {
    void OnLoad(TesselAssetLoader&, const ScenoAsset& asset) {
        const bool isOnSheet = asset.id.starts_with("icons/");  // with all others
        // The insert has to stay first in this condition. It also notes what is loaded under the
        // cover, so that loading the same thing again later is not taken for a first time.
        if (known.insert(asset.id).second && isShown && !isOnSheet) late.push_back(asset.id);
    }
    std::set<std::string> known;
    std::vector<std::string> late;
    bool isShown = false;
};

TEST(Match, HasLoadedEverythingBeforeItIsShown) {
    const PackedResources resources;
    std::vector<std::string> levels;
    {
        // The config is needed just for the ids, which are copied, and is gone before the first
        // Game is made.
        Config config(resources);
        for (const auto& level : config.Game.Data().levels) levels.push_back(level->id);
    }
    for (const std::string& level : levels) {
        // Each level gets a new Game and a new list, or what one level had loaded would hide what
        // the next one loads too late. The list is declared first so that it outlives the game
        // that reports to it.
        FirstLoads loads;
        Game game;
        game.scopes.App()->Get<RootAssetsLoader>().OnBeforeLoad.Add(
            Bind<&FirstLoads::OnLoad>(&loads));
        const LevelScene* match = game.Start(level);
        const SceneObject& covers = game.Ui().TransitionLayer();
        // Gives the cover time to appear. The loop below ends as soon as the layer is empty, so it
        // would be over at once if it came too early.
        game.Run(0.1);
        // Waits at most 600 / 60 = 10 seconds. Going by single frames means that the minute of
        // watching begins right when the last cover is gone.
        for (int i = 0; i < 600 && !covers.Children().empty(); ++i) game.engine.RunFrame(1 / 60.0);
        EXPECT_TRUE(covers.Children().empty());
        loads.isShown = true;
        game.Run(60);
        EXPECT_TRUE(match);
        EXPECT_EQ(loads.late, std::vector<std::string>()) << level;
    }
}

TEST(Match, KeysAndMouseMoveTheHeroAndFire) {
    Game game;
    LevelScene* match = game.Start("scrapyard");
    game.Run(8);
    const Entity& hero = *match->World().Players->UserEntity();
    const FVector start = hero.Position();
    game.Hold(Key::D, true);
    // The predicted position is what the player sees, and it has to react within 0.06 seconds. The
    // position in the match follows later, which is why the two are checked one after the other
    // with different waits.
    const FVector seen = hero.Positioning->ViewPredictedPosition;
    game.Run(0.06);
    EXPECT_GT(hero.Positioning->ViewPredictedPosition.X(), seen.X());  // at once
    game.Run(0.2);  // two frames of the match and their way there and back
    EXPECT_GT(hero.Position().X(), start.X());

    // The key stays down from here to the end, so the speed below is compared between walking and
    // walking while aiming, and not with standing still.
    const FixedNumber walking = hero.Positioning->Speed();
    const glm::vec2 aim(900, 360);
    game.Point(WindowEvent::Kind::PointerMove, aim);
    game.Point(WindowEvent::Kind::PointerDown, aim);
    EXPECT_GT(ShotsOf(hero, game), 0);
    EXPECT_EQ(hero.Abilities->ActiveAimingWeapon(), WeaponTypeAssignment::Primary) << "all see it";
    EXPECT_LT(hero.Positioning->Speed(), walking) << "he watches his aim";
    game.Point(WindowEvent::Kind::PointerUp, aim);
    game.Run(0.5);
    EXPECT_EQ(hero.Abilities->ActiveAimingWeapon(), WeaponTypeAssignment::None);
}

TEST(Match, AClickOnTheHudIsNoShot) {
    Game game;
    LevelScene* match = game.Start("scrapyard");
    game.Run(8);
    const Entity& hero = *match->World().Players->UserEntity();
    // A fixed pixel on the button that opens the choice of a hero. If the HUD is laid out anew,
    // this has to move with it, or the release below opens nothing.
    const glm::vec2 changeHero(100, 40);
    game.Point(WindowEvent::Kind::PointerDown, changeHero);
    // The pointer is held down for the 1.5 seconds of the count. Neither a shot nor the menu may
    // come of that, as the button answers to the release.
    EXPECT_EQ(ShotsOf(hero, game), 0);
    // Looks for the menu anew each time, since it is made when it opens and gone when it closes.
    const auto isChoosing = [&] {
        const SceneObject& hud = match->Services().Get<GameRootUI>().HudLayer();
        return hud.FindFirst<InGameChooseClassMenu>() != nullptr;
    };
    EXPECT_FALSE(isChoosing());
    game.Point(WindowEvent::Kind::PointerUp, changeHero);
    game.Run(0.1);
    EXPECT_TRUE(isChoosing());
    game.Run(0.3);  // the camera is on its way

    const WorldView& view = match->Services().Get<WorldView>();
    EXPECT_FALSE(view.Playing()) << "the stage takes the place of the match";
    game.Hold(Key::Escape, true);
    game.Run(1);
    EXPECT_FALSE(isChoosing()) << "who has a hero keeps him";
    EXPECT_TRUE(view.Playing());
    // The address is compared and not the kind of hero, so a new entity of the same kind would
    // fail here.
    EXPECT_EQ(match->World().Players->UserEntity(), &hero);
}

TEST(Match, WhoChoosesTheSameHeroKeepsHim) {
    Game game;
    LevelScene* match = game.Start("scrapyard");
    game.Run(8);
    const WorldPlayers& players = *match->World().Players;
    const Ref<Entity> hero = players.UserEntity();
    // Opens the menu by its flag and picks by number. The key is never let go, which does no harm
    // as the two calls below never use the same one.
    const auto choose = [&](Key number) {
        match->World().Players->UserWantsToChangeClass = true;
        game.Run(0.1);
        game.Hold(number, true);
        game.Run(1);
        const SceneObject& hud = match->Services().Get<GameRootUI>().HudLayer();
        EXPECT_FALSE(hud.FindFirst<InGameChooseClassMenu>());
    };
    const auto heroes = HeroesByNumber(match->World(), game.config.Game);
    // The position counts from 0 and the keys from 1: a hero at position 2 is taken with Digit1 +
    // 2, which is Digit3. This needs the digits to follow one another in Key.
    const auto own = std::ranges::find(heroes, &hero->Template) - heroes.begin();
    choose(static_cast<Key>(static_cast<int>(Key::Digit1) + own));
    EXPECT_EQ(players.UserEntity(), hero.Get());
    // Picks a number that is surely not his own: Digit1 if he has the second hero, and Digit2 for
    // all others.
    choose(own == 1 ? Key::Digit1 : Key::Digit2);
    EXPECT_NE(players.UserEntity(), hero.Get());
}

// A player who changes his mind waits for whom he chose last, and reads so.
TEST(Match, WhoChangesHisMindAtOnceIsToldThatItTakesAMoment) {
    Game game;
    LevelScene* match = game.Start("scrapyard", false);
    game.Run(8);
    const WorldPlayers& players = *match->World().Players;
    const auto heroes = HeroesByNumber(match->World(), game.config.Game);
    // No menu is opened here: the number alone changes the hero during play. The key is let go
    // again, so that each choice is a press of its own.
    const auto choose = [&](Key number) {
        game.Hold(number, true);
        game.Hold(number, false);
        game.Run(1);
    };
    // The first choice has to be a real change, or the second one would not be made to wait. Who
    // plays heroes[0] takes Digit2 and gets heroes[1], and anybody else takes Digit1 and gets
    // heroes[0]. Digit3 is then another hero in both cases.
    const bool isFirst = &players.UserEntity()->Template == heroes[0];
    choose(isFirst ? Key::Digit2 : Key::Digit1);
    EXPECT_EQ(&players.UserEntity()->Template, heroes[isFirst ? 1 : 0]);
    EXPECT_FALSE(game.Find<FullTextOverlay>());
    choose(Key::Digit3);
    const auto* text = game.Find<FullTextOverlay>();
    ASSERT_TRUE(text);
    EXPECT_EQ(text->textTxt->Text(), heroes[2]->name + " comes in a moment. Wait at home!");
    EXPECT_TRUE(game.RunUntil([&] { return &players.UserEntity()->Template == heroes[2]; }, 5));
    // The hero is there before the text is gone, so the overlay gets another moment. The old
    // pointer to it must not be used any more.
    game.Run(0.1);
    EXPECT_FALSE(game.Find<FullTextOverlay>()) << "he is there";
}

TEST(Match, ALostConnectionDoesNotCoverTheChoiceOfAHero) {
    Game game;
    LevelScene* match = game.Start("scrapyard", false);
    game.Run(8);
    const GameRootUI& ui = game.Ui();
    auto& delays = game.Matchmaking().FrameSync()->DebugDelays;
    // A delay of 9 is longer than the 8.5 that are run, so no frame arrives in that time. Setting
    // it back to 0 lets them in again.
    delays.receive = 9;
    game.Run(8.5);
    EXPECT_TRUE(ui.InteractionLocked()) << "nothing comes any more";
    delays.receive = 0;
    // The wish to choose comes before the match has caught up. Both the menu and the lock
    // therefore meet within the next two seconds, and the lock has to give way.
    match->World().Players->UserWantsToChangeClass = true;
    game.Run(2);
    EXPECT_TRUE(ui.HudLayer().FindFirst<InGameChooseClassMenu>());
    EXPECT_FALSE(ui.InteractionLocked());
}

// The numbers of heroes are the same when the player got them in another order.
TEST(Match, AHeroHasTheSameNumberOnTheKeyboardAsInTheMenu) {
    Game game;
    LevelScene* match = game.Start("scrapyard");
    game.Run(8);
    const WorldPlayers& players = *match->World().Players;
    const auto heroes = HeroesByNumber(match->World(), game.config.Game);
    ASSERT_GT(heroes.size(), 3u);
    const Ref<Entity> before = players.UserEntity();
    // The key has to mean another hero than the present one. If he is heroes[3], Digit3 has to
    // bring heroes[2]; otherwise Digit4 has to bring heroes[3].
    const bool isFourth = &before->Template == heroes[3];
    game.Hold(isFourth ? Key::Digit3 : Key::Digit4, true);
    // Two waits of up to 100 * 0.2 = 20 seconds each. The first ends when the old hero is gone,
    // and the user may have none at that moment, so the second one waits for the new hero.
    for (int i = 0; i < 100 && players.UserEntity() == before.Get(); ++i) game.Run(0.2);
    for (int i = 0; i < 100 && !players.UserEntity(); ++i) game.Run(0.2);
    ASSERT_TRUE(players.UserEntity());
    EXPECT_EQ(&players.UserEntity()->Template, heroes[isFourth ? 2 : 3]);
}

TEST(Match, OneCountdownIsEnough) {
    Game game;
    // The replay of a death is switched off before the match starts, so that the countdown is what
    // follows when the hero falls.
    game.scopes.App()->Get<GameFeatures>().Instance.Game_DeathReplay = false;
    LevelScene* match = game.Start("scrapyard");
    game.Run(8);
    WorldPlayers& players = *match->World().Players;
    const SceneObject& hud = match->Services().Get<GameRootUI>().HudLayer();
    const auto count = [&] {
        std::vector<SpawningInSecsHud*> all;
        hud.FindAll(all);
        return all.size();
    };
    // Waits up to 600 * 0.2 = 120 seconds for the hero to fall or return. The ASSERT leaves only
    // this lambda and not the test, so the counts after it are still made. The last 0.1 seconds
    // let the HUD follow the world.
    const auto waitFor = [&](bool isAlive) {
        const WorldPlayer& user = *players.User();
        for (int i = 0; i < 600 && user.HasActiveEntity() != isAlive; ++i) game.Run(0.2);
        ASSERT_EQ(user.HasActiveEntity(), isAlive);
        game.Run(0.1);
    };
    for (int life = 0; life < 2; ++life) {  // also when the same hero falls again
        waitFor(true);
        EXPECT_EQ(count(), 0u);
        waitFor(false);
        EXPECT_EQ(count(), 1u);
    }
    // The hero is still down here, after the second round of the loop. Opening and closing the
    // menu in that state must leave one countdown, neither none nor a second one beside the first.
    players.UserWantsToChangeClass = true;
    game.Run(0.1);
    EXPECT_TRUE(hud.FindFirst<InGameChooseClassMenu>());
    game.Hold(Key::Digit2, true);
    game.Run(1);
    EXPECT_FALSE(hud.FindFirst<InGameChooseClassMenu>());
    EXPECT_EQ(count(), 1u);
}

TEST(Match, ThumbsMoveTheHeroAndFireWhenTheyLeaveAnAim) {
    Game game;
    LevelScene* match = game.Start("scrapyard");
    game.Run(8);
    const Entity& hero = *match->World().Players->UserEntity();
    const FVector start = hero.Position();
    const auto touch = [&](WindowEvent::Kind kind, int64_t finger, glm::vec2 position) {
        game.Point(kind, position, WindowEvent::kFirstFinger + finger);
        game.Run(0.1);
    };
    using enum WindowEvent::Kind;
    touch(PointerDown, 0, {200, 200});
    // The left thumb moves 80 pixels to the right of where it came down, and is never lifted
    // again. The hero thus keeps walking while the other thumb aims.
    touch(PointerMove, 0, {280, 200});
    game.Run(0.3);
    EXPECT_GT(hero.Position().X(), start.X());

    // He shoots back to where he came from, as a wall may be ahead.
    touch(PointerDown, 1, {1000, 300});
    // 80 pixels away from where the thumb came down is an aim. Going back to 999 leaves a single
    // pixel, so lifting it there gives the shot up, while lifting it at 920 further below fires.
    touch(PointerMove, 1, {920, 300});
    game.Run(0.4);
    touch(PointerMove, 1, {999, 300});  // thought better of it
    game.Run(0.1);
    touch(PointerUp, 1, {999, 300});
    EXPECT_EQ(ShotsOf(hero, game), 0);

    touch(PointerDown, 1, {1000, 300});
    touch(PointerMove, 1, {920, 300});
    game.Run(0.4);
    touch(PointerUp, 1, {920, 300});
    EXPECT_GT(ShotsOf(hero, game), 0);
}

// The camera leads only for thumbs: nothing may slide below a pointer.
TEST(Match, TheCameraLeadsAWalkingHeroForThumbs) {
    Game game;
    LevelScene* match = game.Start("scrapyard");
    game.Run(8);
    const Entity& hero = *match->World().Players->UserEntity();
    // How far the camera is to the right of the hero, in units of the world. It is measured from
    // the predicted position, as that is where he is drawn.
    const auto ahead = [&] {
        const auto eye = game.engine.stage.MainCamera()->Object().transform.Position();
        return eye.x - hero.Positioning->ViewPredictedPosition.X().FloatValue();
    };
    EXPECT_NEAR(ahead(), 0, 0.1);
    EXPECT_TRUE(game.engine.audio.listener);
    game.Hold(Key::D, true);
    game.Run(1.5);
    EXPECT_NEAR(ahead(), 0, 0.1);
    game.Hold(Key::D, false);
    game.Run(0.5);
    constexpr int64_t kThumb = WindowEvent::kFirstFinger;
    game.Point(WindowEvent::Kind::PointerDown, {200, 200}, kThumb);
    // One frame between the touch and the move, so that the thumb has come down at its first place
    // before it is dragged from there.
    game.Frame();
    game.Point(WindowEvent::Kind::PointerMove, {260, 200}, kThumb);
    game.Run(1.5);
    EXPECT_GT(ahead(), 1);
}

// Counts how often a signal was heard. The tests ask for the exact number, so a signal that is
// sent twice fails just as one that is not sent.
struct Asked : Live {
    int count = 0;
    void Hear() { ++count; }
};

TEST(Match, LeadsOverItsResultAndTheEndingScreenIntoTheNextOne) {
    Game game;
    LevelScene* match = game.Start("scrapyard");
    // Gives the match up to 600 * 0.5 = 300 seconds to end by itself. The time scale is looked at
    // right afterwards, as it is back at 1 some seconds later.
    for (int i = 0; i < 600 && !match->World().HasEnded(); ++i) game.Run(0.5);
    game.Run(0.1);
    EXPECT_LT(game.engine.time.Scale(), 0.1f) << "everything nearly stands still";
    const GameRootUI& ui = match->Services().Get<GameRootUI>();
    game.Run(1.5);
    EXPECT_TRUE(ui.DialogLayer().FindFirst<RoundEndedDialog>());
    game.Run(4);
    EXPECT_FALSE(ui.DialogLayer().FindFirst<RoundEndedDialog>());
    EXPECT_EQ(game.engine.time.Scale(), 1);

    const auto* ending = ui.HudLayer().FindFirst<RoundEndingScreen>();
    ASSERT_TRUE(ending);
    Asked next;
    game.Get<NextMatchSignal>().Add(Bind<&Asked::Hear>(&next));
    // The place of the button is used as a pixel for a real pointer. Unlike a direct call of its
    // handler, this also fails when something lies above the button.
    const glm::vec2 button = ending->nextButton->Object().transform.Position();
    for (const auto kind : {WindowEvent::Kind::PointerDown, WindowEvent::Kind::PointerUp}) {
        game.Point(kind, button);
        game.Run(0.1);
    }
    EXPECT_EQ(next.count, 1);

    match = game.Start("clockworks");
    game.Run(8);
    // The UI was looked up through the first match and is read during the second one, so it has to
    // outlive the match that it was taken from.
    EXPECT_FALSE(ui.HudLayer().FindFirst<RoundEndingScreen>());
    EXPECT_TRUE(match->World().Players->User()->HasActiveEntity());
}

TEST(Match, LeavesNothingOfItsHudOverTheResult) {
    Game game;
    const auto& ui = game.Get<GameRootUI>();
    for (const char* level : {"clockworks", "long-rail", "millpond", "ring", "hold-the-flag"}) {
        const GameWorld& world = game.Start(level, false)->World();
        // Waits at most 1500 * 0.2 = 300 seconds. The check of HasEnded below tells a match that
        // took too long from one that left something behind.
        for (int i = 0; i < 1500 && !world.HasEnded(); ++i) game.Run(0.2);
        game.Run(0.2);
        EXPECT_TRUE(world.HasEnded()) << level;
        // A part of the HUD may still exist after the end as long as it is not active. The path in
        // the message tells which one was left.
        for (const SceneObject* left : ui.HudLayer().Children()) {
            EXPECT_FALSE(left->Active()) << GetHierarchicalPath(*left) << " in " << level;
        }
    }
}

TEST(Match, AReplayEndsInTheMenu) {
    const TemporaryFolder folder;
    Game game;
    LevelScene* match = game.Start("scrapyard");
    // Has to be set before the match is played, as the file is read back once it has ended.
    match->Runner().ReplayFile = folder / "replay";
    // Takes the variable match by reference, so after Show the same lambda plays the replay. It
    // returns the whole result as bytes, which makes the comparison below cover everything that is
    // written of it.
    const auto playToTheEnd = [&] {
        for (int i = 0; i < 600 && !match->World().HasEnded(); ++i) game.Run(0.5);
        game.Run(0.1);
        return match->World().EndResult()->ToBytes();
    };
    const std::vector<uint8_t> result = playToTheEnd();
    Asked menu;
    game.Get<LoadMainMenuSignal>().Add(Bind<&Asked::Hear>(&menu));

    std::ifstream file(folder / "replay", std::ios::binary);
    const std::vector<uint8_t> bytes(std::istreambuf_iterator<char>(file), {});
    const Box<WorldSetupTO> replay = FromBytes<WorldSetupTO>(bytes, &game.config.Root);
    // Shows a copy, as the setup that was read is used once more for the replay that is cut in
    // half.
    match = game.Show(std::make_shared<const WorldSetupTO>(*replay));
    game.Run(15);
    EXPECT_TRUE(match->World().Players->UserEntity());
    EXPECT_FALSE(game.engine.scenes.FindFirst<ButtonsControlUI>()) << "he only watches himself";
    EXPECT_EQ(playToTheEnd(), result);
    game.Run(2);
    EXPECT_TRUE(game.Find<RoundEndedDialog>()) << "he wants to know how it ended";
    game.Run(3);
    EXPECT_EQ(menu.count, 1);

    // A replay that was cut off is shown, too, and that is logged.
    const CapturedLog log;
    auto half = std::make_shared<WorldSetupTO>(*replay);
    half->recording->resize(half->recording->size() / 2);
    match = game.Show(half);
    game.Run(10);
    WorldPlayer& user = *match->World().Players->User();
    // Takes the user out of his team and puts him back while the recording is shown. Together with
    // the flag below this asks for the choice of a hero, which a replay must not offer.
    for (const int team : {0, 1}) {  // he had lost his place and come back
        match->World().Players->ForceSetTeam(user, team);
        game.Run(0.2);
    }
    user.HeroWaitingToChoose = true;
    game.Run(1);
    EXPECT_FALSE(game.Find<InGameChooseClassMenu>()) << "what he plays was settled then";
    for (int i = 0; i < 600 && !match->World().HasEnded(); ++i) game.Run(0.5);
    EXPECT_TRUE(match->World().HasEnded());
    game.Run(5);
    // The count goes on from the first replay, so 2 means that this one led to the menu once as
    // well.
    EXPECT_EQ(menu.count, 2);
}

// The last frame may come between the making of the controls and their start.
struct EndsWithTheHero : Live {
    // Ends the world from within the signal that tells of a new view, and only for the user's own
    // hero. The rest of that frame then has to cope with a match that is over.
    void OnViewAdded(EntityView& view) {
        GameWorld& world = *view.GetEntity()->World;
        if (view.GetEntity() == world.Players->UserEntity()) world.End();
    }
};

TEST(Match, MayEndInTheMomentInWhichTheHeroAppears) {
    const CapturedLog log;  // the world that mirrors it goes on
    Game game;
    LevelScene* match = game.Start("scrapyard");
    EndsWithTheHero end;
    // Bound before any time has passed since the start, so that the view of the hero cannot have
    // been added unheard.
    match->Services().Get<WorldView>().Added.Add(Bind<&EndsWithTheHero::OnViewAdded>(&end));
    game.Run(3);
    EXPECT_TRUE(match->World().HasEnded());
}

TEST(Match, WhoWasAwayWhenItBeganPlaysAllTheSame) {
    Game game;
    LevelScene* match = game.Start("scrapyard");
    // No time passes between the two calls, and none has since the start. The match has to get its
    // hero although it was paused before he came.
    match->Runner().OnFramesPaused();
    match->Runner().OnFramesCaughtUpToLive();
    game.Run(3);
    EXPECT_TRUE(match->Services().Get<WorldScenoHooks>().UserEntityView());
}

TEST(Match, WhoIsAwayForAMomentHasNothingTwice) {
    Game game;
    LevelScene* match = game.Start("scrapyard", false);
    game.Run(8);
    match->Runner().OnFramesPaused();
    match->Runner().OnFramesResumed();
    game.Run(1);
    std::set<std::string> seen;
    for (const SceneObject* part : game.Ui().HudLayer().Children()) {
        // The insert fails for a name that is already in the set, which is how a part that was
        // made a second time after the pause shows up.
        EXPECT_TRUE(seen.insert(part->name).second) << part->name;
    }
    EXPECT_TRUE(seen.contains("screen_effects"));
}

TEST(Match, WhoComesBackAfterItSeesItsEnd) {
    const CapturedLog log;  // the world that mirrors it goes on
    Game game;
    LevelScene* match = game.Start("scrapyard");
    game.Run(8);
    match->World().End();
    game.Run(0.1);
    match->Runner().OnFramesPaused();
    game.Run(1);
    // The views are taken down during the pause even though the match is over, and the resume has
    // to build them again from a world that stands still.
    EXPECT_FALSE(match->Services().Get<WorldScenoHooks>().UserEntityView());
    match->Runner().OnFramesResumed();
    game.Run(1);
    EXPECT_TRUE(match->Services().Get<WorldScenoHooks>().UserEntityView());
}

// A player who cannot come back has no result, or leaving while ahead would pay.
TEST(Match, WhoCannotComeBackHasNoResult) {
    Game game;
    LevelScene* match = game.Start("scrapyard");
    game.Run(3);
    match->Runner().OnFramesPaused();
    match->Runner().OnFramesResumeFailed(false);
    game.Run(1);
    // The match must not count as ended, since an end would bring a result. The player gets a
    // dialog, and the lock has to be off or he could not answer it.
    EXPECT_FALSE(match->World().HasEnded());
    const GameRootUI& ui = match->Services().Get<GameRootUI>();
    EXPECT_TRUE(ui.DialogLayer().FindFirst<BasicDialog>());
    EXPECT_FALSE(ui.InteractionLocked());
}

TEST(Match, WaitsForAWindowThatIsAway) {
    Game game;
    LevelScene* match = game.Start("scrapyard");
    game.Run(8);
    const int frame = match->World().Frame();
    game.engine.input.incoming.push_back({.kind = WindowEvent::Kind::Paused});
    game.Run(30);
    EXPECT_LE(match->World().Frame(), frame + 1);
    game.engine.input.incoming.push_back({.kind = WindowEvent::Kind::Resumed});
    game.Run(0.5);
    EXPECT_FALSE(match->Services().Get<GameRootUI>().InteractionLocked());
    game.Run(1.5);
    // About 2 seconds have passed since the window came back, which is 30 frames at 15 a second.
    // Making up for the 30 seconds away would have added some 450 more.
    EXPECT_NEAR(match->World().Frame(), frame + 30, 3) << "nothing is made up for";
}

TEST(Match, WaitsAlsoForWhoWentAwayWhileItWasLoading) {
    Game game;
    // The window goes away before the match exists, so the match has to ask for that state when it
    // starts and cannot wait for the event.
    game.engine.input.incoming.push_back({.kind = WindowEvent::Kind::Paused});
    game.Run(0.1);
    LevelScene* match = game.Start("scrapyard");
    game.Run(10);
    EXPECT_LE(match->World().Frame(), 1);
    game.engine.input.incoming.push_back({.kind = WindowEvent::Kind::Resumed});
    game.Run(8);
    EXPECT_TRUE(match->World().Players->UserEntity());
}

TEST(Match, ARecordingTakesAsLongAsTheMatchDid) {
    Game game;
    LevelScene* match = game.Start("scrapyard");
    game.Run(20);
    const auto recorded = std::make_shared<WorldSetupTO>(match->World().Setup.SetupTO);
    // The recording is fetched while the first match still runs, as Show puts another one in its
    // place. Its 20 seconds are more than the 10 that are played back, so it does not run out
    // during the measurement.
    recorded->recording = match->World().FindComponent<WorldIORecorder>()->Recording().GetBytes(0);
    match = game.Show(recorded);
    // Runs 600 single frames of 1/60 second, which are 10 seconds, as a real window would. The
    // match has longer frames of its own, and the number of those has to fit the same 10 seconds.
    for (int i = 0; i < 10 * 60; ++i) game.engine.RunFrame(1 / 60.0);
    EXPECT_NEAR(match->World().Frame(), 10 / match->World().SecondsPerFrame().FloatValue(), 3);
}

TEST(Match, OfEqualSeedsIsTheSameMatch) {
    const PackedResources resources;
    Config config(resources);
    const std::string first = PlayHeadless(config, "scrapyard", 11);
    EXPECT_EQ(PlayHeadless(config, "scrapyard", 11), first);
    // Another seed has to give another match. Otherwise the equality above would also hold for a
    // text that says nothing about what happened.
    EXPECT_NE(PlayHeadless(config, "scrapyard", 12), first);
}

}  // namespace
}  // namespace grindle
