/*
 * Converts between trophies and places on a road of equally wide sections, with a margin at both
 * ends and padding between them.
 */
#include "gameui/trophies/trophy_road.h"

#include <algorithm>

namespace grindle {

float PartOfWay(int from, int to, float trophies) {
    if (from == to) return 0;
    const auto start = static_cast<float>(from);
    return std::clamp((trophies - start) / static_cast<float>(to - from), 0.0f, 1.0f);
}

float TrophyRoad::Length() const {
    const auto count = static_cast<float>(sections.size());
    return 2 * margin + count * (width + padding) - (sections.empty() ? 0 : padding);
}

float TrophyRoad::FittingWidth(float length) const {
    if (sections.empty()) return width;
    // This is Length solved for the width.
    return (length + padding - 2 * margin) / static_cast<float>(sections.size()) - padding;
}

float TrophyRoad::PositionOf(float trophies) const {
    float position = margin;
    for (const Section& section : sections) {
        // A section without a next tier takes higher numbers too, and PartOfWay then holds the
        // place at its right edge.
        if (!section.hasNextTier || trophies <= static_cast<float>(section.maxTrophies)) {
            return position + PartOfWay(section.minTrophies, section.maxTrophies, trophies) * width;
        }
        position += width + padding;
    }
    return position;
}

float TrophyRoad::TrophiesAt(float position) const {
    float start = margin;
    for (const Section& section : sections) {
        // The padding after a section belongs to it and gives its maximum. With margin 20, width
        // 200 and padding 10, position 330 falls in the second section, which starts at 230; part
        // is 0.5, so a tier from 100 to 300 gives 200 trophies.
        if (position <= start + width + padding) {
            const float part = width > 0 ? std::clamp((position - start) / width, 0.0f, 1.0f) : 0;
            const auto min = static_cast<float>(section.minTrophies);
            return min + part * static_cast<float>(section.maxTrophies - section.minTrophies);
        }
        start += width + padding;
    }
    return sections.empty() ? 0 : static_cast<float>(sections.back().maxTrophies);
}

}  // namespace grindle
