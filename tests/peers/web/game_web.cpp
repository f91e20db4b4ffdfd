/*
 * Answers the game client by path: it reads the JSON body into a record, then keeps what came or
 * builds a reply. Uploads land in the maps of GameWeb, and TellRoom answers later from the same
 * results. Sync may hand out links under "/files/", which come back here as requests that MakeFile
 * serves, built anew each time from the packaged databases. A path that matches nothing gives an
 * empty optional, so that the next service can try.
 */
#include "peers/web/game_web.h"

#include "config/root/game_config.h"
#include "config/root/lang_config.h"
#include "config/social/news.h"
#include "foundation/bytes/gzip.h"
#include "foundation/platform/clock.h"
#include "net/backend/game/game_uploads.h"
#include "net/backend/game/sync.h"
#include "peers/guilds/test_guilds.h"
#include "peers/refusal.h"
#include "peers/web/planned_news.h"
#include "peers/web/planned_tournaments.h"
#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

// MakeFile stamps this version on each database, and Sync compares it with what the client holds.
// Both must use the same text, or a client that has taken a file would be offered it again at each
// sync.
constexpr const char* kNewer = "newer";
constexpr const char* kFiles = "/files/";
constexpr const char* kRoom = "/room/";

template <class Database>
Box<Database> WithNewerVersion(const std::vector<uint8_t>& bytes) {
    auto database = FromBytes<Database>(bytes);
    database->version = kNewer;
    return database;
}

}  // namespace

std::optional<std::string> GameWeb::Answer(const std::string& path, const std::string& body) {
    if (path.starts_with(kFiles)) return MakeFile(path.substr(std::string_view(kFiles).size()));
    if (path == "/profile") {
        auto upload = TesselJson::Deserialize<ProfileRequest>(body);
        profiles[upload->varnel] = std::move(upload->profile);
        return "{}";
    }
    // The bare path is an upload, while "/room/" with an id behind it is a question. Result and
    // replay are kept under the same room id, and a second upload replaces both.
    if (path == "/room") {
        auto upload = TesselJson::Deserialize<MatchResultUploadRequest>(body);
        results[upload->roomId] = std::move(upload->result);
        replays[upload->roomId] = std::move(upload->events);
        return "{}";
    }
    if (path.starts_with(kRoom)) return TellRoom(path.substr(std::string_view(kRoom).size()));
    if (path == "/season/submit") {
        const auto submitted = TesselJson::Deserialize<SubmitGuildSeasonRequest>(body);
        // AccountOf throws for an unknown ticket before Submit can run, so a refused client
        // changes nothing in the guilds.
        const SubmitGuildSeasonResponse answer =
            guilds_.Submit(submitted->score, AccountOf(submitted->authTicket));
        return TesselJson::Serialize(&answer);
    }
    if (path != "/sync") return {};
    const SyncResponse response =
        Sync(*TesselJson::Deserialize<SyncRequest>(body), switches_.Of("sync"));
    return TesselJson::Serialize(&response);
}

const TestAccount& GameWeb::AccountOf(const std::string& ticket) const {
    const TestAccount* account = accounts_.FindByTicket(ticket);
    if (!account) throw Refusal(403, "Please log in again.");
    return *account;
}

std::string GameWeb::TellRoom(const std::string& id) const {
    const auto found = results.find(id);
    if (found == results.end()) throw Refusal(404, "There is no such room.");
    RoomResponse response;
    response.roomId = id;
    response.result = found->second;
    return TesselJson::Serialize(&response);
}

SyncResponse GameWeb::Sync(const SyncRequest& request, const Trouble& trouble) const {
    SyncResponse response;
    guilds_.Describe(AccountOf(request.authTicket).varnel, response);
    response.errorMessage = trouble.maintenance;
    // Gives a link only if the switch names the database and the client does not hold the new
    // version yet. With newer = "game" and an older version held, the result is url +
    // "/files/game"; otherwise it is an empty text.
    const auto offer = [&](const char* database, const std::string& held) {
        const bool isNewer = trouble.newer.find(database) != std::string::npos && held != kNewer;
        return isNewer ? url + kFiles + database : "";
    };
    response.gameConfig = offer("game", request.gameConfig);
    response.langConfig = offer("lang", request.langConfig);
    response.newsConfig = offer("news", request.newsConfig);
    return response;
}

std::string GameWeb::MakeFile(const std::string& database) const {
    const int64_t nowMs =
        DateTimeToUnixMs(std::chrono::floor<std::chrono::milliseconds>(SystemClock().UtcNow()));
    std::vector<uint8_t> file;
    if (database == "game") {
        auto game = WithNewerVersion<GameConfig>(resources_.Read("GameConfig").value());
        PlanTournaments(*game, nowMs, switches_.Of("tournament").ends);
        file = game->ToBytes();
    } else if (database == "lang") {
        file = WithNewerVersion<LangConfig>(resources_.Read("LangConfig").value())->ToBytes();
    } else if (database == "news") {
        auto news = WithNewerVersion<NewsConfig>(resources_.Read("NewsConfig").value());
        PlanNews(*news, nowMs);
        file = news->ToBytes();
    } else {
        throw Error("There is no file " + database);
    }
    const std::vector<uint8_t> gzip = Gzip(file);
    // Built from iterators, since compressed bytes may include zeros, at which a C string would
    // end.
    return {gzip.begin(), gzip.end()};
}

}  // namespace grindle
