#pragma once

#include <vector>

namespace grindle {

// Where trophies lie on their road: on sections side by side, one for each tier, all equally wide.
struct TrophyRoad {
    struct Section {
        int minTrophies = 0;
        int maxTrophies = 0;
        bool hasNextTier = false;
    };
    std::vector<Section> sections;
    float width = 0;    // width of a section
    float padding = 0;  // room between two sections
    float margin = 0;   // room before the first section and after the last

    float Length() const;
    // The width of a section with which the whole road fits.
    float FittingWidth(float length) const;
    float PositionOf(float trophies) const;
    float TrophiesAt(float position) const;
};

// How far trophies are between two numbers, from 0 to 1.
float PartOfWay(int from, int to, float trophies);

}  // namespace grindle
