#include "main/flow/load_level_command.h"

#include <algorithm>

#include "analytics/analytic_event_signal.h"
#include "analytics/performance/game_performance_analytics.h"
#include "app/config/game_config_handle.h"
#include "app/errors/error_handling.h"
#include "app/features/game_features.h"
#include "app/settings/device_settings.h"
#include "app/sound/game_sounds.h"
#include "config/gameplay/levels.h"
#include "config/meta/arenas.h"
#include "config/meta/tournaments.h"
#include "config/meta/tutorials.h"
#include "config/rules/joining.h"
#include "config/rules/ui_measures.h"
#include "engine/frame/engine.h"
#include "foundation/core/enum_names.h"
#include "foundation/logging/logger.h"
#include "foundation/text/qz_lang.h"
#include "gameui/guidance/tutorial_tryptic_dialog.h"
#include "gameui/root/root_ui.h"
#include "main/flow/load_world_command.h"
#include "main/flow/scene_flow.h"
#include "match/level_scene.h"
#include "match/runtime/next_match_handler.h"
#include "menus/main/main_menu.h"
#include "meta/meta_ui.h"
#include "net/match/contract/match_app.h"
#include "net/match/matchmaking/match_player.h"
#include "simulation/core/world_setup.h"

namespace grindle {
namespace {

// A search that is given up must not find anything any more.
class Search {
  public:
    explicit Search(IMultiplayerMatchmaking& matchmaking) : matchmaking_(&matchmaking) {}
    Search(const Search&) = delete;
    ~Search() {
        if (matchmaking_) matchmaking_->Disconnect();
    }
    void Succeed() { matchmaking_ = nullptr; }

