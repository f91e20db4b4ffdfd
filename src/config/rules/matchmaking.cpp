#include "config/rules/matchmaking.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "foundation/math/nearest_int.h"

namespace grindle {

float GetRatingTransfer(const MatchMakingConfig& config, float own, float other, float score) {
    const float range = config.eloSkillRange;
    if (!(range > 0)) return 0;
    other = std::clamp(other, own - range, own + range);
    // The expected score is written so that no power grows beyond what a number can hold.
    const auto expected = static_cast<float>(1 / (1 + std::pow(10.0, (other - own) / range)));
    const float transfer = config.eloKfactor * (score - expected);
    const float most = config.eloMaxTransfer;
    return most > 0 ? std::clamp(transfer, -most, most) : transfer;
}

RatingWindow GetRatingWindow(const MatchMakingConfig& config, const TrophyDivision* division,
                             int trophies) {
    const auto distance = [](int common, int ofDivision) {
        return std::abs(int64_t{ofDivision != 0 ? ofDivision : common});
    };
    const auto below =
        distance(config.findMatchEloLowerMinus, division ? division->eloLowerMinusOverride : 0);
    const auto above =
        distance(config.findMatchEloUpperAdd, division ? division->eloUpperAddOverride : 0);
    return {NearestInt(trophies - below), NearestInt(trophies + above)};
}

MultiplayerMode GetAbTestingMode(const MultiplayerConfig& config, std::string_view accountId,
                                 uint32_t random) {
    const auto& modes = config.multiplayerAbTestingModes;
    if (modes.empty()) return MultiplayerMode::Unknown;
    if (accountId.empty()) return modes[random % modes.size()];
    // The account's hash is made here: it must lead to the same mode with every version of the app.
    uint32_t hash = 0;
    for (const char c : accountId) hash = hash * 31 + static_cast<unsigned char>(c);
    if (hash > 0x7FFFFFFF) hash = 0 - hash;  // the distance from 0 of the signed number
    return modes[hash % modes.size()];
}

}  // namespace grindle
