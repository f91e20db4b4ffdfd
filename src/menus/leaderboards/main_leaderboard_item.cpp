/*
 * Fills one row of a leaderboard from a score entry, with level and division looked up in the game
 * config. Rows are pooled and filled again for other places, so Populate also empties or hides
 * what the new entry lacks, or the row would keep parts of the one before.
 */
#include "menus/leaderboards/main_leaderboard_item.h"

#include "app/config/game_config_handle.h"
#include "config/gameplay/levels.h"
#include "config/meta/arenas.h"
#include "config/meta/leaderboards.h"
#include "config/meta/rewards.h"
#include "config/rules/text_limits.h"
#include "engine/container/container.h"
#include "foundation/text/character_classes.h"
#include "foundation/text/number_text.h"
#include "meta/leaderboards/leaderboard_api.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void MainLeaderboardItem::Inject(Container& scope) {
    scope.Get(gameConfig_, user_);
}

void MainLeaderboardItem::Populate(const LeaderboardData& data, int place, bool showLevel,
                                   const LeaderboardRewardTemplate* placeReward) const {
    const GameConfig& config = gameConfig_->Data();
    // An entry may come without user data: its id then stands in for the name, and level, avatar,
    // guild and division stay empty or hidden.
    const LeaderboardUserData* user = data.User ? &*data.User : nullptr;
    const auto show = [](Label* label, std::string_view text) {
        if (label) label->SetText(text);
    };
    show(positionTxt, "#" + std::to_string(place));
    show(nameTxt, OneLine(user ? user->name : data.Id, TextLimits::PlayerName));
    const LevelTemplate* level = user && showLevel ? config.GetLevelById(user->level) : nullptr;
    show(levelNameTxt, level ? level->name : "");
    show(scoreTxt, AddCommasToInt(data.Score));

    // Avatar id 0 counts as having none.
    const bool hasAvatar = user && user->avatarId != 0;
    SetActiveIfExists(avatarUi, hasAvatar);
    if (avatarUi && hasAvatar) avatarUi->Populate(user->avatarId);
    const std::string guild = user ? OneLine(user->guildName, TextLimits::GuildName) : "";
    show(guildNameTxt, guild);
    SetActiveIfExists(inGuildHolder, !guild.empty());

    // The player's own row is told by id, so it is found even when the entry has no user data.
    const bool isUser = data.Id == user_->Profile.Varnel();
    SetAllActive(isUser, isUserHolder);
    SetActiveIfExists(isNotUserHolder, !isUser);
    const TrophyDivision* division = user ? config.GetTrophyDivisionById(user->division) : nullptr;
    SetActiveIfExists(divisionUi, division != nullptr);
    if (divisionUi && division) divisionUi->Populate(division);
    // The panel is told of a missing reward too, as a reused row may still hold that of its former
    // place.
    if (reward) reward->Populate(placeReward ? placeReward->rewards.Get() : nullptr);
}

}  // namespace grindle
