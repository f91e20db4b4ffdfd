#pragma once

#include "protostore/assets/assets.h"
#include "protostore/handles/config_handle.h"

namespace grindle {

// The asset catalogue belongs to the resources that are packaged with the program, so a downloaded
// one is not kept: the next start uses the packaged one again.
class AssetsConfigHandler : public ConfigHandle<AssetsConfig> {
  public:
    using ConfigHandle::ConfigHandle;

  private:
    std::filesystem::path GetCachePath() const override { return {}; }
};

}  // namespace grindle
