#pragma once

#include <filesystem>
#include <string>

#include "foundation/routines/routine.h"

namespace grindle {

class Container;
class HttpExchange;
class NativeBridge;
class RootUI;
struct AppConfig;

// The large part of the content, which stores deliver beside the program as an expansion file.
// Where it is missing it is fetched from the deployment, behind the cover of a start. Guests, who
// keep nothing, do without.
class ObbLoader {
  public:
    void Inject(Container& app);

    bool NeedsToLoadObb() const;
    // Fetches the file if it is missing, or leaves a message for the player.
    Routine Load();
    const std::string& ErrorMessage() const { return errorMessage_; }

  private:
    void ShowProgress(float progress) const;
    void Install(const HttpExchange& exchange);
    void RestartGameAfterOBBDownload() const;

    const AppConfig* deployment_ = nullptr;
    NativeBridge* bridge_ = nullptr;
    RootUI* ui_ = nullptr;
    std::filesystem::path file_;
    std::string errorMessage_;
};

}  // namespace grindle
