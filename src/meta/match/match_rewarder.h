#pragma once

#include <memory>

#include "config/modifiers/value_modifiers.h"
#include "meta/match/match_report.h"
#include "meta/match/world_result.h"

namespace grindle {

class PlayerProfile;
class RewardingGroup;
struct GachaBoxTemplate;
struct Money;
struct RewardTemplate;

// What the ending screens tell beside the rewards themselves.
struct MatchEarnings {
    std::shared_ptr<RewardingGroup> Rewards;  // null when the match does not pay
    const GachaBoxTemplate* Box = nullptr;    // that dropped at its end
    int Currency = 0;                         // of the kind that guild mates add to
    int Trophies = 0;
};

// Pays the player for a match, once, in a fixed order. What fails is logged, and the rest is paid.
class MatchRewarder {
  public:
    MatchRewarder(PlayerProfile& profile, MatchReport match);
    MatchEarnings Pay();

  private:
    bool IsPaid() const;
    void TellOfAbsence() const;
    void Claim(const RewardTemplate* reward, bool modified = true);
    void PayLevel();
    void PayFirstWin();
    void CountStats();
    void PayHeroXp();
    void PayWinOrLoss();
    void PayGuildBonus(const Money& money);
    void PayTrophies();
    void DropBox();
    void TellComponents();

    PlayerProfile& profile_;
    MatchReport match_;  // with what the match has brought
    const WorldResult result_;
    const bool won_;
    ValueModifiers modifiers_;
    MatchEarnings earned_;
};

}  // namespace grindle
