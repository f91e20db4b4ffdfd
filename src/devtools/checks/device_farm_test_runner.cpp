/*
 * Drives a whole test run from the screen: it creates its own scene object, loads the tests, runs
 * them, submits the result if the fixture names an address, and quits after a pause. Start sets
 * the address and injects before it starts the routine, because TestTask needs api_, ui_ and run_.
 * A problem in loading or submitting ends the routine and leaves the next step to the retry
 * dialog.
 */
#include "devtools/checks/device_farm_test_runner.h"

#include "app/config/game_config_handle.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/services/device_facts.h"
#include "foundation/logging/logger.h"
#include "gameui/root/root_ui.h"

namespace grindle {

void DeviceFarmTestRunner::Start(Container& app, const std::string& api, bool lasts) {
    auto& engine = app.Get<Engine>();
    SceneObject& object = engine.Create("DeviceFarmTestRunner");
    if (lasts) engine.scenes.Keep(object);
    auto& runner = object.Add<DeviceFarmTestRunner>();
    runner.api_ = api;
    app.Inject(object);
    runner.StartTest();
}

void DeviceFarmTestRunner::Inject(Container& app) {
    app.Get(ui_);
    run_ = std::make_unique<TestRun>(app.Get<HttpClient>(), app.Get<GameConfigHandle>(),
                                     app.Get<DeviceFacts>());
    // The callback may hold a plain pointer, since this object owns the run that keeps it.
    run_->Tell = [this](const std::string& text) { ui_->Transitions().SetText(text); };
}

void DeviceFarmTestRunner::StartTest() {
    // A retry starts from nothing: no older routine may go on beside the new one, and the old
    // transition is let go before TestTask asks for another.
    StopRoutines();
    transition_ = nullptr;
    StartRoutine(TestTask());
}

void DeviceFarmTestRunner::OfferRetry() {
    transition_ = nullptr;
    Logger::Warn(run_->Problem());
    // The dialog may still be open when this object is gone, hence the weak reference. A retry
    // repeats everything from loading on, even if only submitting failed.
    ui_->ShowDialog("ERROR", run_->Problem(), "Retry", [self = Weak(this)] {
        if (self) self->StartTest();
    });
}

Routine DeviceFarmTestRunner::TestTask() {
    transition_ = ui_->Transitions().Show();
    ui_->Transitions().SetText("Loading tests...");
    co_await transition_->WaitForFadeIn();
    co_await run_->Load(api_);
    if (!run_->Problem().empty()) {
        OfferRetry();
        co_return;
    }
    ui_->Transitions().SetText("Running tests...");
    co_await RealSeconds{0.5};
    co_await run_->Run();
    run_->LogDetails();
    if (run_->IsWanted()) {
        ui_->Transitions().SetText("Submitting test results...");
        co_await run_->Submit();
        if (!run_->Problem().empty()) {
            OfferRetry();
            co_return;
        }
    }
    // The transition is released before the dialog appears, as it is in OfferRetry.
    transition_ = nullptr;
    ui_->ShowDialog(run_->IsWanted() ? "Results sent" : "Results *NOT* sent", run_->Summary());
    constexpr double kSecondsToRead = 65;
    co_await RealSeconds{kSecondsToRead};
    GetEngine().application.Quit();
}

}  // namespace grindle
