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
    float width = 0;    // of a section
    float padding = 0;  // between two of them
    float margin = 0;   // before the first and after the last

    float Length() const;
    // The width with which all of it fits.
    float FittingWidth(float length) const;
    float PositionOf(float trophies) const;
    float TrophiesAt(float position) const;
};

// Between two numbers of trophies, from 0 to 1.
float PartOfWay(int from, int to, float trophies);

}  // namespace grindle
