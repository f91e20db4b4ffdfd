#include "meta/leaderboards/leaderboard_api.h"

#include <algorithm>

#include "app/constants/app_config.h"
#include "config/gameplay/levels.h"
#include "config/meta/arenas.h"
#include "config/meta/leaderboards.h"
#include "engine/container/container.h"
#include "foundation/http/private_address.h"
#include "foundation/logging/logger.h"
#include "foundation/text/percent_encoding.h"
#include "foundation/text/unicode.h"
#include "meta/arenas/player_arena_seasons.h"
#include "meta/arenas/player_arenas.h"
#include "meta/guild/player_guild.h"
#include "meta/profile/player_profile.h"
#include "protostore/json/tessel_json.h"
#include "social/guilds/guild.h"

namespace grindle {
namespace {

constexpr const char* kChannel = "leaderboards";

LeaderboardUserData Describe(PlayerProfile& profile, const LevelTemplate* level) {
    LeaderboardUserData user;
    user.name = profile.Name();
    user.avatarId = profile.AvatarId();
    if (Guild* guild = profile.Guild.Alliance()) user.guildName = guild->Data().name;
    if (level) user.level = level->id;
    if (const TrophyDivision* division = profile.Arenas.TrophiesDivision()) {
        user.division = division->id;
    }
    if (const ArenaSeasonTemplate* season = profile.ArenaSeasons.PlayerSeason()) {
        user.season = LeaderboardApi::SeasonHash(season->id);
        user.cycle = profile.ArenaSeasons.PlayerSeasonCycle();
    }
    return user;
}

LeaderboardData Unescape(const LeaderboardEntry& entry) {
    LeaderboardData data{.Id = FormDecode(entry.id), .Score = entry.score};
    if (entry.userData.empty()) return data;
    try {
        const auto user = TesselJson::Deserialize<LeaderboardUserData>(FormDecode(entry.userData));
        if (user) data.User = *user;
    } catch (const Error& error) {
        Logger::WarnCh(kChannel, "Nothing is known of", data.Id, "-", error.what());
    }
    return data;
}

std::string Shorten(std::string_view text) {
    return std::string(text.size() > 160 ? text.substr(0, 128) : text);
}

// Reads an answer; false for none, and for one that cannot be understood.
template <class Read>
bool TakeAnswer(const HttpReply& reply, Read read) {
    const std::string_view text = reply.Text();
    if (!reply.error.empty() || reply.status != 200 || text.empty()) {
        Logger::WarnCh(kChannel, "No answer:", reply.status, reply.error);
        return false;
    }
    Logger::InfoCh(kChannel, "Loaded", text.size(), "bytes:", Shorten(text));
    try {
        read(text);
        return true;
    } catch (const Error& error) {
        Logger::WarnCh(kChannel, "Leaderboard Deserialize error", error.what());
        return false;
    }
}

}  // namespace

void LeaderboardApi::Inject(Container& scope) {
    http_ = &scope.Get<HttpClient>();
    const std::string& url = scope.Get<const AppConfig>().LEADERBOARDS_URL;
    if (IsPrivateAddress(url)) {  // what it stores about players must not travel in the clear
        url_ = url;
    } else if (!url.empty()) {
        Logger::WarnCh(kChannel, "Leaderboards are only used over HTTPS, not at", url);
    }
}

int LeaderboardApi::SeasonHash(std::string_view seasonId) {
    uint32_t hash = 0;
    for (const char16_t unit : ToUtf16(seasonId)) hash = hash * 31 + unit;
    return static_cast<int>(hash);
}

std::string LeaderboardApi::GetGroupKeyEscaped(std::string_view key) {
    return FormEncode("Bramble" + std::string(key));
}

std::string LeaderboardApi::AddressOf(std::string_view key) const {
    return url_ + "/leaderboards/" + GetGroupKeyEscaped(key);
}

std::shared_ptr<const HttpExchange> LeaderboardApi::Submit(PlayerProfile& profile,
                                                           const LeaderboardGroup& leaderboard,
                                                           int score,
                                                           const LevelTemplate* level) const {
    Guild* guild = profile.Guild.Alliance();
    if (!IsAvailable() || (leaderboard.guildBound && !guild)) return nullptr;
    LeaderboardUserData user = Describe(profile, level);
    if (leaderboard.guildBound) user.name = guild->Data().name;
    std::string address = AddressOf(leaderboard.databaseKey) + "/" +
                          PercentEncode(leaderboard.guildBound ? guild->Id() : profile.Varnel());
    if (leaderboard.additive) {
        address += "/increment?amount=" + std::to_string(score);
    } else {
        const bool keepsBest = leaderboard.guildBound || leaderboard.lifetime;
        address += "?score=" + std::to_string(score) +
                   "&discardUnlessGreater=" + (keepsBest ? "true" : "false");
    }
    address += "&userData=" + FormEncode(TesselJson::Serialize(&user));
    Logger::InfoCh(kChannel, "Submitting", leaderboard.additive ? "(add)" : "(set)",
                   "leaderboard @", address);
    return http_->Send({.url = address, .body = std::vector<uint8_t>{0}});
}

Routine LeaderboardApi::LoadLeaderboard(std::string key, std::shared_ptr<Scores> scores) const {
    if (key.empty() || !IsAvailable()) co_return;
    const std::string address = AddressOf(key) + "?count=100&withUserData=true";
    Logger::InfoCh(kChannel, "Getting leaderboard @", address);
    const auto exchange = http_->Send({.url = address, .maxReplySize = 1 << 20});
    co_await exchange;
    scores->Failed = !TakeAnswer(exchange->Reply(), [&](std::string_view text) {
        const auto response = TesselJson::Deserialize<LeaderboardResponse>(text);
        if (!response) return;
        for (const auto& entry : response->scores) {
            if (entry) scores->Best.push_back(Unescape(*entry));
        }
        std::ranges::stable_sort(scores->Best, std::greater(), &LeaderboardData::Score);
    });
}

Routine LeaderboardApi::LoadPlayerPosition(std::string key, std::string id,
                                           std::shared_ptr<Position> position) const {
    if (key.empty() || id.empty() || !IsAvailable()) co_return;
    const std::string address = AddressOf(key) + "/" + PercentEncode(id);
    Logger::InfoCh(kChannel, "Getting player rank @", address);
    const auto exchange = http_->Send({.url = address, .maxReplySize = 1 << 16});
    co_await exchange;
    position->Failed = !TakeAnswer(exchange->Reply(), [&](std::string_view text) {
        const auto response = TesselJson::Deserialize<LeaderboardPlayerResponse>(text);
        position->Place = response ? std::max(0, response->position) : 0;
    });
}

}  // namespace grindle
