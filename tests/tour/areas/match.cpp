/*
 * Plays offline matches up to a moment that is worth a look, from the choice of a hero to the
 * rewards. Enter signs in, builds a Match and leaves it in stage.held; Play does the same, picks
 * the first hero and lets time pass. A row then sends input, dispatches signals or changes the
 * entities of the living world. When the held Match goes, it loads the blank scene, so references
 * to the level and its world must not be used after that. The survey, and the help unless TourData
 * is Most, need no match.
 */
#include "config/ui/match.h"
#include "app/features/game_features.h"
#include "config/gameplay/emotes.h"
#include "config/meta/arenas.h"
#include "engine/render/stage/camera.h"
#include "foundation/text/qz_lang.h"
#include "gameui/root/root_ui.h"
#include "gameui/texts/full_text_ui.h"
#include "main/flow/scene_names.h"
#include "main/program/match_setup.h"
#include "match/hud/cannon/cannon_overlay.h"
#include "match/hud/choose_class/in_game_choose_class_menu.h"
#include "match/hud/level/crown_hud.h"
#include "match/hud/payload/level_hud_payload_checkpoints.h"
#include "match/level_loader.h"
#include "match/level_scene.h"
#include "match/runtime/next_match_handler.h"
#include "match/runtime/world_sceno_runner.h"
#include "meta/meta_ui.h"
#include "net/match/clients/vexa_sync_offline_input_client.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_assist_tracker.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/core/world_tasks.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_visual_hook.h"
#include "simulation/entities/world_entities.h"
#include "simulation/io/recording.h"
#include "simulation/io/world_io.h"
#include "simulation/level/achievement_tracker.h"
#include "simulation/level/level_rule_messaging.h"
#include "simulation/level/team_weapon.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "tour/match_rewards.h"
#include "tour/tour.h"
#include "worldview/replay/respawn_huds.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {
namespace {

// A match that goes when the screen has been seen, and the stage is as it was.
struct Match {
    Match(TourStage& stage, const std::string& level) : stage(stage) {
        // The result is not used: the session has to exist before the room and the level are made.
        stage.Session();
        const auto setup = MakeSetup(level, 5);
        setup->arena_id = stage.program.config.Game.Data().arenas.front()->id;
        auto& room = stage.program.Matchmaking();
        room.CreateRoom({.setup = setup, .offlineMode = true});
        // The callback takes whatever it is given and does nothing with it.
        room.FrameSync()->InitSync([](auto&&...) {});
        auto& levels = stage.program.scopes.App()->Get<LevelLoader>();
        levels.Load(levels.Prepare(setup));
        // A frame in which no time passes. It lets the loaded scene come up, so that the search
        // below finds it before the match has moved on.
        stage.engine.RunFrame(0);
        scene = stage.engine.scenes.FindFirst<LevelScene>();
    }
    ~Match() {
        // The same two steps as at the start, now for the blank scene. The camera is created after
        // the frame, when the scene has changed, so that it belongs to the new one.
        stage.engine.scenes.Load(kBlankScene);
        stage.engine.RunFrame(0);
        stage.engine.Create("camera").Add<Camera>().background = Colour::Hex(0x39406B);
    }

