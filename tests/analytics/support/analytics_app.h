/*
 * Gives the analytics tests a small working app and loggers that record what is asked of them.
 * AnalyticsApp binds its own device facts, store and engine into a container, which creates the
 * analytics service and the logger manager. A test tracks events through the app, runs frames on
 * the engine and reads the string its loggers share.
 */
#pragma once

#include <string>
#include <vector>

#include "analytics/analytic_text.h"
#include "analytics/analytics.h"
#include "analytics/analytics_store.h"
#include "analytics/game_application_analytics.h"
#include "analytics/loggers/analytics_logger_manager.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/services/device_facts.h"
#include "support/captured_log.h"
#include "support/temporary_folder.h"

namespace grindle {

// A logger that writes down what the manager does with it.
struct RecordingLogger : AnalyticsLogger {
    explicit RecordingLogger(std::string& calls) : calls(calls) {}
    void LogEvent(const AnalyticEvent& event) override {
        calls += event.EventName + " ";
        events.push_back(event);
        // Throws only after the event is written down, so a test sees both the attempt and the
        // failure.
        if (fails) throw Error("It fails.");
    }
    void SendEvents() override { calls += "send "; }
    void Flush() override { calls += "flush "; }
    void StartSession() override { calls += "start "; }
    void EndSession() override { calls += "end "; }
    const char* LogChannel() const override { return "test"; }
    void Purge() override {}

    std::string& calls;
    std::vector<AnalyticEvent> events;
    bool fails = false;
};
// Adds nothing but a type of its own, which is how the manager tells one logger from another.
struct SecondLogger : RecordingLogger {
    using RecordingLogger::RecordingLogger;
};

// A program that has analytics and nothing else. What it remembers is in the folder.
struct AnalyticsApp {
    explicit AnalyticsApp(const std::filesystem::path& folder) : store(folder) {
        app->Install([this] {
            app->BindInstance(engine);
            app->BindInstance(device);
            app->BindInstance(store);
            app->BindSingle<GameApplicationAnalytics>();
            app->BindComponent<AnalyticsLoggerManager>();
            app->BindSingle<Analytics>();
        });
    }
    ~AnalyticsApp() {
        // The body runs before the members are destroyed, so the objects on the root can still use
        // the store and the log as they go.
        root.DestroyNow();
        engine.life.Free();
    }

    Analytics& Events() { return app->Get<Analytics>(); }
    AnalyticsLoggerManager& Manager() { return app->Get<AnalyticsLoggerManager>(); }
    void Track(const std::string& name) {
        // TrackEvent fills in the event it is given, so it needs a variable and not a temporary.
        AnalyticEvent event(name);
        Events().TrackEvent(event);
    }

    CapturedLog log;
    DeviceFacts device{.platform = "Linux", .region = "GB"};
    AnalyticsStore store;
    Engine engine;
    // The order of these members matters: the engine creates the root, and the container is built
    // on the root.
    SceneObject& root = engine.Create("app");
    std::shared_ptr<Container> app = std::make_shared<Container>(nullptr, &root);
};

}  // namespace grindle
