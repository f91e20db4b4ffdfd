/*
 * Gathers the rows of all areas in one static list, made on first use, so that global areas may
 * register in any order.
 */
#include "tour/tour.h"

namespace grindle {

TourArea::TourArea(std::string_view name, std::vector<TourRow> rows) {
    for (TourRow& row : rows) {
        row.name = std::string(name) + "/" + row.name;
        Rows().push_back(std::move(row));
    }
}

std::vector<TourRow>& TourArea::Rows() {
    static std::vector<TourRow> rows;
    return rows;
}

}  // namespace grindle
