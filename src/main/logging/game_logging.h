#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include "foundation/logging/collector/log_record.h"
#include "foundation/threads/shared_slot.h"

namespace grindle {

class LogstashLogger;

// Where the log of this program goes: problems to the console (everything, for developers), and
// errors to the log collector of the deployment, if it has one. Ends with the program.
class GameLogging {
  public:
    // The log of the program; null in a test.
    static GameLogging* Instance() { return instance_; }

    struct Settings {
        bool debug = false;
        std::string collectorHost;         // empty: none
        std::filesystem::path dataFolder;  // where records for it wait; empty: nowhere

        // Reads GRINDLE_DEBUG and GRINDLE_LOG_HOST.
        static Settings FromEnvironment(const std::filesystem::path& dataFolder);
    };
    explicit GameLogging(const Settings& settings);
    ~GameLogging();

    // The collector, for reports that are no line of the log; or null.
    LogstashLogger* Collector() const { return collector_.get(); }
    // Records name the graphics device from then on. Nobody knows it before there is a window.
    void SetGraphicsDevice(const std::string& name) {
        graphicsDevice_->Store(std::make_shared<const std::string>(name));
    }

    // Who plays, as records name him from then on.
    void SetPlayer(const LogFields& fields) {
        player_->Store(std::make_shared<const LogFields>(fields));
    }

  private:
    using SharedText = SharedSlot<const std::string>;
    using SharedFields = SharedSlot<const LogFields>;

    static inline GameLogging* instance_ = nullptr;
    // A thread may log a little longer than this lives.
    const std::shared_ptr<SharedText> graphicsDevice_ =
        std::make_shared<SharedText>(std::make_shared<const std::string>());
    const std::shared_ptr<SharedFields> player_ =
        std::make_shared<SharedFields>(std::make_shared<const LogFields>());
    std::shared_ptr<LogstashLogger> collector_;
};

}  // namespace grindle
