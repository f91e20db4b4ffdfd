#include "foundation/random/guid.h"

#include <cstdint>
#include <random>

namespace grindle {

std::string NewGuid() {
    static constexpr char kDigits[] = "0123456789abcdef";
    std::random_device device;
    std::uniform_int_distribution<int> digit(0, 15);
    // The digit 4 says that the name was made by chance; y becomes 8, 9, a or b.
    std::string guid = "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx";
    for (char& c : guid) {
        if (c == 'x') c = kDigits[digit(device)];
        if (c == 'y') c = kDigits[8 + digit(device) % 4];
    }
    return guid;
}

}  // namespace grindle
