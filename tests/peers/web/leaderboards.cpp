/*
 * Keeps scores in nested maps and answers requests about them. AnswerRequest splits the path into
 * its steps and the query into values; the number of steps and the HTTP method then decide whether
 * it lists the best, tells one entrant's position or changes a score. TellBest and TellPosition
 * only read what the changes have left in the map.
 */
#include "peers/web/leaderboards.h"

#include <algorithm>
#include <charconv>
#include <vector>

#include "foundation/text/percent_encoding.h"
#include "net/backend/game/leaderboards.h"
#include "peers/refusal.h"
#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

// The parts of a text, without the separators.
std::vector<std::string> Split(const std::string& text, char separator) {
    // Starts with one empty part, so n separators give n + 1 parts: "/leaderboards/a" becomes "",
    // "leaderboards" and "a", and the key stands at index 2.
    std::vector<std::string> parts(1);
    for (const char c : text) {
        if (c == separator) {
            parts.emplace_back();
        } else {
            parts.back() += c;
        }
    }
    return parts;
}

std::map<std::string, std::string> ReadQuery(const std::string& query) {
    std::map<std::string, std::string> values;
    for (const std::string& pair : Split(query, '&')) {
        // Without "=" the whole pair is the name and the value is empty. Both minima keep substr
        // within the pair. If a name comes twice, the last value stays.
        const size_t equals = std::min(pair.find('='), pair.size());
        values[pair.substr(0, equals)] =
            FormDecode(std::string_view(pair).substr(std::min(equals + 1, pair.size())));
    }
    return values;
}

int NumberIn(const std::map<std::string, std::string>& query, const char* name) {
    const auto found = query.find(name);
    int number = 0;
    const char* begin = found == query.end() ? "" : found->second.c_str();
    const char* end = begin + std::string_view(begin).size();
    // The number must fill the whole value: "-5" passes, while "", "12x" and "+5" are refused.
    if (begin == end || std::from_chars(begin, end, number).ptr != end) {
        throw Refusal(400, std::string(name) + " is missing.");
    }
    return number;
}

}  // namespace

std::optional<std::string> Leaderboards::AnswerRequest(const std::string& path, const std::string&,
                                                       const std::string& request) {
    const size_t mark = std::min(path.find('?'), path.size());
    const std::vector<std::string> way = Split(path.substr(0, mark), '/');
    if (way.size() < 3 || way[1] != "leaderboards") return {};
    const auto query = ReadQuery(path.substr(std::min(mark + 1, path.size())));
    // Decoded only after the split, so that an encoded slash stays within its key.
    const std::string key = FormDecode(way[2]);
    if (way.size() == 3) return TellBest(key, static_cast<size_t>(NumberIn(query, "count")));
    const std::string id = FormDecode(way[3]);
    if (!request.starts_with("POST")) return TellPosition(key, id);

    auto& entries = all[key];
    // Must be asked before entries[id] creates the entry with score 0. A first score of -5 is thus
    // kept even with discardUnlessGreater, though it is less than that 0.
    const bool isNew = !entries.contains(id);
    Entry& entry = entries[id];
    if (way.size() == 5 && way[4] == "increment") {
        entry.score += NumberIn(query, "amount");
    } else {
        const int score = NumberIn(query, "score");
        const bool keepsBest =
            query.contains("discardUnlessGreater") && query.at("discardUnlessGreater") == "true";
        if (keepsBest && !isNew && score <= entry.score) return "{}";
        entry.score = score;
    }
    entry.userData = query.contains("userData") ? query.at("userData") : "";
    return "{}";
}

std::string Leaderboards::TellBest(const std::string& key, size_t count) const {
    LeaderboardResponse response;
    const auto found = all.find(key);
    if (found != all.end()) {
        for (const auto& [id, entry] : found->second) {
            LeaderboardEntry& told = response.scores.emplace_back().Make();
            told.id = FormEncode(id);
            told.userData = FormEncode(entry.userData);
            told.score = entry.score;
        }
    }
    // The map yields entrants in the order of their ids, and a stable sort keeps it among equals.
    // With a = 5, b = 9, c = 5 and count = 2 the answer is b, a.
    std::ranges::stable_sort(response.scores, std::greater(),
                             [](const auto& entry) { return entry->score; });
    response.scores.resize(std::min(response.scores.size(), count));
    return TesselJson::Serialize(&response);
}

std::string Leaderboards::TellPosition(const std::string& key, const std::string& id) const {
    const auto found = all.find(key);
    if (found == all.end() || !found->second.contains(id)) return "null";
    const int score = found->second.at(id).score;
    LeaderboardPlayerResponse response;
    response.id = id;
    // Counts only strictly better scores, so equals share a position: with 5, 9 and 5 both fives
    // are second.
    response.position =
        1 + static_cast<int>(std::ranges::count_if(
                found->second, [&](const auto& entry) { return entry.second.score > score; }));
    return TesselJson::Serialize(&response);
}

}  // namespace grindle
