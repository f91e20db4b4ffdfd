#include "main/flow/load_world_command.h"

#include "analytics/analytic_event_signal.h"
#include "analytics/performance/game_performance_analytics.h"
#include "app/config/game_config_handle.h"
#include "app/features/game_features.h"
#include "app/sound/game_sounds.h"
#include "config/gameplay/levels.h"
#include "config/rules/ui_measures.h"
#include "engine/frame/engine.h"
#include "foundation/core/error_codes.h"
#include "foundation/logging/logger.h"
#include "foundation/text/qz_lang.h"
#include "gameui/root/root_ui.h"
#include "main/flow/data_folder.h"
#include "main/flow/scene_flow.h"
#include "main/flow/scene_names.h"
#include "match/level_loader.h"
#include "match/level_scene.h"
#include "match/runtime/level_runner.h"
#include "match/runtime/world_sceno_analytics.h"
#include "meta/match/player_active_match.h"
#include "meta/meta_ui.h"
#include "meta/profile/user_profile.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "net/match/matchmaking/match_player.h"
#include "net/match/matchmaking/searched_match.h"
#include "simulation/core/world_setup.h"

namespace grindle {
namespace {

constexpr const char* kUnplayable = "error-2";

// What the relay tells is the match of whoever opened it, with a tournament that may be his alone.
SetupPtr CountingFor(const std::string& tournament, const WorldSetupTO& told) {
    auto setup = std::make_shared<WorldSetupTO>(told);
    setup->tournament_id = tournament;
    return setup;
}

const char* ReasonFor(IInputSyncWriter::InitFailure failure) {
    switch (failure) {
        case IInputSyncWriter::InitFailure::MatchIsOver:
            return "match-ended";
        case IInputSyncWriter::InitFailure::OtherVersion:
            return "match-other-version";
        default:
            return "match-not-joined";
    }
}

}  // namespace

void LoadInputSyncWorldCommand::Inject(Container& session) {
    session.Get(gameConfig_, engine_, analytics_, performance_, ui_, sounds_, flow_, player_,
                matchmaking_, levels_, mainMenu_, metaUi_, user_);
    features_ = &session.Get<GameFeatures>();
    dataFolder_ = &session.Get<const DataFolder>();
}

void LoadInputSyncWorldCommand::Execute(const LoadInputSyncWorldData& data) {
    flow_->Go(Load(data));
}

Routine LoadInputSyncWorldCommand::Load(LoadInputSyncWorldData data) {
    QZUITransitionLockPtr cover = ui_->Transitions().Show();
    const IInputSyncWriter* writer = matchmaking_->FrameSync();
    cover->mayBeGivenUp = writer && !writer->OfflineMode();
    co_await cover->WaitForFadeIn();
    const LevelTemplate* level = data.DesiredSetupTO ? data.DesiredSetupTO->level() : nullptr;
    performance_->StartTrackLoading(level ? level->id : "unknownlevel");
    const std::shared_ptr<const SceneLoad> blank = engine_->scenes.Load(kBlankScene);
    co_await blank;

    SetupPtr record = data.DesiredSetupTO;
    const bool isReplay = record && record->recording && !record->recording->empty();
    const auto handshake = std::make_shared<Handshake>();
    if (!isReplay) {
        co_await ShakeHands(handshake, cover);
        record = handshake->setup;
    }
    if (data.SearchAgain && IsWrongMatch(data, *handshake)) {
        if (const RoomPtr room = matchmaking_->CurrentRoom()) matchmaking_->RefuseRoom(room->id);
        matchmaking_->Disconnect();
        co_return data.SearchAgain();
    }
    if (record && !isReplay) record = CountingFor(data.Tournament, *record);
    if (!record || !record->level()) {
        if (data.IsRejoin) co_await GiveUpRejoin(*handshake);
        if (!data.IsRejoin && !handshake->isGivenUp) {
            co_return TellAndLeave(ReasonFor(handshake->failure));
        }
        mainMenu_->Dispatch();
        co_return;
    }

    const std::shared_ptr<WorldSetup> setup = Prepare(record, isReplay);
    if (!setup) co_return TellAndLeave(kUnplayable);
    co_await LoadLevel(setup, data.IsRejoin, std::move(cover));
}

// The match is a wrong one when the relay plays something else, as it has the last word in its
// room.
bool LoadInputSyncWorldCommand::IsWrongMatch(const LoadInputSyncWorldData& data,
                                             const Handshake& handshake) const {
    if (!handshake.setup) {
        return handshake.failure == IInputSyncWriter::InitFailure::OtherVersion;
    }
    return !IsAnswerTo(*data.DesiredSetupTO, *handshake.setup, gameConfig_->Data());
}

// The setup of a match; null when the game has no world for it.
std::shared_ptr<WorldSetup> LoadInputSyncWorldCommand::Prepare(const SetupPtr& record,
                                                               bool isReplay) const {
    std::shared_ptr<WorldSetup> setup;
    try {
        setup = levels_->Prepare(record);
    } catch (const Error& error) {
        Logger::ErrorCh(WorldSetup::CH, ErrorCodes::Config, error);
        return nullptr;
    }
    const IInputSyncWriter* writer = matchmaking_->FrameSync();
    if (const ByteLog* stream = writer && !isReplay ? writer->StreamingSpectatorInput() : nullptr) {
        setup->StreamingSpectatorInput = stream;
        setup->StreamingSpectatorCaughtUpPosition = stream->Length();
    }
    setup->UserVarnel = player_->Varnel();
    setup->VerboseMode = features_->Instance.Debug_VerboseEngine;
    return setup;
}

// Loads the level behind its own cover, which takes the place of the one so far.
Routine LoadInputSyncWorldCommand::LoadLevel(std::shared_ptr<WorldSetup> setup, bool isRejoin,
                                             QZUITransitionLockPtr cover) const {
    const ScenoAsset* screen = setup->Level.loadingScreen();
    const QZUITransitionLockPtr levelCover = ui_->Transitions().ShowTransitionable(
        screen ? screen : UiCommonOf(gameConfig_->Data()).transitionLoading());
    cover = nullptr;
    co_await levelCover->WaitForFadeIn();

    const WorldSetupTO& record = setup->SetupTO;
    const LevelSceneTemplate* scene = setup->Level.scene();
    Logger::Info("Load Level:", setup->Level.id, "arena:", record.arena_id,
                 "tournament:", record.tournament_id, "scene:", scene ? scene->id : "",
                 "seed:", record.seed);
    if (scene && !scene->startingMusic.empty()) sounds_->SwitchMusic(scene->startingMusic);
    if (scene && !scene->introSound.empty()) engine_->audio.Post(scene->introSound);
    const std::shared_ptr<const SceneLoad> load = levels_->Load(setup);
    co_await load;
    if (!engine_->scenes.FindFirst<LevelScene>()) co_return TellAndLeave(kUnplayable);
    Enter(*setup, isRejoin);
}

Routine LoadInputSyncWorldCommand::ShakeHands(std::shared_ptr<Handshake> handshake,
                                              QZUITransitionLockPtr cover) const {
    IInputSyncWriter* writer = matchmaking_->FrameSync();
    if (!writer) co_return;
    const auto hasEnded = std::make_shared<bool>(false);
    writer->InitSync([=](const SetupPtr& told, int userId, auto failure) {
        Logger::Info(told ? "InitSync successful, UserUid:" : "InitSync FAILED, game ended?",
                     userId);
        handshake->setup = told;
        handshake->failure = failure;
        *hasEnded = true;
    });
    const double end = engine_->time.real + kSecondsForHandshake;
    while (!*hasEnded && !handshake->isGivenUp && engine_->time.real < end) {
        co_await NextFrame{};
        handshake->isGivenUp = cover->IsGivenUp();
    }
    cover->mayBeGivenUp = false;
    if (!*hasEnded) matchmaking_->Disconnect();
}

void LoadInputSyncWorldCommand::Enter(const WorldSetup& setup, bool isRejoin) const {
    if (!dataFolder_->path.empty()) {
        engine_->scenes.FindFirst<LevelScene>()->Runner().ReplayFile = dataFolder_->path / "replay";
    }
    analytics_->Dispatch(
        AnalyticEvent(isRejoin ? "pvp.rejoin_success" : "pvp.start")
            .AddToAttribute("battle_id",
                            WorldScenoAnalytics::ExtractGetBattleId(*matchmaking_, setup))
            .AddToAttribute("game_mode", setup.Level.id)
            .AddToAttribute("player_level", player_->CreateWorldPlayerTO(nullptr).playerLevel));
}

// The player is told why he is back in the menu: he wanted to go somewhere.
void LoadInputSyncWorldCommand::TellAndLeave(const char* reason) const {
    Logger::InfoCh("multiplayer", "There is no way into this match:", reason);
    const MetaUi::Message message{.Title = QZLang::Tran("match-problem"),
                                  .Body = QZLang::Tran(reason),
                                  .Button = QZLang::Tran("button-continue", "Continue")};
    metaUi_->WhenMenuOpens(
        [ui = metaUi_, message](MetaUi::Done done) { ui->Tell(message, std::move(done)); });
    mainMenu_->Dispatch();
}

// The match that the player wanted to go back to is over, and the menu tells him how it ended. If
// nobody has said so, he may try again.
Routine LoadInputSyncWorldCommand::GiveUpRejoin(Handshake handshake) const {
    PlayerActiveMatch& match = user_->Profile.ActiveMatch;
    if (match.MatchJoinInfo()) {
        analytics_->Dispatch(AnalyticEvent("pvp.rejoin_fail")
                                 .AddToAttribute("battle_id", match.MatchJoinInfo()->roomId));
    }
    if (handshake.failure == IInputSyncWriter::InitFailure::MatchIsOver) {
        co_await match.OnRejoinFailedTask();
    } else {
        match.KeepMatch(handshake.isGivenUp ? "" : QZLang::Tran("match-not-joined"));
    }
}

}  // namespace grindle
