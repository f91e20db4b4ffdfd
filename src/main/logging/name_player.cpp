#include "main/logging/name_player.h"

#include "app/scopes/scopes.h"
#include "main/logging/game_logging.h"
#include "meta/profile/user_profile.h"
#include "net/match/contract/multiplayer_matchmaking.h"

namespace grindle {
namespace {

// The player may take another name, and his region is known only after a while.
Routine KeepNaming(UserProfile* user, IMultiplayerMatchmaking* matchmaking) {
    while (auto* logging = GameLogging::Instance()) {
        LogFields fields{{"varnel", user->Varnel()},
                         {"playerName", user->Profile.Name()},
                         {"multiplayerMode", user->MultiplayerMode()}};
        const std::string region = matchmaking->RegionString();
        if (!region.empty()) fields["region"] = region;
        logging->SetPlayer(fields);
        co_await RealSeconds{1};
    }
}

}  // namespace

void NamePlayerInLog(Container& session) {
    session.Get<SessionTaskletRunner>().StartTasklet(
        KeepNaming(&session.Get<UserProfile>(), &session.Get<IMultiplayerMatchmaking>()));
}

void NameNobodyInLog() {
    if (auto* logging = GameLogging::Instance()) logging->SetPlayer({});
}

}  // namespace grindle
