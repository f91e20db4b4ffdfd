#include "meta/profile/player_heroes.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "config/gameplay/entities.h"
#include "config/root/settings.h"
#include "config/rules/levels.h"
#include "config/transfer/profile_inventory.h"
#include "foundation/logging/logger.h"
#include "foundation/math/nearest_int.h"
#include "foundation/text/qz_lang.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_inventory.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/economy/rewards_system.h"
#include "meta/meta_errors.h"
#include "meta/profile/player_level.h"
#include "meta/profile/player_profile.h"
#include "meta/profile/player_roosters.h"

namespace grindle {
namespace {

// The levels of a hero; null for what is none.
const HeroLevelsTemplate* LevelsOf(const EntityTemplate* entity) {
    const auto* hero = As<CharacterEntityTemplate>(entity);
    return hero ? hero->leveling() : nullptr;
}

}  // namespace

const List<Box<PlayerHeroTO>>& PlayerHeroes::GetHeroes() const {
    return Read().heroes;
}

const PlayerHeroTO* PlayerHeroes::GetHeroTO(const EntityTemplate* hero) const {
    if (!hero) return nullptr;
    const auto found = std::ranges::find_if(
        GetHeroes(), [&](const auto& record) { return record->template_id == hero->id; });
    return found == GetHeroes().end() ? nullptr : found->Get();
}

PlayerHeroTO PlayerHeroes::MakeHeroTO(const EntityTemplate& hero, int64_t xpUncapped) const {
    PlayerHeroTO record;
    record.template_id = hero.id;
    const auto& meta = Profile().Config().metaConfig;
    record.heroXPCap = NearestInt((meta ? meta->startingHeroXpCap : 0) + xpUncapped);
    UpdateLevelBasedOnXP(LevelsOf(&hero), record.heroLevelCap, record.heroXPCap);
    return record;
}

PlayerHeroTO& PlayerHeroes::GetOrCreateHeroTO(const EntityTemplate& hero) {
    if (const PlayerHeroTO* found = GetHeroTO(&hero)) return const_cast<PlayerHeroTO&>(*found);
    Profile().MarkDirty();
    return *Data().heroes.emplace_back(MakeHeroTO(hero, 0));
}

int PlayerHeroes::GetHeroXP(const EntityTemplate* hero) const {
    if (!hero) Logger::Error(MetaErrorCodes::HeroLeveling, "Trying to get XP for a null hero.");
    const PlayerHeroTO* record = GetHeroTO(hero);
    return record ? record->heroXP : 0;
}

int PlayerHeroes::GetHeroLevel(const EntityTemplate* hero) const {
    if (!hero) Logger::Error(MetaErrorCodes::HeroLeveling, "Trying to get level for a null hero.");
    const PlayerHeroTO* record = GetHeroTO(hero);
    return record ? record->heroLevel : -1;
}

int PlayerHeroes::GetCumulativeHeroXP(const EntityTemplate* hero) const {
    const PlayerHeroTO* record = GetHeroTO(hero);
    if (!record) return 0;
    const HeroLevelTemplate* level = grindle::GetHeroLevel(LevelsOf(hero), record->heroLevel);
    const int64_t sum = int64_t{record->heroXP} + (level ? level->cache_RawXpRequired : 0);
    return static_cast<int>(std::min<int64_t>(sum, std::numeric_limits<int>::max()));
}

std::shared_ptr<RewardingHeroXpStep> PlayerHeroes::AddHeroXP(const EntityTemplate& entity,
                                                             int xpToGive, RewardingGroup& group) {
    const auto* character = As<CharacterEntityTemplate>(&entity);
    if (!character) {
        Logger::Error(MetaErrorCodes::HeroLeveling,
                      "Trying to add XP for a hero that isn't CharacterEntityTemplate.");
        return nullptr;
    }
    PlayerHeroTO& hero = GetOrCreateHeroTO(entity);
    const int gain = GetCappedXpGain(LevelsOf(&entity), hero.heroLevel, hero.heroXP, xpToGive,
                                     hero.heroLevelCap, hero.heroXPCap);
    if (gain != xpToGive) {
        Logger::Info("AddHeroXP for", entity.idLabel, "got capped to", gain, "instead of",
                     xpToGive);
    }
    auto step = std::make_shared<RewardingHeroXpStep>();
    step->Name = QZLang::Tran("hero-xp-of", {{"hero", entity.name}}, "[hero] XP");
    step->HeroLevelBefore = std::max(hero.heroLevel, 1);  // a damaged save may be far below
    step->HeroLevelCapBefore = hero.heroLevelCap;
    step->HeroXpCapBefore = hero.heroXPCap;
    step->HeroXpBefore = hero.heroXP;
    step->HeroLeveling = character;
    step->HeroXpGained = gain;
    hero.heroXP = NearestInt(int64_t{hero.heroXP} + gain);
    step->HeroLevelUpRewards = TryLevelUp(hero);
    step->HeroLevelAfter = hero.heroLevel;
    Profile().MarkDirty();
    Profile().Level.TryLevelUp(&group);
    return step;
}

std::shared_ptr<RewardingHeroXpStep> PlayerHeroes::RewardHeroXp(const EntityTemplate& hero,
                                                                int xpToGive,
                                                                RewardingGroup& group) {
    auto step = AddHeroXP(hero, xpToGive, group);
    if (step) {
        Profile().AnalyticalEvent.Dispatch("ig.collect", "attributes:ig_item", hero.idLabel,
                                           "attributes:ig_item_quantity", xpToGive);
    }
    return step;
}

void PlayerHeroes::AddedHeroXpCap(const EntityTemplate& entity, int xp) {
    const HeroLevelsTemplate* levels = LevelsOf(&entity);
    if (!levels) return;
    PlayerHeroTO& hero = GetOrCreateHeroTO(entity);
    hero.heroXPCap = NearestInt(int64_t{hero.heroXPCap} + xp);
    UpdateLevelBasedOnXP(levels, hero.heroLevelCap, hero.heroXPCap);
    Profile().MarkDirty();
}

void PlayerHeroes::RaiseXpCapTo(const EntityTemplate& entity, int64_t xp) {
    PlayerHeroTO& hero = GetOrCreateHeroTO(entity);
    const PlayerHeroTO raised = MakeHeroTO(entity, xp);
    if (std::pair(raised.heroLevelCap, raised.heroXPCap) <=
        std::pair(hero.heroLevelCap, hero.heroXPCap)) {
        return;
    }
    hero.heroLevelCap = raised.heroLevelCap;
    hero.heroXPCap = raised.heroXPCap;
    Profile().MarkDirty();
}

// Pays for new levels; null when there was none.
std::shared_ptr<RewardingGroup> PlayerHeroes::TryLevelUp(PlayerHeroTO& hero) {
    const HeroLevelsTemplate* levels = LevelsOf(hero.template_());
    if (!levels) return nullptr;
    const int from = std::max(hero.heroLevel, 1);  // a damaged save may be far below
    UpdateLevelBasedOnXP(levels, hero.heroLevel, hero.heroXP);
    const int to = hero.heroLevel;
    std::shared_ptr<RewardingGroup> rewards;
    for (int level = from; level < to;) {
        const HeroLevelTemplate* reached = grindle::GetHeroLevel(levels, ++level);
        if (!reached) continue;
        if (!rewards) {
            rewards = std::make_shared<RewardingGroup>(Profile());
            rewards->AddPlayerLevelingAtFinilization = false;
        }
        RewardsSystem::ClaimRewards(reached->rewards.Get(), nullptr, *rewards);
        if (const GemTemplate* perk = reached->perkUnlocked()) {
            Profile().Roosters.AddPerk(*hero.template_(), *perk);
        }
    }
    if (rewards) rewards->SendAnalytic(Profile().AnalyticalEvent, hero.template_()->idLabel);
    return rewards;
}

std::string PlayerHeroes::GetHeroXPString(const EntityTemplate* hero) const {
    return QZLang::Tran("hero-xp", {{"xp", std::to_string(GetCumulativeHeroXP(hero))}}, "[xp] XP");
}

std::string PlayerHeroes::GetHeroLevelString(int level) {
    return QZLang::Tran("hero-level", {{"level", std::to_string(level)}}, "LEVEL [level]");
}

int PlayerHeroes::GetPerkRoosterCount(const EntityTemplate* hero) const {
    const PlayerRoosters& badges = Profile().Roosters;
    if (!hero) return badges.Search(PlayerRoosters::GetQueryForAllPerks());
    int count = 0;
    for (const auto* perk :
         FindUnlockedGemListForHero(LevelsOf(hero), std::max(0, GetHeroLevel(hero)))) {
        count += badges.IsPerkNew(*hero, *perk);
    }
    return count;
}

int PlayerHeroes::GetRoosterCount(const EntityTemplate* hero) const {
    return Profile().CharacterCards.GetRoosterCount(hero) + GetPerkRoosterCount(hero);
}

void PlayerHeroes::AddAllHeroPerksTo(List<Box<ValueModifier>>& modifiers) const {
    for (const auto& hero : GetHeroes()) {
        const auto perks = FindUnlockedGemListForHero(LevelsOf(hero->template_()), hero->heroLevel);
        const auto active = std::ranges::find_if(perks, [&](const GemTemplate* perk) {
            return Profile().Inventory.IsPerkActive(*perk);
        });
        if (active == perks.end()) continue;
        const auto& added = (*active)->passiveModifiers;
        modifiers.insert(modifiers.end(), added.begin(), added.end());
    }
}

}  // namespace grindle
