#include "main/flow/login_command.h"

#include "analytics/performance/game_performance_analytics.h"
#include "analytics/session/session_analytics.h"
#include "app/config/game_config_handle.h"
#include "app/constants/app_config.h"
#include "app/errors/error_handling.h"
#include "app/settings/device_settings.h"
#include "config/gameplay/levels.h"
#include "config/rules/app_versions.h"
#include "config/rules/ui_measures.h"
#include "devtools/checks/device_farm_test_runner.h"
#include "devtools/console/game_console.h"
#include "foundation/logging/logger.h"
#include "foundation/platform/app_version.h"
#include "foundation/platform/developer_run.h"
#include "foundation/text/qz_lang.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/root/root_ui.h"
#include "main/flow/scene_flow.h"
#include "main/logging/name_player.h"
#include "main/login/services_login.h"
#include "main/services/bramble_comms.h"
#include "meta/guild/player_guild.h"
#include "meta/guild/player_guild_seasons.h"
#include "meta/match/player_active_match.h"
#include "meta/match/player_open_matches.h"
#include "meta/profile/player_played_levels.h"
#include "meta/profile/user_profile.h"
#include "simulation/core/world.h"
#include "simulation/core/world_components_installer.h"
#include "simulation/core/world_log.h"
#include "simulation/core/world_setup.h"

