#pragma once

#include <cstdint>

namespace grindle {

struct NewsConfig;

// One story of each kind that there is, from a day ago on: "old" (over), "preview" (for
// developers), "veterans" (for who has come to Copper 3), "sela" (a hero, in two languages), "fair"
// (pinned) and "storm" (pops up).
void PlanNews(NewsConfig& news, int64_t nowMs);

}  // namespace grindle
