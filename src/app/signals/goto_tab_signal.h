#pragma once

#include <string>
#include <variant>

#include "foundation/signals/signal.h"

namespace grindle {

struct CurrencyTemplate;
struct EntityTemplate;
struct LeaderboardGroup;
struct TournamentTemplate;

// The places of the main menu. The profile and the divisions are dialogs in front of it.
enum class MenuTab { Shop, Social, Heroes, Hero, Leaderboard, Arenas, News, Profile, Divisions, None };

// What is to be seen there first; the id of a story for the news.
using ScreenLaunchData =
    std::variant<std::monostate, const CurrencyTemplate*, const EntityTemplate*,
                 const LeaderboardGroup*, const TournamentTemplate*, std::string>;

class GotoTabSignal : public Signal<MenuTab, const ScreenLaunchData&> {};

}  // namespace grindle
