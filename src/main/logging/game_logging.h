#pragma once

#include <memory>
#include <string>

namespace grindle {

class LogstashLogger;

// Where the log of this program goes: problems to the console (everything, for developers), and
// errors to the log collector of the deployment, if it has one. Ends with the program.
class GameLogging {
  public:
    struct Settings {
        bool debug = false;
        std::string collectorHost;  // empty: none

        // GRINDLE_DEBUG and GRINDLE_LOG_HOST.
        static Settings FromEnvironment();
    };
    explicit GameLogging(const Settings& settings);
    ~GameLogging();

  private:
    std::shared_ptr<LogstashLogger> collector_;
};

}  // namespace grindle
