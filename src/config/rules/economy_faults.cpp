/*
 * Searches a game configuration for settings that can be loaded but make no sense in play, and
 * returns a text for each. FindEconomyFaults first walks all records and checks each one by its
 * type, following box contents through sets and inner boxes where needed. Then it runs the checks
 * that compare records with each other: the trophy road, and the map rounds of the arenas. The
 * checks append to one shared list and change nothing in the configuration.
 */
#include "config/rules/economy_faults.h"

#include <algorithm>
#include <set>
#include <utility>

#include "config/meta/arenas.h"
#include "config/meta/gacha.h"
#include "config/meta/requirements.h"
#include "config/meta/rewards.h"
#include "config/meta/tournaments.h"
#include "config/rules/arena_sequencer.h"
#include "config/rules/requirements.h"
#include "foundation/text/parsing.h"
#include "protostore/records/record_walk.h"

namespace grindle {
namespace {

using Ids = std::set<std::string>;

// Adds the boxes that the prizes of a set hold, and those of the sets that they lead to.
void AddBoxesOfSet(const GameConfig& config, const std::string& setIds, Ids& visitedSets,
                   Ids& boxes) {
    for (const std::string& id : SplitByComma(setIds)) {
        // Sets may lead back to each other; skipping those already visited ends the recursion.
        if (!visitedSets.insert(id).second) continue;
        for (const auto& prize : config.gachaPrizes) {
            if (prize->gachaSetId != id) continue;
            if (prize->reward) {
                boxes.insert(prize->reward->gachaBoxes_id.begin(),
                             prize->reward->gachaBoxes_id.end());
            }
            // The child set is followed even when the prize itself has no reward, and it may again
            // be a list of several sets.
            AddBoxesOfSet(config, prize->childGachaSetId, visitedSets, boxes);
        }
    }
}

// Collects the boxes that can come straight out of this one, by its own reward or by a prize.
// Boxes inside those are left to HoldsItself. One visited list serves all sets of the box, as a
// set reached twice adds nothing new.
Ids GetBoxesIn(const GameConfig& config, const GachaBoxTemplate& box) {
    Ids boxes, sets;
    if (box.reward) {
        boxes.insert(box.reward->gachaBoxes_id.begin(), box.reward->gachaBoxes_id.end());
    }
    for (const std::string& set : box.outputSetIds) AddBoxesOfSet(config, set, sets, boxes);
    for (const auto& set : box.outputSetsWithCounts) {
        AddBoxesOfSet(config, set->setId, sets, boxes);
    }
    return boxes;
}

// Searches outward from the box until its own id turns up: if A gives B and B gives A, opening B
// finds A. Each other box is opened once at most, so a circle that leaves out the starting box
// cannot keep the search going.
bool HoldsItself(const GameConfig& config, const GachaBoxTemplate& box) {
    Ids seen;
    std::vector<const GachaBoxTemplate*> open{&box};
    while (!open.empty()) {
        const GachaBoxTemplate* next = open.back();
        open.pop_back();
        for (const std::string& id : GetBoxesIn(config, *next)) {
            if (id == box.id) return true;
            // An id that leads to no box is passed over here, not reported.
            const auto* inner = seen.insert(id).second ? config.GetGachaBoxeById(id) : nullptr;
            if (inner) open.push_back(inner);
        }
    }
    return false;
}

// Levels count as played once, however often the player comes back.
bool CanBeMet(const RequirePlayedLevel& played) {
    // The count a player can have is therefore 0 or 1, and a demand that neither meets, such as at
    // least 2, can never be fulfilled.
    return Compare(played.comparer, 0, played.count) || Compare(played.comparer, 1, played.count);
}

using Round = std::span<const LevelTemplate* const>;

// How many maps somebody meets, from a given moment on, until he has seen all. After some of them
// he goes on to the next arena.
size_t CountUntilAllAreSeen(size_t levels, Round arena, size_t from, size_t stays, Round next,
                            size_t nextFrom) {
    std::set<const LevelTemplate*> seen;
    size_t played = 0;
    // The limit ends the search when some level never comes up; the result is then one more than
    // the round is long. Neither round may be empty, because its size is the divisor below.
    for (; seen.size() < levels && played <= arena.size(); ++played) {
        const bool hasGoneOn = played >= stays;
        const Round& round = hasGoneOn ? next : arena;
        // Time runs on in both arenas, so after the change the next round continues at nextFrom
        // plus all maps played so far, not at its beginning. For a round A B A C with three
        // levels, a start at index 0 needs 4 maps and one at index 1 needs 3.
        seen.insert(round[((hasGoneOn ? nextFrom : from) + played) % round.size()]);
    }
    return played;
}

// The most maps that somebody who stays in an arena meets until he has seen all.
size_t GetLongestWayThrough(size_t levels, Round arena) {
    size_t longest = 0;
    for (size_t from = 0; from < arena.size(); ++from) {
        // Passing the same arena and start as the next one makes the change of arena have no
        // effect.
        const size_t way = CountUntilAllAreSeen(levels, arena, from, arena.size(), arena, from);
        longest = std::max(longest, way);
    }
    return longest;
}

// The most maps that somebody who goes on to the next arena meets. That one moves a little later,
// so it may be one map behind.
size_t GetLongestWayOn(size_t levels, Round arena, Round next) {
    size_t longest = 0;
    for (size_t from = 0; from < arena.size(); ++from) {
        // Tries each moment of leaving, from after the first map to just before twice the number
        // of levels.
        for (size_t stays = 1; stays < 2 * levels; ++stays) {
            // Adding the size less one steps back by one without going below zero: in a round of
            // 64, a start at 10 becomes 73, which wraps to 9.
            for (const size_t nextFrom : {from, from + next.size() - 1}) {
                const size_t way = CountUntilAllAreSeen(levels, arena, from, stays, next, nextFrom);
                longest = std::max(longest, way);
            }
        }
    }
    return longest;
}

// The maps come by chance, but it is the same for everybody: the order and number of an arena's
// levels decide it.
void CheckMaps(const GameConfig& config, std::vector<std::string>& faults) {
    const auto hasLevels = [](const auto& arena) { return !arena->levels().empty(); };
    // Without any levels there is nothing to judge, and building the sequencer would only log an
    // error for each slot.
    if (!std::ranges::any_of(config.arenas, hasLevels)) return;
    // Draws the same rounds as the game does, so the check judges the real order and not an
    // average.
    const ArenaSequencer maps(config);
    Round before;
    std::set<const LevelTemplate*> levelsBefore;
    for (const auto& arena : config.arenas) {
        // The set drops repeats, so a level that is listed twice counts as one map to see.
        const std::set<const LevelTemplate*> levels(arena->levels().begin(), arena->levels().end());
        const Round round = maps.GetRound(*arena);
        // Arenas with a parent have no round. Skipping them leaves the last arena that has one as
        // the one before.
        if (levels.empty() || round.empty()) continue;
        const auto complain = [&](size_t way, const char* whom) {
            faults.push_back("ArenaTemplate " + arena->id + ".levels_id shows all its " +
                             std::to_string(levels.size()) + " maps only after " +
                             std::to_string(way) + whom +
                             "; list them in another order, or some of them twice");
        };
        const size_t way = GetLongestWayThrough(levels.size(), round);
        // With 8 maps, 15 are accepted and 16 are reported.
        if (way >= 2 * levels.size()) complain(way, "");
        // Stores this arena's levels for the next pass while comparing the old ones. The way on is
        // judged only between neighbours with the same maps, and the first arena never passes, as
        // the stored set is still empty.
        if (std::exchange(levelsBefore, levels) == levels) {
            const size_t wayOn = GetLongestWayOn(levels.size(), before, round);
            // The allowance is wider here: 8 maps may take up to 20, and 7 up to 17, as the
            // division rounds down.
            if (wayOn > 5 * levels.size() / 2) complain(wayOn, " to who comes from the one before");
        }
        before = round;
    }
}

// The end of a season leaves nobody below those whom he had passed.
void CheckTrophyRoad(const GameConfig& config, std::vector<std::string>& faults) {
    std::vector<const TrophyDivision*> road;
    for (const auto& division : config.trophyDivisions) road.push_back(division.Get());
    // The checks compare neighbours, so the divisions must be in rising order, whatever order the
    // configuration has.
    std::ranges::stable_sort(road, {}, &TrophyDivision::minTrophies);
    const TrophyDivision* below = nullptr;
    for (const TrophyDivision* division : road) {
        // A negative value means that the division has no reset.
        const bool isReset = division->seasonCurrencyResetsTo >= 0;
        const bool isResetBelow = below && below->seasonCurrencyResetsTo >= 0;
        // The most that a player in the division below can hold after the season: its reset value
        // or, without one, a trophy less than this division needs. If this one starts at 1500 and
        // the one below has no reset, that is 1499, and a reset to 1400 is reported.
        const int mostBelow = !below         ? 0
                              : isResetBelow ? below->seasonCurrencyResetsTo
                                             : division->minTrophies - 1;
        const std::string place = "TrophyDivision " + division->id + ".seasonCurrencyResetsTo is ";
        if (isResetBelow && !isReset) {
            faults.push_back(place + "missing, and " + below->id + " has it");
        } else if (isReset && division->seasonCurrencyResetsTo < mostBelow) {
            // There is a division below whenever this is reached: for the lowest one the limit is
            // 0, and a reset value is not negative.
            faults.push_back(place + std::to_string(division->seasonCurrencyResetsTo) + ", and " +
                             below->id + " can end with " + std::to_string(mostBelow));
        }
        below = division;
    }
}

// A tournament's ladder ends at its top: nobody plays on there, so no step beyond can pay.
void CheckLadder(const std::string& place, const TournamentSequenceTemplate& ladder,
                 std::vector<std::string>& faults) {
    if (ladder.endsAtPosition < 1) faults.push_back(place + ".endsAtPosition leaves no step");
    for (const auto& step : ladder.steps) {
        // Steps count from 1, and the end itself may pay: a ladder that ends at 5 accepts 1 to 5
        // and reports 0 and 6.
        if (step->position >= 1 && step->position <= ladder.endsAtPosition) continue;
        faults.push_back(place + ".steps pays at " + std::to_string(step->position) +
                         ", and ends at " + std::to_string(ladder.endsAtPosition));
    }
}

}  // namespace

std::vector<std::string> FindEconomyFaults(const GameConfig& config) {
    std::vector<std::string> faults;
    // The walk also reaches records nested in others, and the place names the spot for the
    // message. Each record is tried as every type of interest, and the checks for the other types
    // are skipped.
    ForEachRecord(config, [&](const std::string& place, const ProtoItem& record) {
        const auto* reward = As<RewardTemplate>(&record);
        if (reward &&
            !(reward->gears_id.empty() && reward->heroes_id.empty() && reward->heroXPs.empty())) {
            faults.push_back(place + " promises gear, heroes or experience, which nobody gets");
        }
        const auto* played = As<RequirePlayedLevel>(&record);
        if (played && !CanBeMet(*played)) {
            faults.push_back(place + " asks for a level more often than it counts");
        }
        const auto* box = As<GachaBoxTemplate>(&record);
        if (box && HoldsItself(config, *box)) faults.push_back(place + " holds itself");
        const auto* ladder = As<TournamentSequenceTemplate>(&record);
        if (ladder) CheckLadder(place, *ladder, faults);
        const auto* contest = As<TournamentTemplate>(&record);
        // A tournament with a single round has nothing to tell apart, so it may be shorter than a
        // day.
        if (contest && contest->rounds > 1 && contest->duration() < std::chrono::days(1)) {
            faults.push_back(place + ".rounds share the day that tells them apart");
        }
    });
    // These need the whole configuration, so they run once, after the walk, and their faults come
    // last.
    CheckTrophyRoad(config, faults);
    CheckMaps(config, faults);
    return faults;
}

}  // namespace grindle
