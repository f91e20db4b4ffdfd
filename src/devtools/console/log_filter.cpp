/*
 * Decides for a line of the log whether it is shown, by level, channel and a search that ignores
 * the case of ASCII letters.
 */
#include "devtools/console/log_filter.h"

#include <algorithm>

#include "foundation/logging/wendle_logger.h"
#include "foundation/utils/lists.h"

namespace grindle {
namespace {

char Small(char letter) {
    return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + 'a' - 'A') : letter;
}

}  // namespace

void LogFilter::SetSearchTerm(std::string_view text) {
    searchTerm_ = text;
    std::ranges::transform(searchTerm_, searchTerm_.begin(), Small);
}

bool LogFilter::ShouldShow(const ConsoleLog& log) const {
    if (log.level < viewingLevel) return false;
    if (!viewingChannels.empty() && !Contains(viewingChannels, log.channel)) return false;
    // An empty term would be found as an empty range, which looks the same as no match, so it is
    // tested first.
    return searchTerm_.empty() || !std::ranges::search(log.message, searchTerm_, {}, Small).empty();
}

void LogFilter::ToggleChannel(const std::string& channel) {
    if (channel == WendleLogger::kAllChannels) {
        // An empty list shows all channels, so taking away the last one has the same effect.
        viewingChannels.clear();
    } else if (std::erase(viewingChannels, channel) == 0) {
        viewingChannels.push_back(channel);
    }
}

}  // namespace grindle
