#include "peers/switches.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>

#include "foundation/core/errors.h"

namespace grindle {
namespace {

struct Word {
    std::string_view name;
    const char* meaning;
    void (*set)(Trouble& trouble, const std::string& value);
};
constexpr Word kWords[] = {
    {"once", "only the next answer", [](Trouble& t, const std::string&) { t.once = true; }},
    {"slow", "so many seconds late",
     [](Trouble& t, const std::string& v) { t.slow = std::atof(v.c_str()); }},
    {"silent", "no answer", [](Trouble& t, const std::string&) { t.silent = true; }},
    {"hang-up", "the connection ends", [](Trouble& t, const std::string&) { t.hangUp = true; }},
    {"half", "half of it, then nothing", [](Trouble& t, const std::string&) { t.half = true; }},
    {"garbage", "random bytes", [](Trouble& t, const std::string&) { t.garbage = true; }},
    {"single-bytes", "one at a time", [](Trouble& t, const std::string&) { t.singleBytes = true; }},
    {"twice", "the same again", [](Trouble& t, const std::string&) { t.twice = true; }},
    {"bare", "without the records in it", [](Trouble& t, const std::string&) { t.bare = true; }},
    {"shortened", "a batch without its last answer",
     [](Trouble& t, const std::string&) { t.shortened = true; }},
    {"newest-first", "notificationservice: what was told, in the wrong order",
     [](Trouble& t, const std::string&) { t.newestFirst = true; }},
    {"ends", "guild-season, guild-day: it is over now; tournament: in newer data it ends soon",
     [](Trouble& t, const std::string&) { t.ends = true; }},
    {"status", "this number",
     [](Trouble& t, const std::string& v) { t.status = std::atoi(v.c_str()); }},
    {"refuses", "each call to a service of the gateway, with this text",
     [](Trouble& t, const std::string& v) { t.refuses = v; }},
    {"redirect", "to this HOST:PORT", [](Trouble& t, const std::string& v) { t.redirect = v; }},
    {"stranger", "connect: a wrong certificate",
     [](Trouble& t, const std::string&) { t.stranger = true; }},
    {"notices", "relay: lost lines after so many seconds; who comes back has another number",
     [](Trouble& t, const std::string& v) { t.notices = std::atof(v.c_str()); }},
    {"body", "this text over HTTP", [](Trouble& t, const std::string& v) { t.body = v; }},
    {"maintenance", "sync: this text instead of a game",
     [](Trouble& t, const std::string& v) { t.maintenance = v; }},
    {"newer", "sync: there is newer data, such as \"game\" or \"lang+news\"",
     [](Trouble& t, const std::string& v) { t.newer = v; }},
};

}  // namespace

std::string Switches::Help() {
    std::string help;
    for (const Word& word : kWords) {
        const std::string name(word.name);
        help += "    " + name + std::string(20 - name.size(), ' ') + word.meaning + "\n";
    }
    return help;
}

void Switches::Set(std::string_view text) {
    const size_t equals = std::min(text.find('='), text.size());
    const std::string step(text.substr(0, equals));
    std::string_view rest = text.substr(std::min(equals + 1, text.size()));
    Trouble trouble;
    while (!rest.empty()) {
        const std::string_view part = rest.substr(0, rest.find(','));
        rest.remove_prefix(std::min(part.size() + 1, rest.size()));
        const std::string_view name = part.substr(0, part.find(':'));
        const auto word = std::ranges::find(kWords, name, &Word::name);
        if (word == std::end(kWords)) throw Error("No such switch: " + std::string(name));
        word->set(trouble, std::string(part.substr(std::min(name.size() + 1, part.size()))));
    }
    troubles_[step] = trouble;
}

Trouble Switches::Take(const std::string& step) {
    const Trouble trouble = Of(step);
    if (trouble.once) troubles_.erase(step);
    return trouble;
}

const Trouble& Switches::Of(const std::string& step) const {
    static const Trouble none;
    const auto found = troubles_.find(step);
    return found == troubles_.end() ? none : found->second;
}

}  // namespace grindle
