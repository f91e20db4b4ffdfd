#pragma once

#include "config/root/lang_config.h"
#include "protostore/handles/config_handle.h"

namespace grindle {

// The texts of the game. Older ones are still good for a newer program, so downloads never expire.
class LangConfigHandle : public ConfigHandle<LangConfig> {
  public:
    using ConfigHandle::ConfigHandle;

    std::string PreferredVariant() const override { return "en"; }
};

}  // namespace grindle
