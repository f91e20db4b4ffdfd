#pragma once

#include <map>
#include <string>

#include "foundation/platform/packed_resources.h"
#include "peers/accounts.h"
#include "peers/switches.h"
#include "peers/web/web_service.h"

namespace grindle {

class TestGuilds;
struct SyncRequest;
struct SyncResponse;

// The game service: "/sync" after each login, and the files that it names. It takes profiles and
// finished matches, adds up what guilds earn, and tells how a match has ended.
class GameWeb : public IWebService {
  public:
    GameWeb(Accounts& accounts, TestGuilds& guilds, Switches& switches)
        : accounts_(accounts), guilds_(guilds), switches_(switches) {}

    std::string url;                              // where clients find this
    std::map<std::string, std::string> profiles;  // as JSON, by account
    std::map<std::string, std::string> results;   // as Base64, by room
    std::map<std::string, std::string> replays;   // of those rooms

    std::optional<std::string> Answer(const std::string& path, const std::string& body) override;

  private:
    std::string TellRoom(const std::string& id) const;
    SyncResponse Sync(const SyncRequest& request, const Trouble& trouble) const;
    // The packaged database under a newer version, compressed.
    std::string MakeFile(const std::string& database) const;

    const TestAccount& AccountOf(const std::string& ticket) const;

    Accounts& accounts_;
    TestGuilds& guilds_;
    Switches& switches_;
    const PackedResources resources_;
};

}  // namespace grindle
