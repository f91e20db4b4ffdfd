/*
 * Sets up the developer console with its tools and decides who may open it. Inject stores what
 * StartConsole needs, then calls it for developer runs or when the debug setting is on. A fetched
 * password entry marks the console as started, which AskForPassword checks first. Changes of
 * visibility take or drop a lock that covers the game.
 */
#include "devtools/console/game_console.h"

#include "app/constants/app_config.h"
#include "app/settings/device_settings.h"
#include "devtools/console/wendle_c_email.h"
#include "devtools/console/wendle_c_inspector.h"
#include "devtools/console/wendle_c_key_binding.h"
#include "devtools/console/wendle_c_openers.h"
#include "devtools/console/wendle_console.h"
#include "devtools/console/wendle_password_entry.h"
#include "devtools/menus/debug_console_menus.h"
#include "devtools/menus/dev_host.h"
#include "devtools/menus/feature_flags_ui.h"
#include "engine/container/container.h"
#include "foundation/platform/developer_run.h"
#include "gameui/root/game_root_ui.h"
#include "gameui/root/root_ui.h"

namespace grindle {

void GameConsole::Inject(Container& app) {
    app.Get(console_);
    deployment_ = &app.Get<const AppConfig>();
    app_ = &app;
    if (IsDeveloperRun() || app.Get<DeviceSettings>().DebugMode.Get()) StartConsole();
}

void GameConsole::StartConsole() {
    const bool isDeveloper = IsDeveloperRun();
    // A second call ends here, as does one outside a developer run where the deployment has set no
    // password.
    if (Started() || (!isDeveloper && deployment_->CONSOLE_PASSWORD.empty())) return;
    app_->Get(password_);
    if (!isDeveloper) {
        password_->Password = deployment_->CONSOLE_PASSWORD;
        password_->Salt = deployment_->CONSOLE_SALT;
    }
    visibility_ =
        Connection(console_->OnVisiblityChanged, Bind<&GameConsole::OnVisiblityChanged>(this));
    console_->menuItemWidth = 120;
    app_->Get<WendleCInspector>();
    app_->Get<WendleCKeyBinding>();
    auto& openers = app_->Get<WendleCOpeners>();
    openers.ShowConsoleOnError = openers.ShowToastOnError = isDeveloper;
    auto& mail = app_->Get<WendleCEmail>();
    mail.To = deployment_->CONSOLE_MAIL;
    mail.Subject = "Insert Bug Name Here";
    mail.Inverted = true;
    // The header is looked up whenever a mail is written, so it may be set later than this. The
    // host is held by reference and must outlive the formatter.
    mail.PostFormatter = [&host = app_->Get<DevHost>()](const std::string& body) {
        return (host.DeviceHeader ? host.DeviceHeader() + "\n" : "") + body;
    };
    app_->Get<FeatureFlagsUI>();
    app_->Get<DebugConsoleMenus>();
}

bool GameConsole::AskForPassword() {
    if (!Started()) return false;
    if (password_->Accepted()) return true;
    // The answer is still false although the console now shows, so the caller has to ask again
    // later.
    console_->SetVisible(true);
    return false;
}

std::shared_ptr<QZUITransitionLock> GameConsole::CoverGame() const {
    return app_->Get<GameRootUI>().Transitions().Show(RootUI::TRANSITION_QUICK);
}

void GameConsole::OnVisiblityChanged() {
    if (!console_->Visible()) {
        transitionLock_ = nullptr;
    } else if (!transitionLock_) {
        transitionLock_ = CoverGame();
    }
}

}  // namespace grindle
