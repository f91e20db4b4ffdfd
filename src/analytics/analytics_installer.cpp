#include "analytics/analytics_installer.h"

#include "analytics/analytic_event_signal.h"
#include "analytics/analytics.h"
#include "analytics/analytics_store.h"
#include "analytics/game_application_analytics.h"
#include "analytics/loggers/analytics_logger_manager.h"
#include "analytics/performance/game_performance_analytics.h"
#include "analytics/performance/performance_report.h"
#include "analytics/session/game_analytics.h"
#include "analytics/session/session_analytics.h"
#include "engine/container/container.h"
#include "foundation/http/http_client.h"

namespace grindle {

void InstallAnalytics(Container& app, const std::filesystem::path& dataFolder) {
    app.BindSingle<AnalyticsStore>(
        [dataFolder](Container&) { return std::make_unique<AnalyticsStore>(dataFolder); });
    app.BindSingle<HttpClient>([](Container&) { return MakeHttpClient(); });
    app.BindSingle<GameApplicationAnalytics>();
    app.BindComponent<AnalyticsLoggerManager>();
    app.BindSingle<Analytics>();
    app.BindSingle<GameAnalytics>().Eager();
    app.BindSingle<PerformanceReport>();
    app.BindComponent<GamePerformanceAnalytics>().Eager();
}

void InstallSessionAnalytics(Container& session) {
    session.BindSingle<AnalyticEventSignal>();
    session.BindComponent<SessionAnalytics>().Eager();
}

}  // namespace grindle
