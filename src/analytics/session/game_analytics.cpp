#include "analytics/session/game_analytics.h"

#include "analytics/analytics_store.h"
#include "analytics/game_application_analytics.h"
#include "analytics/kinesis/kinesis_firehose_analytics_logger.h"
#include "analytics/kinesis/kinesis_firehose_event_dispatcher.h"
#include "analytics/loggers/analytics_logger_manager.h"
#include "analytics/session/game_analytics_mapper.h"
#include "app/constants/app_config.h"
#include "engine/container/container.h"
#include "foundation/time/server_time.h"

namespace grindle {

void GameAnalytics::Inject(Container& app) {
    app.Get(application_);
    const auto& deployment = app.Get<const AppConfig>();
    auto& store = app.Get<AnalyticsStore>();
    if (deployment.KINESIS_STREAM_NAME.empty() || store.EventFolder().empty()) return;
    KinesisFirehoseAnalyticsLoggerSettings settings;
    settings.implementation = KinesisFirehoseAnalyticsLoggerSettings::KinesisImplementation::V2;
    settings.SendEventDispatchTimes = true;
    auto dispatcher = std::make_unique<KinesisFirehoseEventDispatcher>(
        KinesisFirehoseEventDispatcher::Settings{
            .CognitoIdentityPool = deployment.KINESIS_IDENTITY_POOL,
            .CognitoRegion = deployment.KINESIS_REGION,
            .KinesisDeliveryStreamName = deployment.KINESIS_STREAM_NAME,
            .Address = deployment.KINESIS_TEST_URL},
        app.Get<HttpClient>(), store, app.Get<ServerTime>(), *application_);
    app.Get<AnalyticsLoggerManager>().AddLogger(
        std::make_unique<KinesisFirehoseAnalyticsLogger>(settings, std::move(dispatcher), store),
        std::make_unique<GameAnalyticsMapper>());
}

bool GameAnalytics::Enabled() const {
    return application_->Enabled;
}
void GameAnalytics::SetEnabled(bool enabled) {
    application_->Enabled = enabled;
}

void GameAnalytics::ExecuteDisabled(const std::function<void()>& callback) {
    struct Restore {
        bool& enabled;
        const bool before = enabled;
        ~Restore() { enabled = before; }
    };
    const Restore restore{application_->Enabled};
    application_->Enabled = false;
    callback();
}

}  // namespace grindle
