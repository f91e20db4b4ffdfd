/*
 * Stateless helpers that turn config records into colours, comparisons, amounts, placements and
 * texts. Where a record or a currency is missing they give a neutral answer instead of an error:
 * white, false, the amount unchanged, null or an empty text. The versions of GetModifiedCurrency
 * differ in how they find the currency and in how they round.
 */
#include "app/config/config_extensions.h"

#include <algorithm>
#include <cmath>

#include "config/gameplay/entities.h"
#include "config/meta/gear_levels.h"
#include "config/meta/levelling.h"
#include "config/meta/rewards.h"
#include "config/meta/shop.h"
#include "config/root/game_config.h"
#include "engine/math/rotation.h"
#include "engine/objects/transform.h"
#include "engine/render/colour_text.h"
#include "foundation/math/fixed_math.h"
#include "foundation/text/qz_lang.h"

namespace grindle {
namespace {

Colour ColourOrWhite(const std::string& text) {
    return text.empty() ? Colour() : GetColorFromHexString(text);
}

}  // namespace

Colour ConfigExtensions::GetColor(const GearTemplate& gear) {
    return ColourOrWhite(gear.skinTintColor);
}
Colour ConfigExtensions::GetColor(const GearSkinTemplate& gearSkin) {
    return ColourOrWhite(gearSkin.color);
}

bool ConfigExtensions::IsValidGearSkin(const GearTemplate& gear, uint32_t skinToTestId) {
    const auto& skins = gear.gearSkins();
    // Entries of the list may be null and are passed over; a gear without skins has no valid one.
    return std::any_of(skins.begin(), skins.end(), [&](const GearSkinTemplate* skin) {
        return skin && skin->id == skinToTestId;
    });
}

bool ConfigExtensions::IsSameAs(const GearRarityTemplate* a, const GearRarityTemplate* b) {
    // Compares the order and not the records themselves, so two different rarities of the same
    // order are the same here.
    return a && b && a->order == b->order;
}
bool ConfigExtensions::IsSameOrLess(const GearRarityTemplate* a, const GearRarityTemplate* other) {
    return a && other && a->order <= other->order;
}
bool ConfigExtensions::BetterThan(const GearRarityTemplate& original,
                                  const GearRarityTemplate* testAgainst) {
    // Strictly greater: an equal order is not better, and neither is anything when there is no
    // rarity to test against.
    return testAgainst && original.order > testAgainst->order;
}

FixedNumber ConfigExtensions::GetModifiedCurrency(const ValueModifiers& modifiers,
                                                  const GameConfigCache& config,
                                                  std::string_view currency, FixedNumber amount) {
    const CurrencyTemplate* known = config.GetCurrency(currency);
    // The currency's tag selects which modifiers apply to the amount.
    return known ? modifiers.GetModified(known->modTag(), amount) : amount;
}

int ConfigExtensions::GetModifiedCurrency(const ValueModifiers& modifiers,
                                          const GameConfigCache& config, std::string_view currency,
                                          int amount) {
    const float modified =
        GetModifiedCurrency(modifiers, config, currency, FixedNumber::FromInt(amount)).FloatValue();
    // In the default rounding mode lrint takes halves to the even number, so a modified 2.5 gives
    // 2 and 3.5 gives 4.
    return static_cast<int>(std::lrint(modified));
}

int ConfigExtensions::GetModifiedCurrency(const ValueModifiers& modifiers,
                                          const GameConfigCache& config,
                                          std::optional<uint32_t> currency, int amount) {
    // No id and an unknown id end the same way, with the amount returned as it came.
    const CurrencyTemplate* known = currency ? config.Config.GetCurrencyById(*currency) : nullptr;
    if (!known) return amount;
    // Rounds the fixed number directly, without the step through a float that the version by name
    // takes.
    return FixedMath::RoundToInt(
        modifiers.GetModified(known->modTag(), FixedNumber::FromInt(amount)));
}

const ValueModifierTag* ConfigExtensions::GetFirstModTag(const GemTemplate* gem) {
    // Looks at the first modifier only. If that entry is null the answer is null, even when later
    // ones have a tag.
    if (!gem || gem->passiveModifiers.empty() || !gem->passiveModifiers[0]) return nullptr;
    return gem->passiveModifiers[0]->tag();
}

void ConfigExtensions::ApplyToTransform(const PositionRotationScale& place, Transform& transform,
                                        bool localSpace) {
    const glm::vec3 position(place.posX, place.posY, place.posZ);
    const glm::quat rotation = FromEuler({place.rotX, place.rotY, place.rotZ});
    // The flag decides whether position and rotation are set relative to the parent or as a pose
    // of their own.
    if (localSpace) {
        transform.SetLocalPosition(position);
        transform.SetLocalRotation(rotation);
    } else {
        transform.SetPose(position, rotation);
    }
    transform.SetLocalScale({place.scaleX, place.scaleY, place.scaleZ});
}

std::string ConfigExtensions::DescriptionFormatted(const VideoAdTemplate* videoAd) {
    // Without a reward even the advertisement's own description is left out.
    if (!videoAd || !videoAd->reward) return {};
    const CurrencyTemplate* currency = videoAd->reward->currency();
    // A reward without a currency still shows its amount, with nothing in place of the name. The
    // amount is the record's own, without the player's modifiers.
    return QZLang::ReplaceString(videoAd->description,
                                 {{"currency", currency ? currency->name : std::string()},
                                  {"amount", std::to_string(videoAd->reward->amount)}});
}

}  // namespace grindle
