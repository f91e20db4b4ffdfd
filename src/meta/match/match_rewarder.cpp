#include "meta/match/match_rewarder.h"

#include <algorithm>
#include <optional>

#include "config/gameplay/entities.h"
#include "config/gameplay/levels.h"
#include "config/meta/arenas.h"
#include "config/meta/gacha.h"
#include "config/meta/levelling.h"
#include "config/rules/bonuses.h"
#include "foundation/core/errors.h"
#include "foundation/logging/logger.h"
#include "foundation/math/rounding.h"
#include "foundation/text/qz_lang.h"
#include "meta/economy/gacha_boxes_system.h"
#include "meta/economy/player_boosters.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/player_timed_gacha_boxes.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/economy/rewards_system.h"
#include "meta/match/player_active_match.h"
#include "meta/meta_errors.h"
#include "meta/profile/player_dailies.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/player_played_levels.h"
#include "meta/profile/player_profile.h"
#include "meta/profile/player_profile_stats.h"
#include "meta/tournaments/player_tournaments.h"

namespace grindle {
namespace {

template <class Step>
void TryTo(const char* what, Step step) {
    try {
        step();
    } catch (const std::exception& error) {
        Logger::Error(MetaErrorCodes::Rewards, "A match does not pay all", what, error.what());
    }
}

const Money* FindMoney(const RewardTemplate* reward, std::optional<uint32_t> currency) {
    if (!reward || !currency) return nullptr;
    const auto found = std::ranges::find_if(
        reward->monies, [&](const auto& money) { return money && money->currency_id == currency; });
    return found == reward->monies.end() ? nullptr : found->Get();
}

}  // namespace

MatchRewarder::MatchRewarder(PlayerProfile& profile, MatchReport match)
    : profile_(profile),
      match_(std::move(match)),
      result_(match_.Setup, match_.Result, match_.Team),
      won_(match_.Team >= 1 && match_.Team == result_.WonTeam) {
    modifiers_.Add(match_.PassiveModifiers);
}

MatchEarnings MatchRewarder::Pay() {
    const bool wasThere = match_.Team != 0 && match_.CaughtUpToLive;
    const PlayerActiveMatch& active = profile_.ActiveMatch;
    if (!wasThere && active.IsIn(match_.Room) && active.TeamIn(match_.Result) != 0) {
        // A player who was away when the match ended pays and gets what he does when the room is
        // gone. Only with a team he has read the result as his own.
        profile_.ActiveMatch.OnRejoinedFinishedMatch(match_.Result, match_.Team != 0);
        return {};
    }
    if (match_.Team == 0 && !active.IsIn(match_.Room)) return {};  // he may be in another match
    // It has ended, whatever it was worth. Who has played alone may have another one to go back to.
    if (!active.IsKept() || active.IsIn(match_.Room)) profile_.ActiveMatch.ForgetMatch();
    if (!IsPaid()) {
        profile_.Tournaments.ForgetMatch(match_.Setup);
        if (wasThere) TellOfAbsence();
        return {};
    }
    earned_.Rewards = std::make_shared<RewardingGroup>(profile_);
    RewardingGroup& rewards = *earned_.Rewards;
    TryTo("level", [&] { PayLevel(); });
    const PlayerXpCalcsTemplate* scoring = result_.Level->scoring();
    if (scoring && !scoring->topPlayerRows.empty()) {
        if (won_) TryTo("first win", [&] { PayFirstWin(); });
        TryTo("statistics", [&] { CountStats(); });
        rewards.SetCategoryNameNewSteps(QZLang::Tran("rewards-match", "Match rewards"));
        if (match_.AwardsHeroXp) TryTo("hero XP", [&] { PayHeroXp(); });
        TryTo("result", [&] { PayWinOrLoss(); });
        TryTo("trophies", [&] { PayTrophies(); });
        TryTo("box", [&] { DropBox(); });
        TellComponents();
        rewards.SetCategoryNameNewSteps("");
        profile_.Boosters.IncrementBattleCount();
    } else {
        profile_.Tournaments.ForgetMatch(match_.Setup);
        Logger::Info("Level (" + result_.Level->id +
                     ") has no top player scoring, will not be rewarding anything to user.");
    }
    rewards.Finish(result_.Level->id);
    return earned_;
}

// Whoever has let a bot play would wonder why a victory brings him nothing. A match that is over
// before anybody can be away for long needs no words.
void MatchRewarder::TellOfAbsence() const {
    const auto& meta = profile_.Config().metaConfig;
    if (!meta || match_.MatchSeconds * meta->minPlaytimePercentForLevelReward <
                     meta->minPlaytimeSecsForLevelReward) {
        return;
    }
    profile_.ActiveMatch.TellWhenMenuOpens(QZLang::Tran("match-too-little"));
}

// Whether the match pays: not who only watched, is still catching up or was there too short.
bool MatchRewarder::IsPaid() const {
    if (match_.Team == 0 || !match_.CaughtUpToLive || !result_.Level) return false;
    if (match_.UsedCheat) {
        Logger::Info("User used chest ignoring play time for rewarding.");
        return true;
    }
    const float played = match_.Stats.Get(PlayerStatKey::SecondsPlayed).FloatValue();
    Logger::Info("User seconds played:", played, "game time:", match_.MatchSeconds);
    const auto& meta = profile_.Config().metaConfig;
    if (result_.Level->offlineMode == YesNoAuto::Yes || !meta) return true;
    const bool earns = EarnsMatchRewards(*meta, played, match_.MatchSeconds);
    const float least = meta->minPlaytimeSecsForLevelReward;
    if (played < least) {
        Logger::Info("Not rewarding user due to too short play time:", played, "need", least);
    } else if (!earns) {
        Logger::Info("Not rewarding user due to low participation time percent:",
                     played / match_.MatchSeconds, "need", meta->minPlaytimePercentForLevelReward);
    }
    return earns;
}

void MatchRewarder::Claim(const RewardTemplate* reward, bool modified) {
    RewardsSystem::ClaimRewards(reward, modified ? &modifiers_ : nullptr, *earned_.Rewards);
}

void MatchRewarder::PayLevel() {
    if (profile_.PlayedLevels.MarkAsPlayed(*result_.Level)) {
        for (const auto& reward : result_.Level->oneTimeRewards) Claim(reward.Get(), false);
    }
    for (const auto& reward : result_.Level->repeatableRewards) Claim(reward.Get());
}

void MatchRewarder::PayFirstWin() {
    const auto daily = profile_.Dailies.TryClaimMatchWinDaily(modifiers_);
    if (!daily) return;
    earned_.Rewards->SetCategoryNameNewSteps(QZLang::Tran("rewards-daily", "Daily rewards"));
    earned_.Rewards->Add(daily->RawSteps());
}

void MatchRewarder::CountStats() {
    profile_.Stats.Add(match_.Stats);
    for (const PlayerStatKey place : match_.BestPlaces) profile_.Stats.AddOne(place);
}

void MatchRewarder::PayHeroXp() {
    for (const auto& [hero, xp] : match_.XpByHero) {
        if (xp < 1) continue;
        Logger::Info(std::to_string(xp) + " XP Gained for hero: " + hero->idLabel);
        if (auto step = profile_.Heroes.RewardHeroXp(*hero, xp, *earned_.Rewards)) {
            earned_.Rewards->Add(std::move(step));
        }
    }
}

// A draw counts as a loss. What level and arena pay in the bonus currency is counted together.
void MatchRewarder::PayWinOrLoss() {
    const LevelTemplate& level = *result_.Level;
    const ArenaTemplate* arena = match_.Setup.arena();
    const RewardTemplate* ofLevel = (won_ ? level.winningRewards : level.losingRewards).Get();
    const RewardTemplate* ofArena =
        arena ? (won_ ? arena->winningReward : arena->losingReward).Get() : nullptr;
    const auto& meta = profile_.Config().metaConfig;
    Money counted;
    for (const RewardTemplate* reward : {ofLevel, ofArena}) {
        Claim(reward);
        const Money* money = meta ? FindMoney(reward, meta->guildieMatchBonusCurrency_id) : nullptr;
        if (!money) continue;
        counted.SetCurrency(money->currency());
        counted.amount += money->amount;
    }
    earned_.Currency = counted.amount;
    if (counted.amount > 0) PayGuildBonus(counted);
    match_.Stats.Add(PlayerStatKey::LevelRewardCurrencyEarned,
                     FixedNumber::FromInt(earned_.Currency));
}

void MatchRewarder::PayGuildBonus(const Money& money) {
    const int members = std::min(match_.GuildMembers, match_.PlayersPerTeam);
    const float multiplier = GetGuildieMatchBonus(*profile_.Config().metaConfig, members);
    if (multiplier <= 0) return;
    Money bonus = money;
    bonus.amount = RoundToInt(static_cast<float>(money.amount) * multiplier);
    const std::string percent = std::to_string(RoundToInt(multiplier * 100));
    earned_.Rewards->SetCategoryNameNewSteps(
        QZLang::Tran("rewards-guild", {{"percent", percent}}, "Guild bonus +[percent]%"));
    RewardsSystem::RewardMoney(bonus, &modifiers_, *earned_.Rewards);
    earned_.Currency += bonus.amount;
}

void MatchRewarder::PayTrophies() {
    earned_.Trophies = profile_.Monies.RewardTrophies(result_, *earned_.Rewards, &modifiers_);
    match_.Stats.Add(PlayerStatKey::LevelTrophiesEarned, FixedNumber::FromInt(earned_.Trophies));
}

// A box that takes time to open waits in a slot, if there is a free one.
void MatchRewarder::DropBox() {
    const LevelTemplate& level = *result_.Level;
    earned_.Box = GachaBoxesSystem::RollGachBoxDrop(
        profile_, won_ ? level.winningGachaDrop : level.losingGachaDrop);
    if (!earned_.Box) return;
    const bool waits =
        earned_.Box->openDurationMsecs > 0 && profile_.TimedGachas.TryAdd(*earned_.Box);
    if (!waits) GachaBoxesSystem::ClaimGachBox(*earned_.Box, nullptr, *earned_.Rewards);
}

void MatchRewarder::TellComponents() {
    for (const auto& component : profile_.Components()) {
        TryTo("progress", [&] { component->MatchFinished(match_, *earned_.Rewards); });
    }
}

}  // namespace grindle
