#include "engine/curves/authored_curve.h"

namespace grindle {

void ReadValue(const AuthoredValue& from, Curve& to) {
    to = {};
    for (size_t i = 0; i < from.Count(); ++i) {
        const AuthoredValue key = from.At(i);
        if (key.Count() != 2 && key.Count() != 4) key.Fail("a key of a curve has 2 or 4 numbers");
        const auto number = [&](size_t at) { return static_cast<float>(key.At(at).AsNumber()); };
        to.Add({number(0), number(1), key.Count() == 4 ? number(2) : 0,
                key.Count() == 4 ? number(3) : 0});
    }
}

}  // namespace grindle
