#include "main/services/services_installer.h"

#include "engine/container/container.h"
#include "main/login/services_login.h"
#include "main/services/bramble_comms.h"
#include "meta/guild/game_notification_service.h"
#include "net/backend/game/game_service.h"
#include "net/backend/users/user_service.h"
#include "net/match/contract/match_app.h"
#include "protostore/json/game_web_service.h"
#include "social/guilds/guild_services.h"

namespace grindle {

void InstallServices(Container& session, IMatchApp& app) {
    session.BindSingle<GameWebService>([&app](Container&) { return &app.WebService(); });
    session.BindSingle<UserService>();
    session.BindSingle<GameService>();
    session.BindSingle<GameAllianceService>();
    session.BindSingle<GuildService>();
    session.BindSingle<GameNotificationService>();
    session.BindComponent<BrambleComms>();
    session.BindSingle<ServicesLogin>();
}

}  // namespace grindle
