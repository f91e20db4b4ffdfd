#include <gtest/gtest.h>

#include <fstream>
#include <regex>
#include <set>

#include "support/source_code.h"

namespace grindle {
namespace {

// Fields of old saves that the game only keeps.
const std::set<std::string> kOnlyKept{"skinsOwned", "statLevels", "currentRarity_id",
                                      "skinEquippedTemplateId"};

// A saved field that no code names is forgotten by whoever has added it.
TEST(SavedFields, AreUsedBySomebody) {
    const std::string code = ReadSources("src", ".cpp") + ReadSources("src", ".h");
    const std::regex field(R"(^ +\d+ +(\w+?)(_id|Msecs)? +[\w?]+.*)");
    int count = 0;
    for (const char* name : {"profile", "profile_inventory", "profile_tournaments"}) {
        std::ifstream schema("src/config/transfer/" + std::string(name) + ".records");
        for (std::string line; std::getline(schema, line);) {
            std::smatch found;
            if (!std::regex_match(line, found, field)) continue;
            ++count;
            const std::string whole = found.str(1) + found.str(2);
            const auto isNamed = [&](const char* before) {
                return code.find(before + found.str(1)) != code.npos;
            };
            EXPECT_TRUE(isNamed(".") || isNamed("->") || isNamed("::") || kOnlyKept.contains(whole))
                << name << ".records: nobody reads or writes " << whole;
        }
    }
    EXPECT_GT(count, 50);
}

}  // namespace
}  // namespace grindle
