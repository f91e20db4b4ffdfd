#pragma once

#include "engine/curves/curve.h"
#include "engine/prototypes/authored_value.h"

namespace grindle {

// How prototypes write a curve: a list of keys, each [time, value], which the curve reaches and
// leaves level, or [time, value, slope before, slope after].
void ReadValue(const AuthoredValue& from, Curve& to);

}  // namespace grindle
