#include "config/rules/links.h"

#include "foundation/text/percent_encoding.h"

namespace grindle {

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
