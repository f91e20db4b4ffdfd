#include "meta/services/uploads.h"

#include "app/config/game_config_handle.h"
#include "app/constants/app_config.h"
#include "app/scopes/scopes.h"
#include "config/root/settings.h"
#include "foundation/text/base64.h"
#include "net/backend/game/game_uploads.h"
#include "protostore/json/game_web_service.h"

namespace grindle {

void GameServiceUpload::Inject(Container& session) {
    session.Get(gameConfig_, web_);
    deployment_ = &session.Get<const AppConfig>();
    tasklets_ = &session.Get<SessionTaskletRunner>();
}

// A session's last save comes too late to be sent: no routines are played any more.
void GameServiceUpload::Post(const char* path, const ProtoItem& body) const {
    if (deployment_->GAME_SERVICE_URL.empty() || !tasklets_) return;
    tasklets_->StartTasklet(web_->SendRequest(
        std::make_shared<GameWebService::Request>(deployment_->GAME_SERVICE_URL + path, &body)));
}

void UserProfileUploadCommand::Execute(const std::string& varnel, const PlayerProfileTO& profile) {
    const auto& settings = gameConfig_->Data().Settings;
    if (settings && !settings->uploadProfileOnSave) return;
    ProfileRequest body;
    body.varnel = varnel;
    body.profile = TesselJson::Serialize(&profile);
    Post("/profile", body);
}

void MatchResultUploadCommand::Execute(const MatchResultUploadData& data) {
    const auto& config = gameConfig_->Data().multiplayerConfig;
    if (config && !config->uploadMatchResultOnSave) return;
    MatchResultUploadRequest body;
    body.varnel = data.varnel;
    body.roomId = data.roomId;
    body.events = ToBase64(data.worldSetupAndEventStream.ToBytes());
    body.result = ToBase64(data.result);
    Post("/room", body);
}

}  // namespace grindle
