#pragma once

#include <variant>

#include "foundation/signals/signal.h"

namespace grindle {

class QZNewsStoryHandle;
struct CurrencyTemplate;
struct EntityTemplate;
struct LeaderboardGroup;
struct TournamentTemplate;

// The places of the main menu. The profile and the divisions are dialogs in front of it.
enum class MenuPlace {
    Shop,
    Social,
    Heroes,
    Hero,
    Leaderboard,
    Arenas,
    News,
    Profile,
    Divisions,
    None
};

// What is to be seen first at such a place.
using ScreenLaunchData =
    std::variant<std::monostate, const CurrencyTemplate*, const EntityTemplate*,
                 const LeaderboardGroup*, const TournamentTemplate*, const QZNewsStoryHandle*>;

class GotoTabSignal : public Signal<MenuPlace, const ScreenLaunchData&> {};

}  // namespace grindle
