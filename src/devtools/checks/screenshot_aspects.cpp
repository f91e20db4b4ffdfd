/*
 * Keeps a fixed table of screen forms and finds one by its exact name, such as "16:9"; the pointer
 * it returns leads into that table and stays valid.
 */
#include "devtools/checks/screenshot_aspects.h"

#include <algorithm>
#include <iterator>

namespace grindle {
namespace {

constexpr ScreenshotAspect kAspects[] = {{2, 3}, {3, 4}, {3, 5}, {4, 5}, {9, 16}, {10, 16},
                                         {3, 2}, {4, 3}, {5, 3}, {5, 4}, {16, 9}, {16, 10}};

}  // namespace

std::span<const ScreenshotAspect> ScreenshotAspects() {
    return kAspects;
}

const ScreenshotAspect* FindScreenshotAspect(std::string_view name) {
    const auto* found = std::ranges::find(kAspects, name, &ScreenshotAspect::Name);
    return found == std::end(kAspects) ? nullptr : found;
}

}  // namespace grindle
