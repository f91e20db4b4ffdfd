#pragma once

#include <optional>
#include <string>

#include "foundation/random/qz_random.h"

namespace grindle {

struct LangConfig;

// Names for bots, put together from two lists of words. Every participant makes the same name from
// the same seed.
class NameGen {
  public:
    explicit NameGen(const LangConfig* language) : language_(language) {}

    // A bot's name; the number behind it is left out when it is negative.
    std::string GetName(int seed, int postfixNumber);
    // A name to propose to a person, different each time.
    static std::string MakeName(const LangConfig* language, int postfixNumber);

  private:
    struct Words {
        const char* key;
        std::optional<int> count;
    };
    std::string Draw(Words& words);
    std::string TextOf(const Words& words, int index) const;
    int Count(const Words& words) const;

    const LangConfig* language_;  // may be null
    Words prefixes_{"namegen-prefix-", {}};
    Words suffixes_{"namegen-suffix-", {}};
    QZRandom random_;
};

}  // namespace grindle
