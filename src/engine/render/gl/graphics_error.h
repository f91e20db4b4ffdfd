#pragma once

#include "foundation/core/errors.h"

namespace grindle {

// The device cannot draw what it is asked to. Nothing can be shown any more.
class GraphicsError : public Error {
  public:
    using Error::Error;
};

}  // namespace grindle
