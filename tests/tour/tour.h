#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "tour/tour_stage.h"

namespace grindle {

// One screen of the tour.
struct TourRow {
    std::string name;
    // Shows the screen as players get to see it. All on the stage is cleared afterwards.
    void (*open)(TourStage& stage, TourData data);
    double seconds = 1;  // until its picture is taken
    double strip = 0;    // what moves also gets a strip: so many seconds, four pictures each
};

// The screens of one part of the game. A file in areas/ lists them, and nothing else has to know:
//
//     const TourArea kArea("shop", {{"offers", OpenOffers}, {"sold_out", OpenSoldOut}});
class TourArea {
  public:
    TourArea(std::string_view name, std::vector<TourRow> rows);

    // The rows of all areas; their names are "shop/offers".
    static std::vector<TourRow>& Rows();
};

}  // namespace grindle
