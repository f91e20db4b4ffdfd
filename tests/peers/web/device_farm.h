#pragma once

#include <string>
#include <vector>

#include "peers/web/web_service.h"

namespace grindle {

// Has builds test themselves: "/fixture" says what, "/results" takes what came of it.
class DeviceFarm : public IWebService {
  public:
    std::string url;  // where clients find this
    // The fixture as JSON, without its end: that is where the results go.
    std::string fixture =
        R"({"testId":"farm","testCases":[{"testName":"numbers","testFloat":true}])";
    std::vector<std::string> results;  // as JSON

    std::optional<std::string> Answer(const std::string& path, const std::string& body) override {
        if (path == "/fixture") return fixture + R"(,"callbackUrl":")" + url + R"(/results"})";
        if (path != "/results") return {};
        results.push_back(body);
        return "{}";
    }
};

}  // namespace grindle
