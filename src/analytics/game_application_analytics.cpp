#include "analytics/game_application_analytics.h"

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/services/device_facts.h"

namespace grindle {
namespace {

std::string OrUnknown(const std::string& text) {
    return text.empty() ? "Unknown" : text;
}

}  // namespace

void GameApplicationAnalytics::Inject(Container& app) {
    engine_ = &app.Get<Engine>();
    device_ = &app.Get<DeviceFacts>();
}

float GameApplicationAnalytics::GetScreenDpi() const {
    return engine_->stage.screen.dpi;
}
int GameApplicationAnalytics::GetScreenWidth() const {
    return engine_->stage.screen.size.x;
}
int GameApplicationAnalytics::GetScreenHeight() const {
    return engine_->stage.screen.size.y;
}
std::string GameApplicationAnalytics::GetLanguageID() const {
    return OrUnknown(device_->language);
}
std::string GameApplicationAnalytics::GetRegion() const {
    return OrUnknown(device_->region);
}

}  // namespace grindle
