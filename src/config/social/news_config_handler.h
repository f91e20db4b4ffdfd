#pragma once

#include "config/social/news.h"
#include "protostore/handles/config_handle.h"

namespace grindle {

// The news database. Its stories are told apart by their times, so a download never expires.
class QZNewsConfigHandler : public ConfigHandle<NewsConfig> {
  public:
    using ConfigHandle::ConfigHandle;
};

}  // namespace grindle
