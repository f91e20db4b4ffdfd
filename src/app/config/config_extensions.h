#pragma once

#include <optional>
#include <string>

#include "config/gameplay/gear.h"
#include "config/modifiers/value_modifiers.h"
#include "config/root/game_config_cache.h"
#include "engine/render/colour.h"

namespace grindle {

class Transform;
struct PositionRotationScale;
struct VideoAdTemplate;

// What more than one screen wants to know of a record, or to show of it.
struct ConfigExtensions {
    // The colour of a record, or white when it has none.
    static Colour GetColor(const GearTemplate& gear);
    static Colour GetColor(const GearSkinTemplate& gearSkin);
    static bool IsValidGearSkin(const GearTemplate& gear, uint32_t skinToTestId);

    // A missing rarity is neither equal to another nor less.
    static bool IsSameAs(const GearRarityTemplate* a, const GearRarityTemplate* b);
    static bool IsSameOrLess(const GearRarityTemplate* a, const GearRarityTemplate* other);
    static bool BetterThan(const GearRarityTemplate& original,
                           const GearRarityTemplate* testAgainst);

    // What comes of an amount under the player's modifiers. An unknown currency leaves it as it is.
    static FixedNumber GetModifiedCurrency(const ValueModifiers& modifiers,
                                           const GameConfigCache& config, std::string_view currency,
                                           FixedNumber amount);
    static int GetModifiedCurrency(const ValueModifiers& modifiers, const GameConfigCache& config,
                                   std::string_view currency, int amount);
    static int GetModifiedCurrency(const ValueModifiers& modifiers, const GameConfigCache& config,
                                   std::optional<uint32_t> currency, int amount);

    static const ValueModifierTag* GetFirstModTag(const GemTemplate* gem);
    // Puts something where designers have said; the scale is always that in its parent.
    static void ApplyToTransform(const PositionRotationScale& place, Transform& transform,
                                 bool localSpace);
    // The advertisement's text with the reward's currency and amount; empty without a reward.
    static std::string DescriptionFormatted(const VideoAdTemplate* videoAd);
};

}  // namespace grindle
