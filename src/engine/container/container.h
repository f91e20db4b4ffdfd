#pragma once

#include "foundation/core/live.h"

namespace grindle {

class Container : public Live {};

}  // namespace grindle
