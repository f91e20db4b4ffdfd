/*
 * Two cards share the labels, the mark for a new level and the filling of the bar, and each adds a
 * picture and a bar of its own. Both override PopulateAnimated to tell the gain and Celebrate to
 * open a dialog for new levels. The Fields() of each class names its own members and takes in the
 * list of its base.
 */
#pragma once

#include "gameui/bars/level_bars.h"
#include "gameui/players/player_avatar_panel.h"
#include "gameui/portraits/entity_portrait_panel.h"
#include "gameui/rewards/abstract_reward_card.h"

namespace grindle {

class UserProfile;

// Experience that fills a bar, level by level.
class LevelRewardCard : public AbstractRewardCard {
  public:
    Label* nameTxt = nullptr;
    Label* xpGainedTxt = nullptr;
    // Hidden when a card is populated; Fill turns it on when a level is full.
    SceneObject* leveledUpHolder = nullptr;

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        using L = LevelRewardCard;
        return FieldsOf<&L::nameTxt, &L::xpGainedTxt, &L::leveledUpHolder>(
            AbstractRewardCard::Fields());
    }

  protected:
    void ShowXpGained(int xp) const;
    // The bar is held by reference over many frames, so it must outlive the routine. With
    // marksLevels false, as for banked XP, leveledUpHolder stays hidden.
    Routine Fill(AbstractLevelBar& bar, LevelAndXp from, LevelAndXp to, bool marksLevels);

    // Null until Inject has run.
    UserProfile* user_ = nullptr;
};

// What a hero has learned. Experience beyond the cap that his cards set is banked for later.
class HeroLevelingRewardCard : public LevelRewardCard {
  public:
    EntityPortraitPanel* portrait = nullptr;
    HeroLevelBar* levelBar = nullptr;
    SceneObject* bankedContainer = nullptr;

    Routine PopulateAnimated(std::shared_ptr<const RewardingStep> step) override;

    static constexpr auto Fields() {
        using H = HeroLevelingRewardCard;
        return FieldsOf<&H::portrait, &H::levelBar, &H::bankedContainer>(LevelRewardCard::Fields());
    }

  protected:
    Routine Celebrate(std::shared_ptr<const RewardingStep> step) override;
};

// The player's own level.
class PlayerLevelRewardCard : public LevelRewardCard {
  public:
    PlayerAvatarPanel* avatar = nullptr;
    PlayerLevelBar* levelBar = nullptr;

    Routine PopulateAnimated(std::shared_ptr<const RewardingStep> step) override;

    static constexpr auto Fields() {
        using P = PlayerLevelRewardCard;
        return FieldsOf<&P::avatar, &P::levelBar>(LevelRewardCard::Fields());
    }

  protected:
    Routine Celebrate(std::shared_ptr<const RewardingStep> step) override;
};

}  // namespace grindle
