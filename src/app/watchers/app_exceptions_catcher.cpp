/*
 * Turns exceptions that reach the engine's error hook into a message for the player, a log line or
 * the end of the program. Inject has to come before OnInjected, which puts Catch into the hook of
 * the engine that Inject found. Catch recovers the text and decides between log and dialog, and
 * hands graphics errors to EndWithoutPicture.
 */
#include "app/watchers/app_exceptions_catcher.h"

#include <utility>

#include "app/errors/error_handling.h"
#include "app/errors/error_texts.h"
#include "app/signals/screen_changed_signal.h"
#include "app/watchers/app_crash_detection.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/gl/graphics_error.h"
#include "foundation/logging/log_exception.h"
#include "foundation/logging/logger.h"
#include "foundation/platform/developer_run.h"

namespace grindle {

void AppExceptionsCatcher::Inject(Container& app) {
    app.Get(engine_, screenChanged_);
    errors_ = &app.Get<ErrorHandling>();
}

AppExceptionsCatcher::~AppExceptionsCatcher() {
    // The hook holds this object's address, so it is replaced before the object is gone. Without
    // Inject there is no engine to reset.
    if (engine_) engine_->onError = &LogException;
}

void AppExceptionsCatcher::OnInjected() {
    engine_->onError = [this](const std::string& where, const std::exception_ptr& exception) {
        Catch(where, exception);
    };
}

void AppExceptionsCatcher::Catch(const std::string& where, const std::exception_ptr& exception) {
    std::string text = "Unknown exception.";
    try {
        std::rethrow_exception(exception);
    } catch (const GraphicsError& error) {
        return EndWithoutPicture(error.what());
    } catch (const std::exception& error) {
        text = error.what();
    } catch (...) {
    }
    const std::string message = where + ": " + text;
    if (IsIgnoredError(text)) return Logger::Warn("Ignored error:", message);
    const int code = Logger::CreateErrorHash(message);
    // Failures that follow from the first are told to the log alone.
    const bool isKnown = !errors_ || errors_->HasQueued() || IsConnectionError(text);
    // The order matters: failures already sent to the log as known leave hasThrown_ alone, so they
    // do not use up a developer's one dialog.
    if (isKnown || (IsDeveloperRun() && std::exchange(hasThrown_, true))) {
        return Logger::Error(code, message);
    }
    // The failure's own words come first: by how they begin the dialog knows what to advise.
    errors_->Throw({.ErrorCode = code, .DebugMessage = text + " (" + where + ")"});
}

void AppExceptionsCatcher::EndWithoutPicture(const std::string& text) {
    // The screen name goes out before Quit, while its listeners still run.
    screenChanged_->Dispatch({AppCrashDetection::EGL_CRASH_SCREEN_NAME});
    errors_->Throw({.ErrorCode = ErrorCodes::EGL_Error,
                    .DebugMessage = "Force quit due to graphics error: " + text});
    engine_->application.Quit();
}

}  // namespace grindle
