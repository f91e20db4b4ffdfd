#pragma once

namespace grindle {

// What error reports call the faults that the rules of progress and economy find.
struct MetaErrorCodes {
    static constexpr int Requirements = 2;
    static constexpr int HeroLeveling = 10;
    static constexpr int UnknownHero = 12;
    static constexpr int Rewards = 15;
};

}  // namespace grindle