  private:
    IMultiplayerMatchmaking* matchmaking_;
};

template <class Template>
std::string IdOf(const Template* record) {
    return record ? record->id : std::string();
}

}  // namespace

void LoadLevelCommand::Inject(Container& session) {
    session.Get(engine_, gameConfig_, device_, errors_, analytics_, performance_, ui_, sounds_,
                flow_, app_, player_, matchmaking_, loadWorld_, mainMenu_, metaUi_, nextMatch_);
    features_ = &session.Get<GameFeatures>();
}

// Without services to meet others through, everything is played on this device.
bool LoadLevelCommand::IsPlayedAlone(const Wish& wish) const {
    if (device_->OfflineMode.Get() || app_->Services().matchmakingUrl.empty()) return true;
    const LevelTemplate* level = wish.package.levelTemplate;
    return !wish.room && (wish.mode == LoginMode::Offline || (level && IsPlayedOffline(*level)));
}

void LoadLevelCommand::Execute(LoginMode mode, const GameTypePackage& package,
                               const RoomPtr& room) {
    if (mode == LoginMode::Unset) mode = LoginMode::CreateRoom;
    nextMatch_->StartedLoadingLevel();
    const Wish wish{mode, package, room};
    const LevelTemplate* level = package.levelTemplate;
    Logger::Info("LoadLevel join mode:", NameOf(mode), "arena:", IdOf(package.arena),
                 "tournament:", IdOf(package.tournament), "level:", IdOf(level),
                 IsPlayedAlone(wish) ? "-OFFLINE"
                 : room              ? "in room " + room->id
                                     : "");
    if (level && (!level->scene() || level->scene()->scene.empty())) {
        errors_->Throw({.ErrorCode = ErrorCodes::Config,
                        .DebugMessage = "Scene not found for " + level->id,
                        .IsCritical = false});
        return;
    }
    // A guild mate's match is known by its room alone; what is played there the relay tells.
    if (!level && !room) throw ArgumentError("There is nothing to load.");
    analytics_->Dispatch(
        AnalyticEvent("pvp.enrol")
            .AddToAttribute("game_mode", mode == LoginMode::CreateRoom && level
                                             ? level->id
                                             : std::string(NameOf(mode)))
            .AddToAttribute("player_level", player_->CreateWorldPlayerTO(nullptr).playerLevel));
    if (level) device_->LastLevel.Set(level->id);
    if (package.arena) device_->LastArena.Set(package.arena->id);
    if (room && room == matchmaking_->CurrentRoom() && room->setup) {
        Logger::Info("Already in same room, loading back into scene.");
        loadWorld_->Dispatch({.DesiredSetupTO = room->setup,
                              .Tournament = IdOf(package.tournament),
                              .IsRematch = package.isRematch});
        return;
    }
    flow_->Go(Join(wish));
}

Routine LoadLevelCommand::Join(Wish wish) {
    constexpr double kPause = 5;  // before another try
    const LevelTemplate* level = wish.package.levelTemplate;
    const bool alone = IsPlayedAlone(wish);
    if (level && level->showTrypticAtStart()) co_await Explain(*level->showTrypticAtStart());
    const bool isSearch = !level || (!alone && !wish.room);
    const UICommonConfig& covers = UiCommonOf(gameConfig_->Data());
    const ScenoAsset* own = level ? level->loadingScreen() : nullptr;
    const QZUITransitionLockPtr cover =
        ui_->Transitions().ShowTransitionable(isSearch ? covers.transitionSearchingMatch()
                                              : own    ? own
                                                       : covers.transitionLoading());
    // A match on this device has nothing to wait for, and a first lesson is not called off.
    cover->mayBeGivenUp = !alone;
    if (isSearch) {
        sounds_->SwitchMusic("searching");
        co_await cover->WaitForFadeIn();
        performance_->StartTrackLoading("searching");
    }
    const bool hasSetup = wish.room && wish.room->setup;
    const SetupPtr setup = hasSetup || !level ? wish.room->setup : MakeSetup(wish);
    Search search(*matchmaking_);
    const double start = engine_->time.real + (wish.triesBefore > 0 ? kPause : 0);
    std::shared_ptr<const MultiplayerRoomResult> answer;
    while (!answer || !answer->Finished()) {
        if (cover->IsGivenUp()) co_return GiveUp();
        if (!answer && engine_->time.real >= start) answer = AskForRoom(wish, setup);
        co_await NextFrame{};
    }
    if (answer->result == RoomResult::Success) {
        search.Succeed();
        LoadInputSyncWorldData found{.DesiredSetupTO = setup,
                                     .Tournament = IdOf(wish.package.tournament),
                                     .IsRematch = wish.package.isRematch};
        if (!alone && (!wish.room || wish.package.isRematch)) {
            found.SearchAgain = [this, again = wish]() mutable {
                constexpr int kMostTries = 5;
                if (++again.triesBefore < kMostTries) return flow_->Go(Join(again));
                Tell(RoomResult::NoneFits);
                GiveUp();
            };
        }
        loadWorld_->Dispatch(found);
        co_return;
    }
    Tell(answer->result);
    GiveUp();
}

// Whether there is nothing behind the cover: the player may have come right from the login, or from
// a try that has closed the menu.
bool LoadLevelCommand::IsNowhere() const {
    return !engine_->scenes.FindFirst<MainMenu>() && !engine_->scenes.FindFirst<LevelScene>();
}

// The player stays where he was, or is led to the menu when there is no such place.
void LoadLevelCommand::GiveUp() const {
    sounds_->SwitchMusic("menu");
    if (IsNowhere()) mainMenu_->Dispatch();
}

// Explains how the map is played, until the player has read it.
Routine LoadLevelCommand::Explain(const TutorialTryptic& tryptic) const {
    const Weak<TutorialTrypticDialog> dialog =
        ui_->AddDialogPrototypeFromAsset<TutorialTrypticDialog>(tryptic.prototype());
    if (dialog) dialog->Populate(tryptic);
    while (dialog && !dialog->IsClosed()) co_await NextFrame{};
}

// What developers try out is for nobody else: their commands work in matches alone, and whoever
// skips the start or limits the players is not matched with anybody (IMatchPlayer::AlwaysAlone).
SetupPtr LoadLevelCommand::MakeSetup(const Wish& wish) const {
    const GameTypePackage& package = wish.package;
    auto setup = std::make_shared<WorldSetupTO>();
    setup->level_id = package.levelTemplate->id;
    setup->devMode = IsPlayedAlone(wish) && (package.devMode || device_->DebugMode.Get());
    setup->seed = package.seed.value_or(engine_->chance.Range(0, 10'000'000));
    setup->devSkipStart = features_->Instance.Game_SkipStart;
    setup->devMaxPlayers = std::max(0, features_->Instance.Multiplayer_MaxPlayers);
    setup->skillRating = player_->Trophies();
    setup->arena_id = IdOf(package.arena);
    setup->tournament_id = IdOf(package.tournament);
    WorldSetup::SignVersions(*setup);
    return setup;
}

std::shared_ptr<const MultiplayerRoomResult> LoadLevelCommand::AskForRoom(const Wish& wish,
                                                                          SetupPtr setup) {
    const bool alone = IsPlayedAlone(wish);
    if (alone || wish.mode == LoginMode::CreateRoom) {
        return matchmaking_->CreateRoom({.setup = std::move(setup), .offlineMode = alone});
    }
    return matchmaking_->JoinRoom({.setup = std::move(setup),
                                   .roomToJoin = wish.room,
                                   .spectate = wish.mode == LoginMode::Spectate});
}

void LoadLevelCommand::Tell(RoomResult result) const {
    const char* text = result == RoomResult::Full              ? "match-full"
                       : result == RoomResult::Unavailable     ? "match-unavailable"
                       : result == RoomResult::ServerError     ? "match-server-error"
                       : result == RoomResult::LastMatchGoesOn ? "match-last-goes-on"
                       : result == RoomResult::OtherVersion    ? "match-other-version"
                       : result == RoomResult::NoneFits        ? "match-none-fits"
                                                               : "match-not-joined";
    const MetaUi::Message message{.Title = QZLang::Tran("match-problem"),
                                  .Body = QZLang::Tran(text),
                                  .Button = QZLang::Tran("button-continue", "Continue")};
    if (!IsNowhere()) return metaUi_->Tell(message, {});
    metaUi_->WhenMenuOpens(
        [ui = metaUi_, message](MetaUi::Done done) { ui->Tell(message, std::move(done)); });
}

}  // namespace grindle
