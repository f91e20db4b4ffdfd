#include "config/rules/links.h"

#include <algorithm>

#include "foundation/text/percent_encoding.h"

namespace grindle {

bool IsSafeLink(std::string_view link) {
    static constexpr std::string_view kSafe[] = {"https://", "mailto:", "market://",
                                                 "itms-apps://"};
    const auto startsWith = [&](std::string_view start) {
        return link.size() >= start.size() &&
               std::ranges::equal(link.substr(0, start.size()), start, {}, [](char c) {
                   return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
               });
    };
    const bool printable = std::ranges::all_of(link, [](char c) { return c > ' ' && c < 0x7F; });
    return printable && std::ranges::any_of(kSafe, startsWith);
}

std::string FeedbackMail(const FeedbackSettings& settings, std::string_view subject,
                         std::string_view body) {
    // The address comes from the configuration, too: encoded, it cannot add further receivers.
    std::string address = PercentEncode(settings.email);
    if (const size_t at = address.find("%40"); at != std::string::npos) address.replace(at, 3, "@");
    std::string link = "mailto:" + address + "?";
    if (!subject.empty()) link += "subject=" + PercentEncode(subject);
    if (!body.empty()) link += "&body=" + PercentEncode(body);
    return link;
}

}  // namespace grindle
