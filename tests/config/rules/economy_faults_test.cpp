#include "config/rules/economy_faults.h"

#include <gtest/gtest.h>

#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

using Texts = std::vector<std::string>;

TEST(EconomyFaults, NameWhatPlayersWouldWaitForInVain) {
    const auto config = TesselJson::Deserialize<GameConfig>(R"({
      "gachaBoxes": [
        {"id": "fine", "reward": {"gachaBoxes_id": ["empty"]}}, {"id": "empty"},
        {"id": "a", "reward": {"gachaBoxes_id": ["b"]}}, {"id": "b", "outputSetIds": ["empty, set"]}
      ],
      "gachaPrizes": [
        {"id": "1", "gachaSetId": "set", "childGachaSetId": "deeper"},
        {"id": "2", "gachaSetId": "deeper", "childGachaSetId": "set", "reward": {"gachaBoxes_id": ["a"]}}
      ],
      "arenas": [
        {"id": "once", "requirement": {"requirements": [{"_type": "RequirePlayedLevel", "count": 1}]}},
        {"id": "twice", "requirement": {"requirements": [{"_type": "RequirePlayedLevel", "count": 2}]}},
        {"id": "gear", "winningReward": {"gears_id": [1]}}
      ]
    })");
    EXPECT_EQ(
        FindEconomyFaults(*config),
        (Texts{"GachaBoxTemplate a holds itself", "GachaBoxTemplate b holds itself",
               "ArenaTemplate twice.requirement.requirements asks for a level more often than it "
               "counts",
               "ArenaTemplate gear.winningReward promises gear, heroes or experience, which "
               "nobody gets"}));
}

}  // namespace
}  // namespace grindle
