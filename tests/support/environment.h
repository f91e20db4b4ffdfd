#pragma once

#include <cstdlib>
#include <map>
#include <string>

namespace grindle {

// Variables of the environment, for as long as the test runs.
class Environment {
  public:
    explicit Environment(std::map<std::string, std::string> variables)
        : variables_(std::move(variables)) {
        for (const auto& [name, value] : variables_) setenv(name.c_str(), value.c_str(), 1);
    }
    Environment(const Environment&) = delete;
    ~Environment() {
        for (const auto& [name, value] : variables_) unsetenv(name.c_str());
    }

  private:
    const std::map<std::string, std::string> variables_;
};

}  // namespace grindle
