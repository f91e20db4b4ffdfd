#include "net/match/contract/network_setup.h"

#include "config/root/game_config.h"
#include "config/rules/joining.h"
#include "foundation/text/base64.h"
#include "simulation/core/world_setup.h"

namespace grindle {

SetupPtr ReadNetworkSetup(std::span<const uint8_t> bytes, const IMatchApp& app) {
    if (bytes.empty()) throw Error("SetupTO is null from server.");
    const auto setup =
        std::make_shared<WorldSetupTO>(*FromBytes<WorldSetupTO>(bytes, &app.GameData().Root()));
    if (!WorldSetup::HasOurVersions(*setup)) throw OtherVersionError();
    if (!AcceptNetworkSetup(*setup, !app.ForDevelopers())) {
        throw Error("No match for this game: level " + setup->level_id + ".");
    }
    return setup;
}

SetupPtr ReadNetworkSetup(std::string_view base64, const IMatchApp& app) {
    const auto bytes = FromBase64(base64);
    if (!bytes) throw Error("The setup is no Base64.");
    return ReadNetworkSetup(*bytes, app);
}

}  // namespace grindle
