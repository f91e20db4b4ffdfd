#include "main/logging/game_logging.h"

#include <ranges>

#include "app/constants/app_config.h"
#include "engine/services/device_facts.h"
#include "foundation/logging/collector/logstash_logger.h"
#include "foundation/logging/console_logger.h"
#include "foundation/logging/wendle_logger.h"
#include "foundation/platform/app_version.h"
#include "foundation/platform/developer_run.h"
#include "foundation/time/time_form.h"

namespace grindle {
namespace {

constexpr int kCollectorPort = 443;

// Prints what players should see in the window that they started the game from.
class ProblemsLogger : public ConsoleLogger {
  public:
    void Log(const LogMessage& message) override {
        if (message.level >= LogLevel::Warn) ConsoleLogger::Log(message);
    }
};

// Fields that all records have. They are gathered once, because any thread may log.
LogFields ReadFixedFields() {
    const DeviceFacts device = ReadDeviceFacts();
    return {{"game", AppConfig::APP_NAME},
            {"enviroment", AppConfig::DEFAULT_ENVIRONMENT},  // spelled as the collector knows it
            {"clientVersion", kAppVersion},
            {"deviceType", device.kind},
            {"deviceModel", device.model},
            {"deviceName", device.name},
            {"deviceOS", device.operatingSystem},
            {"systemMemorySize", device.memoryMegabytes},
            {"graphicsMemorySize", device.graphicsMemoryMegabytes}};
}

// The log, the newest line first, so that whoever cuts the text off loses the oldest.
std::string LogText() {
    std::string text;
    for (const ConsoleLog& log : WendleLogger::Instance()->GetLogs() | std::views::reverse) {
        text += LocalText("%H:%M:%S", log.time) + " " + log.message + "\n";
    }
    return text;
}

}  // namespace

GameLogging::Settings GameLogging::Settings::FromEnvironment(
    const std::filesystem::path& dataFolder) {
    return {.debug = IsDeveloperRun(),
            .collectorHost = AppConfig::FromEnvironment().LOGSTASH_PATH,
            .dataFolder = dataFolder};
}

GameLogging::GameLogging(const Settings& settings) {
    std::vector<std::shared_ptr<Loggable>> sinks{WendleLogger::Instance()};
    if (settings.debug) {
        sinks.push_back(std::make_shared<ConsoleLogger>());
    } else {
        sinks.push_back(std::make_shared<ProblemsLogger>());
    }
    if (!settings.collectorHost.empty()) {
        LogstashLoggerSettings collector;
        collector.Host = settings.collectorHost;
        collector.Port = kCollectorPort;
        if (!settings.dataFolder.empty()) {
            collector.TransactionDirectory = settings.dataFolder / "logs";
        }
        collector.ExtraFieldsPopulator = [fixed = ReadFixedFields(), graphics = graphicsDevice_,
                                          player = player_](LogFields& fields) {
            fields.insert(fixed.begin(), fixed.end());
            const std::shared_ptr<const LogFields> own = player->Load();
            fields.insert(own->begin(), own->end());
            fields["graphicsDeviceName"] = *graphics->Load();
            fields["logs"] = LogText();
        };
        collector_ = std::make_shared<LogstashLogger>(collector);
        sinks.push_back(collector_);
    }
    Logger::Init(std::move(sinks));
    instance_ = this;
}

GameLogging::~GameLogging() {
    instance_ = nullptr;
    if (collector_) collector_->Close();  // first, as its thread logs, too
    Logger::Init({std::make_shared<ConsoleLogger>()});
}

}  // namespace grindle