namespace grindle {
namespace {
constexpr const char* kChannel = "comms";
}

void LoginCommand::Inject(Container& session) {
    deployment_ = &session.Get<const AppConfig>();
    session_ = &session;
    app_ = session.Parent().get();
    session.Get(analytics_, performance_, comms_, device_, errors_, gameConfig_, ui_, flow_,
                services_, user_, loadLevel_, mainMenu_, restart_);
}

void LoginCommand::Execute() {
    NameNobodyInLog();
    constexpr size_t kShortestAddress = 4;
    const std::string& tests = deployment_->DEVICE_FARM_TEST_API;
    if (IsDeveloperRun() && tests.size() >= kShortestAddress) {
        return DeviceFarmTestRunner::Start(*app_, tests, true);
    }
    const bool alone = device_->OfflineMode.Get() || deployment_->GAME_SERVICE_URL.empty();
    flow_->Go(alone ? EnterGame() : LogIn());
}

Routine LoginCommand::LogIn() {
    co_await NextFrame{};
    GameUiTransitions& covers = ui_->Transitions();
    const QZUITransitionLockPtr cover = covers.Show();
    cover->FastForward();
    performance_->StartTrackLoading("login");
    co_await NextFrame{};
    covers.SetProgress(0.1f);
    co_await services_->LogIn();
    if (!services_->GetProblem()) co_await services_->Sync();
    covers.SetProgress(0.3f);
    if (!services_->GetProblem()) co_await services_->DownloadNewerData();
    if (const auto& problem = services_->GetProblem()) {
        if (problem->isForgotten) {
            OfferNewAccount(problem->message);
        } else {
            ShowProblem(problem->message, problem->url);
        }
        co_return;
    }
    covers.SetProgress(0.7f);
    user_->EnsureLoaded(comms_->Services().Authentication);
    if (!CheckAccount()) co_return;
    TakeGuild(services_->Response());
    if (!MayPlay()) co_return;
    co_await EnterGame();
}

// An account that was refused has no ticket. The token stays, as it may be the only way back to it.
bool LoginCommand::CheckAccount() {
    const std::string known = device_->Varnel.Get();
    const std::string& account = user_->Profile.Varnel();
    const bool isSigned = comms_->Services().Authentication.Authorised();
    if (isSigned && !known.empty() && known != account) {
        Logger::WarnCh(kChannel, "Profile wipe detected, varnels does not match");
        BeginAnew();
        return false;
    }
    // Names of guests are no accounts, and the next login would take them for other ones.
    if (isSigned) device_->Varnel.Set(account);
    device_->Save();
    return true;
}

// A new account is offered when the services have lost the player: asking again will not change
// that.
void LoginCommand::OfferNewAccount(const std::string& message) {
    BasicDialog* dialog = ui_->ShowDialog("", message + "\n" + QZLang::Tran("login-forgotten"),
                                          QZLang::Tran("button-try-again", "Try again"),
                                          [restart = restart_] { restart->Dispatch(); });
    if (!dialog) return ShowProblem(message, "");
    dialog->AddButton(QZLang::Tran("login-begin-anew"), [self = Weak(this)] {
        if (self) self->BeginAnew();
    });
}

// Begins anew on this device, with all that the player has. What the old account was in is over for
// him.
void LoginCommand::BeginAnew() {
    user_->EnsureLoaded({});
    user_->Profile.OpenMatches.Forget();
    device_->ForgetAccount();
    user_->Profile.BasicData().ruvel.clear();  // or the next save would bring it back
    user_->Save();
    restart_->Dispatch();
}

void LoginCommand::TakeGuild(const SyncResponse& response) {
    const AllianceTO* guild = response.alliance.Get();
    Logger::InfoCh(kChannel, "sync response.alliance =", guild ? guild->id : "none");
    if (guild) user_->Profile.Guild.SetGuild(*guild);
    user_->Profile.GuildSeasons.Sync(response);
}

bool LoginCommand::MayPlay() {
    const auto& settings = gameConfig_->Data().Settings;
    const AppVersionSetting* setting = FindAppVersionSetting(settings.Get(), kAppVersion);
    if (!setting) {
        Logger::WarnCh(kChannel, "No app version setting for", kAppVersion);
        ShowProblem(QZLang::Tran("login-please-update"), FindUpdateUrl(settings.Get()));
        return false;
    }
    Logger::InfoCh(kChannel, "App version setting:", setting->minVersion, "<=", kAppVersion,
                   "<=", setting->maxVersion);
    if (setting->rejectMessage.empty()) return true;
    ShowProblem(setting->rejectMessage, setting->rejectUrl);
    return false;
}

void LoginCommand::ShowProblem(const std::string& message, const std::string& url) {
    errors_->Throw({.ErrorCode = ErrorCodes::UserMessage,
                    .FriendlyMessage = message,
                    .ActionUrl = url,
                    .IsCritical = false});
}

Routine LoginCommand::EnterGame() {
    user_->EnsureLoaded(comms_->Services().Authentication);
    analytics_->TryStartSession();
    NamePlayerInLog(*session_);
    if (OrDefault(gameConfig_->Data().Settings).debugConsole)
        app_->Get<GameConsole>().StartConsole();
    co_await NextFrame{};
    ui_->GameUi().ApplySafeZoneScreenConfig();
    co_await GoOn();
}

// A lesson that is broken must not stand before the menu at every start.
bool LoginCommand::CanPlay(const LevelTemplate& lesson) const {
    WorldSetupTO record;
    record.level_id = lesson.id;
    try {
        if (!lesson.scene()) throw Error("It has no scene.");
        WorldSetup setup(&record, &gameConfig_->Cache());
        LogWorld(setup);
        GameWorld world(setup);
        WorldComponentsInstaller::AddComponentsTo(world);
        return true;
    } catch (const Error& error) {
        Logger::WarnCh(kChannel, "The first lesson is left out:", error);
        return false;
    }
}

// A newcomer's first lesson comes before any menu, but after a match that a friend has taken him
// to: he goes back there, or the match is settled, or kept as long as nobody can say how it has
// ended.
Routine LoginCommand::GoOn() {
    if (user_->Profile.ActiveMatch.TryRejoin()) co_return;
    co_await user_->Profile.ActiveMatch.OnRejoinFailedTask();
    user_->MarkDirty();
    const auto& settings = gameConfig_->Data().Settings;
    const LevelTemplate* lesson = settings ? settings->newPlayerIntroLevel() : nullptr;
    if (lesson && !user_->Profile.PlayedLevels.HavePlayed(lesson) && CanPlay(*lesson)) {
        loadLevel_->Dispatch(LoginMode::Offline, {.levelTemplate = lesson}, nullptr);
        co_return;
    }
    mainMenu_->Dispatch();
}

}  // namespace grindle
