/*
 * Keeps the kills in a list and walks it backwards from the newest to find out what that kill
 * amounted to. CalculateAchievements joins the counts with the rules on who may hear of them, and
 * fills in the texts. Nothing is kept between calls but the list, so a kill has to go in through
 * EntityKilled before it is asked about.
 */
#include "simulation/level/achievement_detector.h"

#include "config/gameplay/gameplay_settings.h"
#include "foundation/text/qz_lang.h"
#include "simulation/players/world_player.h"

namespace grindle {
namespace {

// Adds the call for exactly this count of kills.
template <class Entries>
void AddForCount(std::vector<AchievementDetector::Achievement>& found, const Entries& entries,
                 int count, const Replacements& names) {
    for (const auto& entry : entries) {
        // The count must match exactly: with entries for 3 and 5, a fourth kill adds nothing. The
        // first match wins, so a second entry for the same amount is not reached.
        if (entry->amount != count) continue;
        found.push_back({QZLang::ReplaceString(entry->message, names), entry->soundTrigger,
                         entry->voEvent, entry->voScenoObject});
        return;
    }
}

}  // namespace

bool AchievementDetector::ShouldCalculate(const WorldPlayer& player, const WorldPlayer& user,
                                          InGameAchievementsAnnounceLevel level) {
    switch (level) {
        case InGameAchievementsAnnounceLevel::AllTeams:
            return true;
        case InGameAchievementsAnnounceLevel::YourTeam:
            return player.Team == user.Team;
        case InGameAchievementsAnnounceLevel::JustSelf:
            return &player == &user;
        default:
            return false;
    }
}

std::vector<AchievementDetector::Achievement> AchievementDetector::CalculateAchievements(
    const WorldPlayer& user) const {
    std::vector<Achievement> found;
    // The counting methods take kills_.back() without a check, so an empty list has to end here.
    if (kills_.empty()) return found;
    const Kill& last = kills_.back();
    const auto isHeard = [&](InGameAchievementsAnnounceLevel level) {
        return ShouldCalculate(*last.killer, user, level);
    };
    const Replacements killer{{"killer", last.killer->Name()}};
    if (isHeard(rules_.multipleKillAnnounceLevel)) {
        AddForCount(found, rules_.multipleKill, CountMultipleKill(), killer);
    }
    if (isHeard(rules_.killStreakAnnounce)) {
        AddForCount(found, rules_.killStreaks, CountKillStreak(), killer);
    }
    const int revenge = CountRevenge();
    // Unlike the counts above, revenge needs a minimum and not an exact amount, and the number
    // itself goes into the text.
    if (isHeard(rules_.revengeAnnounce) && revenge >= rules_.revengeKillAmount) {
        found.push_back({QZLang::ReplaceString(rules_.revengeStringFormat,
                                               {{"killer", last.killer->Name()},
                                                {"victim", last.victim->Name()},
                                                {"revengeCount", std::to_string(revenge)}}),
                         rules_.revengeSoundTrigger, "", ""});
    }
    if (isHeard(rules_.defenderAnnounce) && last.defended) {
        found.push_back({QZLang::ReplaceString(rules_.defenderStringFormat, killer),
                         rules_.defenderSoundTrigger, "", ""});
    }
    return found;
}

// Kills in quick succession, each within the time window after the one before.
int AchievementDetector::CountMultipleKill() const {
    const FixedNumber window = FixedNumber::FromTwoDecimal(rules_.multipleKillTimeWindow2dp);
    const int killer = kills_.back().killerUid;
    FixedNumber time = kills_.back().time;
    int count = 0;
    for (auto kill = kills_.rbegin(); kill != kills_.rend(); ++kill) {
        if (kill->killerUid == killer) {
            // The window runs from kill to kill, not from the first to the last. With 4 seconds
            // and kills at 1, 6, 9 and 12, the gaps backwards are 3, 3 and 5, so the count is 3. A
            // gap of exactly the window still counts.
            if (time - kill->time > window) break;
            time = kill->time;
            ++count;
        }
        // Kills from before the entity's own death do not count, even if they lie within the
        // window.
        if (kill->victimUid == killer) break;
    }
    return count;
}

int AchievementDetector::CountKillStreak() const {
    const int killer = kills_.back().killerUid;
    int count = 0;
    for (auto kill = kills_.rbegin(); kill != kills_.rend(); ++kill) {
        if (kill->killerUid == killer) ++count;
        if (kill->victimUid == killer) break;
    }
    return count;
}

// How many kills the victim had made since this hero last killed him.
int AchievementDetector::CountRevenge() const {
    const Kill& last = kills_.back();
    int count = 0;
    // Starts one before the last kill, which would otherwise meet the condition for stopping at
    // once. If K kills V, V kills A and B, and K kills V again, the walk counts B and A and stops
    // at the first kill: 2.
    for (auto kill = kills_.rbegin() + 1; kill != kills_.rend(); ++kill) {
        // Compares players and not entities, so what the victim did in several lives adds up.
        if (kill->killer == last.victim) ++count;
        if (kill->killerUid == last.killerUid && kill->victim == last.victim) break;
    }
    return count;
}

}  // namespace grindle
