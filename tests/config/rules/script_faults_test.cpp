/*
 * Feeds FindScriptFaults a small config with planted faults and compares the whole list of
 * messages, so their order and wording count as well as their number.
 */
#include "config/rules/script_faults.h"

#include <gtest/gtest.h>

#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

TEST(ScriptFaults, NameUidsThatAreTakenOrNotThere) {
    // Shapes and nodes are numbered apart: scene a has a shape 1 and a node 1 without complaint.
    // Its spawn point 1, trigger 2 and parent 1 resolve; only 3 and 4 lead nowhere.
    const auto config = TesselJson::Deserialize<GameConfig>(R"({
      "levelScenes": [
        {"id": "a", "layout": {
          "teamSpawnPoints": [1, 3], "layers": [{"circles": [{"uid": 1}, {"uid": 2}, {"uid": 2}]}],
          "nodes": [{"_type": "LvlOnInitTemplate", "uid": 1, "action": {"triggers": [2, 4]}},
                    {"_type": "LvlActEndLevelTemplate", "uid": 2, "parent": 1}]}},
        {"id": "b", "layout": {"nodes": [
          {"_type": "LvlActEndLevelTemplate", "uid": 5}, {"_type": "LvlActEndLevelTemplate", "uid": 5}]}}
      ]
    })");
    EXPECT_EQ(
        FindScriptFaults(*config),
        (std::vector<std::string>{
            "LevelSceneTemplate a.layout has the shape 2 twice",
            "LevelSceneTemplate a.layout.teamSpawnPoints names the shape 3, which is not there",
            "LevelSceneTemplate a.layout.nodes.action.triggers names the node 4, which is not "
            "there",
            "LevelSceneTemplate b.layout has the node 5 twice"}));
}

}  // namespace
}  // namespace grindle
