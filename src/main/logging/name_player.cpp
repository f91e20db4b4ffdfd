#include "main/logging/name_player.h"

#include "app/scopes/scopes.h"
#include "main/logging/game_logging.h"
#include "meta/profile/user_profile.h"
#include "net/match/contract/multiplayer_matchmaking.h"

namespace grindle {
namespace {

Routine AddRegion(LogFields fields, IMultiplayerMatchmaking* matchmaking) {
    while (matchmaking->RegionString().empty()) co_await NextFrame{};
    fields["region"] = matchmaking->RegionString();
    if (auto* logging = GameLogging::Instance()) logging->SetPlayer(fields);
}

}  // namespace

void NamePlayerInLog(Container& session) {
    auto* logging = GameLogging::Instance();
    if (!logging) return;
    auto& user = session.Get<UserProfile>();
    const LogFields fields{{"varnel", user.Varnel()},
                           {"playerName", user.Profile.Name()},
                           {"multiplayerMode", user.MultiplayerMode()}};
    logging->SetPlayer(fields);
    session.Get<SessionTaskletRunner>().StartTasklet(
        AddRegion(fields, &session.Get<IMultiplayerMatchmaking>()));
}

void NameNobodyInLog() {
    if (auto* logging = GameLogging::Instance()) logging->SetPlayer({});
}

}  // namespace grindle
