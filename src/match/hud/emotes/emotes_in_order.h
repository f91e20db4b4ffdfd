/*
 * Runs the configured emotes through the caller's test and sorts those that pass by the shared
 * Sort rule; the list holds plain pointers and owns no emote.
 */
#pragma once

#include <algorithm>
#include <vector>

#include "config/gameplay/emotes.h"
#include "config/root/game_config.h"
#include "config/rules/sorting.h"

namespace grindle {

// The emotes that pass, as players see them listed.
template <class Passes>
std::vector<const EmoteTemplate*> EmotesInOrder(const GameConfig& config, const Passes& passes) {
    std::vector<const EmoteTemplate*> emotes;
    for (const auto& emote : config.emotes) {
        if (passes(*emote)) emotes.push_back(emote.Get());
    }
    // The sort is not stable, so emotes that Sort rates as equal may come out in either order.
    std::ranges::sort(emotes, [](const auto* a, const auto* b) { return Sort(*a, *b) < 0; });
    return emotes;
}

}  // namespace grindle
