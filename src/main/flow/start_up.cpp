/*
 * Leads each start of the app to a login, to Launch or to an error dialog. ForceRestart goes right
 * to Start, while the restart signal takes the way through the blank scene first. Both stop the
 * routine in running_ before they replace it, so two starts do not run side by side. The dialog's
 * button comes back to ForceRestart unless the incident ends the program.
 */
#include "main/flow/start_up.h"

#include "app/scopes/scopes.h"
#include "engine/frame/engine.h"
#include "engine/services/device.h"
#include "foundation/logging/logger.h"
#include "foundation/platform/developer_run.h"
#include "gameui/dialogs/error_dialog.h"
#include "gameui/root/game_root_ui.h"
#include "gameui/transitions/game_ui_transitions.h"
#include "main/flow/incident_text.h"
#include "main/flow/obb_loader.h"
#include "main/flow/scene_names.h"

namespace grindle {

void StartUp::Inject(Container& app) {
    app.Get(engine_, scopes_, device_, errors_, root_, prototypes_, tasklets_, restart_, obb_);
}

void StartUp::OnInjected() {
    // Start loads this scene by name, so it has to be registered before the first start.
    engine_->scenes.Add(kMainScene, [] { return std::make_unique<SceneObject>(kMainScene); });
    restart_->Add(Bind<&StartUp::OnRestartWanted>(this));
    errors_->ShowIncident = [this](const ErrorIncident& incident) { ShowIncident(incident); };
    errors_->ForceRestart = [this] { ForceRestart(); };
    errors_->Quit = [this] { engine_->application.Quit(); };
}

void StartUp::ForceRestart() {
    if (running_) running_->Stop();
    if (scopes_->HasSession()) scopes_->StopSession();
    running_ = tasklets_->StartTasklet(Start());
}

void StartUp::OnRestartWanted() {
    Logger::Info("RestartCommand");
    if (running_) running_->Stop();
    running_ = tasklets_->StartTasklet(Restart());
}

// The way to a new session leads through an empty scene, so that nobody is left who looks for the
// old one.
Routine StartUp::Restart() {
    if (scopes_->HasSession()) scopes_->StopSession();
    const std::shared_ptr<const SceneLoad> blank = engine_->scenes.Load(kBlankScene);
    co_await blank;
    // Awaited here rather than started separately, so running_ stays the handle for both routines.
    co_await Start();
}

Routine StartUp::Start() {
    if (dialog_) dialog_->Object().Destroy();  // of an earlier start that nobody has answered
    const std::shared_ptr<const SceneLoad> main = engine_->scenes.Load(kMainScene);
    co_await main;
    if (obb_->NeedsToLoadObb()) {
        co_await obb_->Load();
        // After a failed download no session is opened. The file is still missing, so a new start
        // from the dialog tries the download again.
        if (!obb_->ErrorMessage().empty()) {
            ShowIncident(
                {.ErrorCode = ErrorCodes::UserMessage, .FriendlyMessage = obb_->ErrorMessage()});
            co_return;
        }
    }
    if (TryShowQueuedError()) co_return;
    root_->Object().Get<GameUiTransitions>()->ReleaseAllLocks();
    // Reached only when there is no failure to tell, so that no login runs behind an error dialog.
    Container& session = *scopes_->Session();
    if (Launch) {
        Launch(session);
    } else {
        session.Get<LoginSignal>().Dispatch();
    }
}

bool StartUp::TryShowQueuedError() {
    const std::optional<ErrorIncident> incident = errors_->PopQueued();
    if (incident) ShowIncident(*incident);
    return incident.has_value();
}

void StartUp::ShowIncident(const ErrorIncident& incident) {
    const std::string text = DescribeIncident(incident);
    Logger::Warn("Show error incident dialog:", text, incident.ErrorCode, incident.DebugMessage);
    // The button is pressed long after this call has returned, so the callback keeps its own copy
    // of EndsProgram instead of the reference to the incident.
    dialog_ = ErrorDialog::Show(
        *engine_, *prototypes_, *device_,
        {.text = text, .btnText = incident.FriendlyButtonText, .actionUrl = incident.ActionUrl},
        [this, ends = incident.EndsProgram] {
            if (ends) return engine_->application.Quit();
            ForceRestart();
        });
}

}  // namespace grindle
