#pragma once

#include <string>
#include <string_view>

#include "config/root/settings.h"

namespace grindle {

// Whether a link that was downloaded may be opened: web pages, app stores and mails. Anything else
// could start another program.
bool IsSafeLink(std::string_view link);

// The link that starts a mail to the makers. Subject and body have their names filled in already.
std::string FeedbackMail(const FeedbackSettings& settings, std::string_view subject,
                         std::string_view body);

}  // namespace grindle
