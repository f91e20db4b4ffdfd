#include "config/rules/hero_faults.h"

#include <gtest/gtest.h>

#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

TEST(HeroFaults, NameWhatWasForgotten) {
    TesselRoot root;
    auto read = TesselJson::Deserialize<GameConfig>(R"({
      "entities": [
        {"_type": "CharacterEntityTemplate", "id": 1, "tags_id": [1], "defaultGears_id": [1],
         "portrait_id": "icons/a", "prototype_id": "heroes/a", "voiceOverName": "vo-a",
         "onDeathTipDisplay": ["Duck."]},
        {"_type": "CharacterEntityTemplate", "id": 2, "tags_id": [1], "defaultGears_id": [1],
         "portrait_id": "icons/a", "prototype_id": "heroes/a", "requirement": {}},
        {"_type": "CharacterEntityTemplate", "id": 3, "tags_id": [2], "defaultGears_id": [1]},
        {"_type": "CharacterEntityTemplate", "id": 4, "tags_id": [1]}
      ],
      "GameplaySettings": {"aiEntityTemplates_id": [1]},
      "metaConfig": {"startingCards_id": [1]},
      "tutorialSteps": [
        {"id": 1, "requirement": {"requirements": [{"_type": "RequireHeroCount", "numOwnedHeroes": 1}]}},
        {"id": 2, "requirement": {"requirements": [{"_type": "RequireHeroCount", "numOwnedHeroes": 2}]}}
      ],
      "characterCards": [
        {"id": 1, "entity_id": 1, "minDivision_id": "low"},
        {"id": 2, "entity_id": 2, "minDivision_id": "low"},
        {"id": 4, "entity_id": 4}, {"id": 5, "entity_id": 1}
      ],
      "trophyDivisions": [{"id": "low"}],
      "arenas": [{"id": "yard", "unlockRewards": [{"cards": [{"card_id": 1}]}]}],
      "gachaBoxes": [{"id": "tin", "cardsCount": 3, "onlyExistingCharacters": true}]
    })",
                                                    TesselJson::Unknown::Refuse, &root);
    const std::shared_ptr<GameConfig> config(read.Release());
    root.Register(config, true);
    EXPECT_EQ(FindHeroFaults(*config),
              (std::vector<std::string>{
                  "CharacterEntityTemplate 2 is won by nobody: startingCards or a reward must hold "
                  "a card of his",
                  "CharacterEntityTemplate 2 is played by no bot: "
                  "GameplaySettings.aiEntityTemplates_id must name him",
                  "CharacterEntityTemplate 2.voiceOverName is missing, and he would be silent",
                  "CharacterEntityTemplate 2.onDeathTipDisplay is missing",
                  "CharacterEntityTemplate 2.requirement is asked by nobody: who has a card of his "
                  "may play him",
                  "CharacterEntityTemplate 4.defaultGears_id is missing, and nobody would see him",
                  "CharacterCardTemplate 5.minDivision_id is missing, and the card comes from no box",
                  "TutorialStep 1.requirement is met by everybody, who begins with 1 heroes"}));
}

}  // namespace
}  // namespace grindle