    TourStage& stage;
    // Weak, so a Match does not keep its scene alive. Enter may dereference it because the
    // constructor has just found it.
    Weak<LevelScene> scene;
};

// The name is changed before the match is made, so that the player enters with it. The returned
// reference is good for as long as the scene is loaded, not merely for as long as the entry is
// held.
LevelScene& Enter(TourStage& stage, TourData data, const std::string& level) {
    PlayerProfile& player = stage.SignIn(data);
    if (data == TourData::Most) player.SetName("MightyBellowsman");
    const auto match = std::make_shared<Match>(stage, level);
    stage.held.push_back(match);
    return *match->scene.Get();
}
LevelScene& Play(TourStage& stage, TourData data, const std::string& level, double seconds) {
    LevelScene& match = Enter(stage, data, level);
    // Without this wish the player would still stand before the choice of a hero, which is where
    // Enter stops. He must have at least one character.
    match.Player().Want(*match.Player().Characters()[0]);
    stage.Run(seconds);
    return match;
}

// The choice of a hero, which comes first for who enters a match.
void ChooseHero(TourStage& stage, TourData data) {
    Enter(stage, data, "clockworks");
}

// The same choice with a closer look at the hero and at his weapon.
void LookAtHero(TourStage& stage, TourData data) {
    ChooseHero(stage, data);
    stage.Run(4);
    // The button is clicked by a direct call and not by a pointer, so its place on the screen does
    // not matter. The four seconds before give the menu time to appear.
    stage.Ui().GameUi().Object().FindFirst<InGameChooseClassMenu>()->infoButton->OnClick({});
}

// A match on a phone, at the gate: all that can be pressed during a match is there.
void UseThumbs(TourStage& stage, TourData data) {
    const char* const kLevels[] = {"millpond", "clockworks", "ring"};
    Play(stage, data, kLevels[static_cast<size_t>(data)], 9);
    // The events carry the pointer of a finger and not that of a mouse. Press and release get a
    // run each; on a screen of 1200 by 600 they would be at 400, 200.
    for (const auto kind : {WindowEvent::Kind::PointerDown, WindowEvent::Kind::PointerUp}) {
        stage.engine.input.incoming.push_back({.kind = kind,
                                               .position = stage.engine.stage.screen.size / 3,
                                               .pointer = WindowEvent::kFirstFinger});
        stage.Run(0.1);
    }
}

// Heroes who express something all at once, each in his own way.
void Express(TourStage& stage, TourData data) {
    constexpr uint32_t kFirst[] = {11, 12, 31};
    const GameWorld& world = Play(stage, data, "scrapyard", 8).World();
    const auto& emotes = world.Setup.Config.emotes;
    // Finds where in the config the emotes of this row begin. The id must be there, as the
    // iterator is dereferenced below without a check.
    auto emote = std::ranges::find_if(
        emotes, [&](const auto& each) { return each->id == kFirst[static_cast<size_t>(data)]; });
    for (const Ref<Entity>& hero : world.Entities->Entities()) {
        // Entities without a character are no heroes, and the heroes of the other side stay quiet.
        if (!hero->CharacterTemplate || hero->Team() != world.Players->UserTeam()) continue;
        // The iterator moves on with each hero, so the second gets the emote after the first
        // one's. The config must have enough emotes from the first id on for all heroes of the
        // team.
        hero->Visual->EmoteDispatch.TryDispatch(**emote++);
    }
}

// What the second weapons can do to somebody: a drawn string, lightning, thorns of two kinds.
void UseSecondCard(TourStage& stage, TourData data) {
    constexpr uint32_t kCards[] = {5, 7, 8};
    // The sign-in is the same for all values of TourData; here data only chooses the card.
    LevelScene& match = Enter(stage, TourData::Most, "scrapyard");  // who has them all
    // Enter is used and not Play, because Play would wish for the first hero. This loop wishes for
    // the one whose card has the wanted id.
    for (const auto& hero : match.Player().Characters()) {
        const bool isWanted = hero->card->template_id == kCards[static_cast<size_t>(data)];
        if (isWanted) match.Player().Want(*hero);
    }
    stage.Run(16);
    const Entity* user = match.World().Players->UserEntity();
    // The first hero of the other side is set down 3 and 1 whole units away from the user, in
    // reach of what comes next. The break leaves the others where they are.
    for (const Ref<Entity>& other : match.World().Entities->Entities()) {
        if (!other->CharacterTemplate || other->Team() == user->Team()) continue;
        other->SetPosition(user->Position() + FVector::FromWhole(3, 1));
        break;
    }
    // There is no release after this press, so the button is still held when the row is seen. On a
    // screen of 1200 by 600 it would be at 800, 400.
    stage.engine.input.incoming.push_back({.kind = WindowEvent::Kind::PointerDown,
                                           .position = stage.engine.stage.screen.size * 2 / 3});
}

// Things that lie in the Scrapyard: in the cloak he is only a shape to his own side.
void WearThings(TourStage& stage, TourData data) {
    const GameWorld& world = Play(stage, data, "scrapyard", 9).World();
    // The first effect depends on data, while the second is added in all cases. Both go on the
    // same hero, one after the other, and the config must know their ids.
    for (const char* effect : {data == TourData::None ? "mirror" : "cloak", "slowed"}) {
        Entity* hero = world.Players->UserEntity();
        hero->Effects->ForceAdd(*world.Setup.Config.GetEffectById(effect), hero, nullptr, nullptr);
    }
}

// The arguments are taken by value because the routine goes on after its caller has returned; the
// Ref keeps the hero alive until then. It waits for the next frame, so the change happens while
// the world runs its tasks. He is moved before his health is set to zero, so he falls at the new
// place.
Routine Fall(Ref<Entity> hero, FVector place) {
    co_await NextFrame{};
    hero->SetPosition(place);
    hero->SetHealth(FixedNumber::Zero);
}

// A hero whose mate has fallen beside him.
void HelpUp(TourStage& stage, TourData data) {
    const GameWorld& world = Play(stage, data, "last-stand", 9).World();
    Entity* hero = world.Players->UserEntity();
    // The user himself is on his own team too, so he has to be left out by name.
    const auto isMate = [&](const Ref<Entity>& other) {
        return other->CharacterTemplate && other != hero && other->Team() == hero->Team();
    };
    const auto mate = std::ranges::find_if(world.Entities->Entities(), isMate);
    // The mate is dereferenced without a check, so the level must give the user at least one. He
    // falls one whole unit beside him.
    world.Tasks->Start(Fall(*mate, hero->Position() + FVector::FromWhole(1, 0)), nullptr);
}

// The cannon while it loads. The most that the player sees is the way there.
void FireCannon(TourStage& stage, TourData data) {
    LevelScene& match = Play(stage, data, "practice-yard", 9);
    Entity* cannon = TeamWeapon::Find(match.World(), 1);
    cannon->Abilities->UseWeapon(WeaponTypeAssignment::Primary, {}, 0);
    // With Most the weapon has been used but the overlay is not opened, so the row ends on the
    // button that leads to it.
    if (data == TourData::Most) return;
    ButtonSymbol& open = *stage.Ui().GameUi().Object().FindFirst<CannonButton>()->button;
    open.OnPress({});
    open.OnClick({});
}

// The replay of a fall: the player's hero will fall to somebody.
void SeeHisFallAgain(TourStage& stage, TourData data) {
    constexpr int kEnough = 150;
    const char* const kLevels[] = {"scrapyard", "long-rail", "ring"};
    Play(stage, data, kLevels[static_cast<size_t>(data)], 15);
    const auto isShown = [&] {
        return stage.Ui().GameUi().Object().FindFirst<LevelHudInstantReplay>();
    };
    // Nobody can say when the hero will fall, so the match runs on second by second until the
    // replay is there. With the 15 seconds of Play that is 165 at most.
    for (int i = 0; i < kEnough && !isShown(); ++i) stage.Run(1);
    // Asked again, because the loop ends in both cases: when the replay is shown and when the time
    // is up. A replay that comes in the last second still counts.
    if (!isShown()) throw Error("Nobody has beaten him.");
}

void ChooseTeam(TourStage& stage, TourData data) {
    auto& features = stage.program.scopes.App()->Get<GameFeatures>();
    // Set before Enter, so that the match starts with it. The features live in the app scope and
    // outlast the match, which is why the last line sets the value back to 0.
    features.Instance.Game_TeamAutoJoin = -1;  // looks on
    const char* const kLevels[] = {"scrapyard", "last-stand", "ring"};
    LevelScene& match = Enter(stage, data, kLevels[static_cast<size_t>(data)]);
    stage.Run(5);
    const auto& ui = *match.World().Setup.Config.uiInGame;
    match.Services().Get<RootUI>().AddPrototypeToHudFromAsset(ui.overlay->chooseTeamDialog());
    features.Instance.Game_TeamAutoJoin = 0;
}

// The recorded match of somebody else.
void Watch(TourStage& stage, TourData data) {
    const char* const kLevels[] = {"scrapyard", "long-rail", "ring"};
    const GameWorld& world = Play(stage, data, kLevels[static_cast<size_t>(data)], 25).World();
    // A copy, as the recording is added to it while the setup of the running world stays as it is.
    const auto record = std::make_shared<WorldSetupTO>(world.Setup.SetupTO);
    // The bytes must be taken before the second load, which replaces the world that recorded them.
    // The reference to that world is not used after it.
    record->recording = world.FindComponent<WorldIORecorder>()->Recording().GetBytes(0);
    // Changed between the recording and the load, so that the profile is no longer that of the
    // player in the record.
    stage.Session().Get<UserProfile>().Profile.BasicData().varnel = "somebody else";
    auto& levels = stage.program.scopes.App()->Get<LevelLoader>();
    levels.Load(levels.Prepare(record));
    stage.Run(15);
}

// Who watches reads the score alone.
void WatchTheEnd(TourStage& stage, TourData data) {
    Watch(stage, data);
    // Searched for anew, since Watch has loaded a second level and the first scene is gone.
    stage.engine.scenes.FindFirst<LevelScene>()->World().End();
}

void End(TourStage& stage, TourData data) {
    const char* const kLevels[] = {"scrapyard", "ring", "clockworks"};
    Play(stage, data, kLevels[static_cast<size_t>(data)], 20).World().End();
}

// The stage of the winners, who express something.
void Celebrate(TourStage& stage, TourData data) {
    constexpr uint32_t kEmotes[] = {12, 13, 33};
    GameWorld& world = Play(stage, data, "scrapyard", 20).World();
    world.End();
    // The winners need time to come on their stage before they can express something there.
    stage.Run(12);
    const EmoteTemplate* emote =
        world.Setup.Config.GetEmoteById(kEmotes[static_cast<size_t>(data)]);
    for (WorldPlayer* player : world.Players->ActivePlayers()) {
        // Dispatched as though the emote had come in through the world's IO, once for each active
        // player and with the same emote for all.
        world.IO->EndGameEmoteReceived.Dispatch(*player, *emote);
    }
}

// The offer to play on with those of the last match.
void GoOnTogether(TourStage& stage, TourData data) {
    // An offline client that says it is not offline and has no next room to give. To the handler
    // it looks like a room shared with others whose next match is not ready.
    struct SharedRoom : VexaSyncOfflineInputClient {
        using VexaSyncOfflineInputClient::VexaSyncOfflineInputClient;
        bool OfflineMode() const override { return false; }
        RoomPtr GetNextRoom() override { return nullptr; }
    };
    LevelScene& match = Play(stage, data, "scrapyard", 10);
    const auto room = std::make_shared<SharedRoom>(stage.Session().Get<IMatchApp>(), nullptr);
    // Held because the handler gets a bare pointer to the room below, which does not keep it
    // alive.
    stage.held.push_back(room);
    // Shares ownership of the room but points at the world. Letting it go can thus never delete
    // the world, which belongs to the level.
    const std::shared_ptr<GameWorld> world(room, &match.World());
    stage.Session().Get<NextMatchHandler>().StartedNewLevel(room.get(), world);
    // Joins after the handler has been told of the level and before the match ends, so there is
    // somebody to go on with.
    world->Players->Join(WorldPlayerTO(), 99, 2);
    match.World().End();
}

// Rewards where most players see them, between the winners and the way out.
void Reward(TourStage& stage, TourData data) {
    LevelScene& match = Play(stage, data, "scrapyard", 10);
    match.World().End();
    auto& profile = stage.Session().Get<UserProfile>().Profile;
    // Handed over right after the end and before any time passes, so the rewards are there when
    // the screens after the match ask for them.
    match.Services().Get<WorldScenoHooks>().UserRewards = RewardMatch(profile, data, 60);
}

// The trophy road, behind the buttons that lead on.
void ShowTrophies(TourStage& stage, TourData data) {
    Play(stage, data, "scrapyard", 10).World().End();
    // The end needs its time first; then the road is opened by hand, with a gain of 20 for all
    // values of TourData.
    stage.Run(10);
    stage.Session().Get<MetaUi>().ShowTrophies(140, 160);
}

// Everything that is said in big letters, at once: by the mode, by cheers, and by the rules or a
// lesson.
void HearAll(TourStage& stage, TourData data) {
    const char* const kLevels[] = {"long-rail", "ring", "learn-zones"};
    LevelScene& match = Play(stage, data, kLevels[static_cast<size_t>(data)], 12);
    GameWorld& world = match.World();
    const SceneObject& hud = stage.Ui().GameUi().HudLayer();
    // The cart and the crown are looked for in the HUD and skipped where the level has none, so
    // one function serves all three levels.
    if (const auto* cart = hud.FindFirst<LevelHudPayloadCheckpoints>()) {
        // The object is made active before its animation is started on the next line.
        cart->scoreMessageOtherTeamAnim->Object().SetActive(true);
        cart->scoreMessageOtherTeamAnim->OnTriggerSequence();
    }
    if (const auto* crown = hud.FindFirst<CrownHud>()) {
        crown->newsTxt->SetText(
            QZLang::Tran("crown-taken", Replacements{{"name", "MightyBellowsman"}}));
        crown->newsAnim->OnTriggerSequence();
    }
    world.achievementTracker->AchievementGained.Dispatch(
        *world.Players->User(), {.Message = "MightyBellowsman: on a roll!"});
    const auto& players = world.Players->ActivePlayers();
    // The player with the longest name, so that the line about the assist is as wide as it can get
    // in this match. Among equals it is the first.
    const WorldPlayer* victim = *std::ranges::max_element(
        players, {}, [](const auto* each) { return each->Name().size(); });
    world.Players->UserEntity()->AssistTracking->KillAssisted.TryDispatch(*victim->GetEntity());
    auto& texts = match.Services().Get<FullTextUI>();
    // A ruleset with this overlay is a lesson and gets the texts of one. The others must have
    // LevelRuleMessaging, which is dereferenced without a check.
    if (const ScenoAsset* lesson = world.Setup.Ruleset.objectiveCompleteOverlay()) {
        texts.ShowAs(lesson, "Take the Mill - COMPLETE!");
        texts.ShowSmall("Waiting for a free place...");
    } else {
        LevelRuleMessage message;
        message.text = "Half-time: everything is still open!";
        world.FindComponent<LevelRuleMessaging>()->MessageTriggered.Dispatch(message);
    }
}

void AskWhatHeThinks(TourStage& stage, TourData data) {
    stage.SignIn(data);
    stage.Show("hud/survey");
}

// The help with the controls, for keys and for thumbs.
void Help(TourStage& stage, TourData data) {
    if (data != TourData::Most) {
        stage.SignIn(data);
        stage.Show("lessons/help");
        return;
    }
    UseThumbs(stage, data);
    // The scope is that of the level, so the dialog finds the services of the match, and its
    // prototype comes from there as well.
    Container& scope = stage.engine.scenes.FindFirst<LevelScene>()->Services();
    stage.Ui().Dialogs().AddDialogPrototype(scope.Get<Prototypes>().Find("lessons/help"), &scope);
}

const TourArea kArea("match", {{"heroes", ChooseHero, 6},
                               {"heroes_late", ChooseHero, 12},
                               {"hero_info", LookAtHero, 1},
                               {"replay", SeeHisFallAgain, 1},
                               {"thumbs", UseThumbs},
                               {"emotes", Express, 0.5},
                               {"second_cards", UseSecondCard, 1.5},
                               {"worn", WearThings},
                               {"help_up", HelpUp, 1.4},
                               {"cannon", FireCannon, 3},
                               {"teams", ChooseTeam},
                               {"help", Help},
                               {"watched", Watch},
                               {"watched_end", WatchTheEnd, 2},
                               {"words", HearAll, 0.5},
                               {"ended", End, 14},
                               {"farewell", Celebrate, 0.6},
                               {"together", GoOnTogether, 10},
                               {"rewards", Reward, 13},
                               {"trophies", ShowTrophies, 2},
                               {"survey", AskWhatHeThinks}});

}  // namespace
}  // namespace grindle
