/*
 * Reads small configurations from JSON and compares what FindEconomyFaults returns with the
 * expected texts. The first two tests pin whole texts and their order, while the arena test checks
 * the number of faults and the field they name, so the rest of that wording may change. Sound
 * entries stand beside faulty ones to show that they go unmentioned.
 */
#include "config/rules/economy_faults.h"

#include <gtest/gtest.h>

#include "protostore/json/tessel_json.h"
#include "support/loaded_config.h"

namespace grindle {
namespace {

using Texts = std::vector<std::string>;

TEST(EconomyFaults, NameWhatPlayersWouldWaitForInVain) {
    // Box a gives b, b draws from the two sets that its one string names, "set" leads to "deeper",
    // and prize 2 there gives a again, so both boxes are faulty. The two sets also lead to each
    // other, so the search has to end on a circle of sets too. In the cup, the step at 3 lies
    // behind endsAtPosition 2, and the second, empty entry of the sequence has no end.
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
      ],
      "tournaments": [
        {
          "_type": "KnockoutTournamentTemplate", "id": "cup", "rounds": 2,
          "sequence": [{"endsAtPosition": 2, "steps": [{"position": 2}, {"position": 3}]}, {}]
        }
      ]
    })");
    EXPECT_EQ(
        FindEconomyFaults(*config),
        (Texts{"GachaBoxTemplate a holds itself", "GachaBoxTemplate b holds itself",
               "ArenaTemplate twice.requirement.requirements asks for a level more often than it "
               "counts",
               "ArenaTemplate gear.winningReward promises gear, heroes or experience, which "
               "nobody gets",
               "KnockoutTournamentTemplate cup.rounds share the day that tells them apart",
               "KnockoutTournamentTemplate cup.sequence.steps pays at 3, and ends at 2",
               "KnockoutTournamentTemplate cup.sequence.endsAtPosition leaves no step"}));
}

// Who has climbed higher ends the season no lower.
TEST(EconomyFaults, NameADivisionThatASeasonThrowsBelowTheOneBefore) {
    // The argument third goes to iron, which is listed first but starts highest, at 500, and
    // second goes to zinc at 200. Ranks must therefore come from minTrophies, not from the order
    // of the list.
    const auto faultsOf = [](const std::string& second, const std::string& third) {
        return FindEconomyFaults(*TesselJson::Deserialize<GameConfig>(
            R"({"trophyDivisions": [{"id": "iron", "minTrophies": 500)" + third +
            R"(}, {"id": "tin"}, {"id": "zinc", "minTrophies": 200)" + second + "}]}"));
    };
    const auto resetsTo = [](int trophies) {
        return R"(, "seasonCurrencyResetsTo": )" + std::to_string(trophies);
    };
    EXPECT_EQ(faultsOf("", ""), Texts());
    EXPECT_EQ(faultsOf(resetsTo(200), resetsTo(200)), Texts());
    // Iron starts at 500, so without a reset a player in zinc ends with 499 at most, and 500 is
    // not below that.
    EXPECT_EQ(faultsOf("", resetsTo(500)), Texts());
    EXPECT_EQ(
        faultsOf("", resetsTo(200)),
        Texts{"TrophyDivision iron.seasonCurrencyResetsTo is 200, and zinc can end with 499"});
    EXPECT_EQ(
        faultsOf(resetsTo(250), resetsTo(200)),
        Texts{"TrophyDivision iron.seasonCurrencyResetsTo is 200, and zinc can end with 250"});
    EXPECT_EQ(faultsOf(resetsTo(200), ""),
              Texts{"TrophyDivision iron.seasonCurrencyResetsTo is missing, and zinc has it"});
}

// The order of an arena's levels decides what the same chance draws for everybody.
TEST(EconomyFaults, NameAnArenaThatHidesOneOfItsMaps) {
    // The text is pasted in as it is, so a caller can close the first arena in it and open
    // another.
    const auto faultsOf = [](const std::string& levels) {
        const std::string json =
            R"({"levels": [{"id": "a"}, {"id": "b"}, {"id": "c"}, {"id": "d"}, {"id": "e"}],
                "arenas": [{"id": "yard", "levels_id": )" +
            levels + "}]}";
        const LoadedConfig loaded(*TesselJson::Deserialize<GameConfig>(json));
        return FindEconomyFaults(loaded.Data());
    };
    const Texts faults = faultsOf(R"(["a", "b", "c", "d", "e"])");
    ASSERT_EQ(faults.size(), 1u);
    EXPECT_NE(faults[0].find("ArenaTemplate yard.levels_id"), faults[0].npos);
    // Map b stands here three times and the other four twice, 11 places in all.
    const std::string good = R"(["b", "a", "c", "e", "a", "e", "b", "b", "c", "d", "d"])";
    EXPECT_EQ(faultsOf(good), Texts());

    // The next arena may not hide a map either, from somebody who comes there in the middle.
    const std::string next = good + R"(}, {"id": "garden", "levels_id": )";
    // The garden holds each map as often as the good list does, so what is wrong with it is the
    // order alone.
    const Texts onTheWay =
        faultsOf(next + R"(["a", "e", "b", "b", "b", "a", "d", "c", "e", "c", "d"])");
    ASSERT_EQ(onTheWay.size(), 1u);
    EXPECT_NE(onTheWay[0].find("ArenaTemplate garden.levels_id"), onTheWay[0].npos);
    EXPECT_EQ(faultsOf(next + R"(["c", "e", "e", "a", "c", "e", "a", "d", "a", "e", "d", "e",
                                  "b", "e", "d", "b", "b", "e", "a", "d", "a", "c"])"),
              Texts());
}

}  // namespace
}  // namespace grindle
