#pragma once

#include <string>
#include <string_view>

#include "config/root/settings.h"

namespace grindle {

// The link that starts a mail to the makers. Subject and body have their names filled in already.
std::string FeedbackMail(const FeedbackSettings& settings, std::string_view subject,
                         std::string_view body);

}  // namespace grindle
