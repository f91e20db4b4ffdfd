#pragma once

#include <set>
#include <string>
#include <vector>

#include "config/root/game_config.h"
#include "config/root/lang_config.h"
#include "config/social/news.h"

namespace grindle {

// Names in the data that are not those of records.
struct Names {
    std::set<std::string> sounds;
    std::set<std::string> music;          // what the event "Music" can be switched to
    std::set<std::string> announcements;  // what the announcer says
    std::set<std::string> triggers;       // parameters of animations
    std::set<std::string> parts;          // of prototypes, bones among them
    std::set<std::string> models;         // prototypes that show something
};

// What would break a match, a menu or a login, or be missed by nobody but the players, each with
// its place.
std::vector<std::string> FindGameFaults(const GameConfig& config, const Names& names);
// Maps, weapons and things that nothing leads to.
std::vector<std::string> FindLostThings(const GameConfig& config);
// Languages that are not complete, and texts in none of them.
std::vector<std::string> FindTextFaults(const LangConfig& texts);
// News that nobody would ever get to see.
std::vector<std::string> FindNewsFaults(const NewsConfig& news);

}  // namespace grindle
