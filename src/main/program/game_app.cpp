#include "main/program/game_app.h"

#include "analytics/analytic_event.h"
#include "app/constants/app_config.h"
#include "app/errors/error_handling.h"
#include "config/meta/arenas.h"
#include "foundation/logging/logger.h"
#include "foundation/text/qz_lang.h"
#include "gameui/transitions/game_ui_transitions.h"

namespace grindle {

MatchServices ServicesAt(const std::optional<std::string>& hostAndPort) {
    if (!hostAndPort) {
        const AppConfig deployment = AppConfig::FromEnvironment();
        return {.multiplayerUrl = deployment.VEXASYNC_MULTIPLAYER_URL_PREFIX,
                .matchmakingUrl = deployment.VEXASYNC_URL_PREFIX,
                .gameUrl = deployment.GAME_SERVICE_URL};
    }
    const std::string url = "http://" + *hostAndPort;
    return {.multiplayerUrl = url, .matchmakingUrl = url, .gameUrl = url};
}

GameWebService& GameApp::WebService() {
    if (!web_) {
        http_ = MakeHttpClient();
        web_.emplace(*http_);
    }
    return *web_;
}

void GameApp::ShowProgress(const std::string& textId) {
    if (covers) covers->SetText(QZLang::Tran(textId));
}

// A lost connection begins the program anew: the player reads the game's own text for the code, and
// is led back into his match.
void GameApp::OnNetworkIncident(const NetworkIncident& incident) {
    if (!errors) return Logger::Error(incident.code, incident.friendlyText, incident.debugText);
    errors->Throw(
        {.ErrorCode = incident.code, .DebugMessage = incident.debugText, .IsCritical = false});
}

void GameApp::SendAnalyticEvent(
    const std::string& name, const std::vector<std::pair<std::string, std::string>>& parameters) {
    if (!report) return;
    AnalyticEvent event(name);
    for (const auto& [key, value] : parameters) event.AddParam(key, value);
    report(event);
}

const TrophyDivision& LocalMatchPlayer::Division() const {
    return *config_.Game.Cache().GetTrophyDivisionByTrophies(profile_.trophies);
}

}  // namespace grindle
