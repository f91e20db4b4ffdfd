// Matches, and what the player has: the entries that change a session.
#include <algorithm>

#include "analytics/session/game_analytics.h"
#include "app/config/game_config_handle.h"
#include "app/constants/app_config.h"
#include "app/signals/scene_signals.h"
#include "config/gameplay/levels.h"
#include "config/meta/arenas.h"
#include "config/meta/cards.h"
#include "config/meta/gacha.h"
#include "config/meta/tutorials.h"
#include "config/root/settings.h"
#include "config/rules/levels.h"
#include "devtools/console/wendle_console.h"
#include "devtools/leveleditor/level_editor_layout.h"
#include "devtools/leveleditor/level_editor_root.h"
#include "devtools/menus/debug_console_menus.h"
#include "devtools/menus/dev_host.h"
#include "engine/frame/engine.h"
#include "foundation/files/write_file_safely.h"
#include "gameui/boxes/open_box.h"
#include "gameui/root/root_ui.h"
#include "match/level_scene.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewarding_group.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/match/player_active_match.h"
#include "meta/profile/player_played_levels.h"
#include "meta/profile/player_tutorial.h"
#include "meta/profile/user_profile.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "simulation/core/game_world_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/world_cheats.h"

namespace grindle {

void DebugConsoleMenus::RegisterMatchMenus() {
    Add("SkipTutorial", [this] { SkipTutorial(); });
    Add("MainMenu", [this] { LeaveToMenu(); });
    Add("test/Spectate", [this] { Spectate(); });
    Add("test/EndRound", [this] {
        if (FindMatch()) EndRound();
    });
    Add("test/Replay", [this] { LoadReplay(); });
    Add("test/WorldVerboseLog", [this] {
        if (LevelScene* match = FindMatch()) match->World().DoFullWorldVerboseLog();
    });
    Add("gfx/LevelShapes", [this] { ToggleLevelShapes(); });
    Add("test/ShowGacha", [this] { ShowGacha(); });
}

void DebugConsoleMenus::ExecuteCheat(uint32_t cheat) {
    auto* match = engine_->scenes.FindFirst<LevelScene>();
    if (!match || match->World().HasEnded()) return;
    if (auto* cheats = match->World().FindComponent<WorldCheats>()) cheats->ExecuteCheat(cheat);
}

void DebugConsoleMenus::EndRound() {
    auto* match = engine_->scenes.FindFirst<LevelScene>();
    if (!match) return;
    const GameWorld& world = match->World();
    if (!world.HasEnded() && !world.Setup.SetupTO.devMode) {
        return Logger::Warn(
            "The match allows no cheats: others may join it, or it was begun without "
            "dev/DebugMode.");
    }
    if (!world.HasEnded()) return ExecuteCheat(WorldCheats::CMD_End);
    auto* loadLevel = Find<LoadLevelSignal>();
    if (!loadLevel) return;
    loadLevel->Dispatch(LoginMode::JoinRoom,
                        {.arena = world.Setup.SetupTO.arena(), .levelTemplate = &world.Setup.Level},
                        match->Services().Get<IMultiplayerMatchmaking>().CurrentRoom());
}

// Makes the player one who has learned everything, with some cards for it.
void DebugConsoleMenus::SkipTutorial() {
    constexpr int kTrophies = 200;
    constexpr int kCopies = 20;
    UserProfile* user = FindUser();
    if (!user) return;
    app_->Get<GameAnalytics>().ExecuteDisabled([&] {
        PlayerProfile& profile = user->Profile;
        const GameConfig& config = profile.Config();
        for (const auto& step : config.tutorialSteps) profile.Tutorial.MarkStepFinished(step.Get());
        profile.Monies.SetTrophies(std::max(profile.Monies.Trophies(), kTrophies));
        for (const auto& arena : config.arenas) {
            for (const LevelTemplate* level : arena->levels()) {
                if (!level->tutorialLevel()) continue;
                profile.PlayedLevels.MarkAsPlayed(*level->tutorialLevel());
            }
        }
        if (const auto* lesson = config.Settings->newPlayerIntroLevel()) {
            profile.PlayedLevels.MarkAsPlayed(*lesson);
        }
        RewardingGroup rewards(profile);  // nobody is shown these rewards
        for (const CharacterCardTemplate* card : config.metaConfig->startingCards()) {
            if (profile.CharacterCards.FindLevel(card) != 1) continue;
            profile.CharacterCards.Add(card, GetCardsRequiredToNextLevel(card->leveling(), 1));
            if (const Purchase raise = profile.CharacterCards.Upgrade(*card); raise.Give) {
                raise.Give(rewards);
            }
        }
        for (const CharacterCardTemplate* card : config.metaConfig->skipTutorailGiveCards()) {
            profile.CharacterCards.Add(card, kCopies);
        }
    });
    EndRound();
    user->MarkDirty();
    Hide();
}

void DebugConsoleMenus::LeaveToMenu() {
    UserProfile* user = FindUser();
    auto* menu = Find<LoadMainMenuSignal>();
    if (!user || !menu) return;
    user->Profile.ActiveMatch.ForgetMatch();
    if (auto* matchmaking = Find<IMultiplayerMatchmaking>()) matchmaking->Stop();
    menu->Dispatch();
    Hide();
}

void DebugConsoleMenus::Spectate() {
    const std::string& id = app_->Get<const AppConfig>().SPECTATED_ROOM;
    if (id.empty()) return Logger::Warn("GRINDLE_SPECTATED_ROOM names no room.");
    if (!FindUser()) return;
    auto room = std::make_shared<MultiplayerRoom>();
    room->id = id;
    room->maxPlayers = 1;
    if (auto* loadLevel = Find<LoadLevelSignal>())
        loadLevel->Dispatch(LoginMode::Spectate, {}, room);
    Hide();
}

void DebugConsoleMenus::LoadReplay() {
    if (!FindUser()) return;
    const auto bytes = ReadWholeFile(host_->ReplayFile);
    if (!bytes) return Logger::Warn("Replay save not found.");
    std::shared_ptr<const WorldSetupTO> setup;
    try {
        setup = std::make_shared<const WorldSetupTO>(*FromBytes<WorldSetupTO>(*bytes));
    } catch (const Error& error) {
        return Logger::Warn("The replay cannot be read:", error);
    }
    if (auto* replay = Find<LoadReplaySignal>()) replay->Dispatch(setup);
    Hide();
}

// Shows the shapes of the level editor over the match.
void DebugConsoleMenus::ToggleLevelShapes() const {
    LevelScene* match = FindMatch();
    if (!match) return;
    if (auto* shown = match->Object().FindFirst<LevelEditorRoot>())
        return shown->Object().Destroy();
    const auto* layout = GameWorldUtils::GetLayout(match->World().Setup.Level.scene());
    if (!layout) return Logger::Warn("The level has no layout.");
    WorldLayoutTemplate shapes = *layout;
    shapes.nodes.clear();
    auto& root = engine_->Create("LevelEditorRoot", &match->Object()).Add<LevelEditorRoot>();
    root.RenderInGame = true;
    LoadLayout(root, shapes);
}

void DebugConsoleMenus::ShowGacha() {
    UserProfile* user = FindUser();
    auto* ui = Find<RootUI>();
    if (!user || !ui) return;
    const GameConfig& config = user->Profile.Config();
    if (config.characterCards.size() < 2 || config.gachaBoxes.empty()) return;
    auto step = std::make_shared<RewardingCharacterCardGainedStep>();
    step->CardGained = config.characterCards[1].Get();
    step->HeroJustUnlocked = true;
    step->CardLevelBefore = 1;
    step->CardCountGained = 6;
    step->CardCountBefore = 4;
    auto rewards = std::make_shared<RewardingGroup>(user->Profile);
    rewards->Add(step);
    OpenBox(*ui, app_->Get<GameConfigHandle>(), *config.gachaBoxes[0], rewards);
    Hide();
}

}  // namespace grindle
