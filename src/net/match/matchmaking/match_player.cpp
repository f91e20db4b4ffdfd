#include "net/match/matchmaking/match_player.h"

#include "config/meta/arenas.h"
#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "foundation/platform/app_version.h"
#include "foundation/random/guid.h"
#include "foundation/text/qz_lang.h"
#include "simulation/core/world_setup.h"

namespace grindle {

RatingWindow GetOpponents(const IMatchPlayer& player, const GameConfig& config) {
    static const MatchMakingConfig kNoConfig;
    const auto& own = config.matchmakingConfig;
    return GetRatingWindow(own ? *own : kNoConfig, &player.Division(), player.Trophies());
}

std::string GetLobby(const IMatchPlayer& player, const GameConfig& config,
                     const std::string& format, const Replacements& values) {
    if (player.AlwaysAlone()) return "Editor-" + NewGuid();
    if (format.empty()) return std::string("Bramble-") + kAppVersion + "-" + config.version;
    Replacements all = values;
    all.merge(player.Descriptions());
    all.emplace("engineVersion", WorldSetup::VERSION);
    all.emplace("appVersion", kAppVersion);
    all.emplace("cmsVersion", config.version);
    all.emplace("mmr", std::to_string(player.Trophies()));
    all.emplace("protocol",
                std::string(TypeOf(player.Mode()).NameOf(static_cast<int32_t>(player.Mode()))));
    std::string lobby = QZLang::ReplaceString(format, all);
    std::erase_if(lobby, [](char c) { return c == '[' || c == ']'; });  // of unknown keys
    return lobby;
}

}  // namespace grindle
