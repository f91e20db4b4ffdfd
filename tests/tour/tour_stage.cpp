/*
 * Sets up a whole game for the tour tests and drives it frame by frame. SignIn fills the profile
 * of the current session, Show puts a prototype on its HUD, and Play starts a match and waits for
 * it by running frames. Time passes through Run, which also paints when a painter is set. Clear
 * ends the session and lets what is left fade out.
 */
#include "tour/tour_stage.h"

#include <cmath>

#include "app/signals/scene_signals.h"
#include "config/meta/arenas.h"
#include "config/meta/cards.h"
#include "config/meta/tutorials.h"
#include "engine/render/stage/camera.h"
#include "gameui/dialogs/error_dialog.h"
#include "gameui/guidance/tutorial_tryptic_dialog.h"
#include "match/level_scene.h"
#include "match/runtime/world_sceno_runner.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewarding_group.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/profile/player_tutorial.h"
#include "net/backend/rpc/rpc_services.h"

namespace grindle {

void FinishTutorial(PlayerProfile& profile) {
    for (const auto& step : profile.Config().tutorialSteps) {
        profile.Tutorial.MarkStepFinished(step.Get());
    }
}

TourStage::TourStage(glm::ivec2 size) {
    engine.stage.screen.size = size;
    engine.Create("camera").Add<Camera>().background = Colour::Hex(0x39406B);
}

SceneObject& TourStage::Show(std::string_view prototype, SceneObject* parent) {
    const SceneObject* found = program.prototypes.Find(prototype);
    if (!found) throw Error("There is no prototype " + std::string(prototype) + ".");
    if (!parent) parent = &Ui().GameUi().HudLayer();
    return engine.Instantiate(*found, parent, &Session());
}

// With None the profile keeps what EnsureLoaded gave it, save for the finished tutorial. Ordinary
// adds a short name, the cards with ids up to 3 and the arenas whose ordering is below 2. Most
// takes each card and arena of the config.
PlayerProfile& TourStage::SignIn(TourData data) {
    auto& user = Session().Get<UserProfile>();
    user.EnsureLoaded({});
    PlayerProfile& profile = user.Profile;
    FinishTutorial(profile);
    if (data == TourData::None) return profile;
    const bool hasAll = data == TourData::Most;
    profile.SetName(hasAll ? "WWWWWWWWWWWWWWWW" : "Fox");
    profile.Monies.Set(1u, hasAll ? 9'999'999 : 1230);
    profile.Monies.Set(2u, hasAll ? 99'999 : 34);
    profile.Monies.SetTrophies(hasAll ? 4321 : 260);
    for (const auto* card : profile.ConfigCache().AllCharacterCards) {
        if (hasAll || card->id <= 3) profile.CharacterCards.Add(card, hasAll ? 500 : 5);
    }
    for (const auto* arena : profile.ConfigCache().SortedArenas) {
        if (hasAll || arena->ordering < 2) profile.Arenas.UnlockArena(*arena);
    }
    if (hasAll) profile.Arenas.DebugSetAllChest();
    return profile;
}

LevelScene& TourStage::Play(const std::string& level, int seed) {
    SignIn(TourData::Most);
    const LevelTemplate* known = program.config.Game.Data().GetLevelById(level);
    Session().Get<LoadLevelSignal>().Dispatch(LoginMode::Offline,
                                              {.levelTemplate = known, .seed = seed}, nullptr);
    LevelScene* match = nullptr;
    // The match appears some frames after the signal, so it is polled for: at most 200 times 0.1
    // s, which is 20 s of game time.
    for (int tries = 0; !match && tries < 200; ++tries) {
        Run(0.1);
        match = engine.scenes.FindFirst<LevelScene>();
        auto* page = engine.scenes.FindFirst<TutorialTrypticDialog>();
        if (page) page->CloseImmediate();  // he has read what it is about
    }
    if (!match) throw Error("The level " + level + " does not start.");
    // A hero is chosen before the player is asked.
    WorldScenoRunner& player = match->Player();
    const auto& heroes = player.Characters();
    // The hero follows from level and seed, so a run can be repeated: "scrapyard" has 9 letters,
    // and with seed 1 and 4 heroes it takes index 10 % 4 = 2.
    player.Want(*heroes[(level.size() + static_cast<size_t>(seed)) % heroes.size()]);
    return *match;
}

void TourStage::Run(double seconds) {
    constexpr double kFrame = 1 / 60.0;
    // Rounds to whole frames: 0.5 s makes 30, and less than half a frame makes none.
    for (int i = 0; i < std::lround(seconds / kFrame); ++i) {
        engine.RunFrame(kFrame);
        if (painter) painter->DrawOrdered(engine.stage, static_cast<float>(engine.time.game));
    }
}

void TourStage::Clear() {
    GameRootUI& root = Ui().GameUi();
    // What a row holds is let go first, while its session still runs.
    held.clear();
    program.scopes.StopSession();
    root.RemoveLayerElements(false);
    // Error dialogs stand among the lasting objects, so they are destroyed one by one here.
    for (SceneObject* object : engine.scenes.Lasting().Objects()) {
        if (object->Get<ErrorDialog>()) object->Destroy();
    }
    Run(0.5);  // what fades out last
}

}  // namespace grindle
