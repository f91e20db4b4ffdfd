/*
 * Runs FindHeroFaults over one configuration in which nearly each record lacks something, and
 * compares the complete list of messages. Because the list is compared as a whole, the test also
 * proves what is not reported: a sound record, or one that is passed over, would show up as an
 * extra line. A new check in the rules therefore needs either a value in the JSON or a message in
 * the list, at the place where it is found.
 */
#include "config/rules/hero_faults.h"

#include <gtest/gtest.h>

#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

TEST(HeroFaults, NameWhatWasForgotten) {
    TesselRoot root;
    // Hero 1 is complete, and hero 2 lacks nearly everything; his empty hp counts as missing,
    // while his empty requirement counts as present. Hero 3 has another tag and is passed over,
    // although he lacks as much. Nothing brings hero 2 to a player: startingCards and the arena's
    // reward hold card 1, and box tin is limited by onlyExistingCharacters. Gear 4 has no weapon
    // prototype and still draws no message, while card 2 of its owner has one.
    auto read = TesselJson::Deserialize<GameConfig>(R"({
      "entities": [
        {"_type": "CharacterEntityTemplate", "id": 1, "tags_id": [1], "defaultGears_id": [1],
         "name": "A", "desc": "First.", "hp": {"value3dp": 1}, "speed": {"value3dp": 1},
         "physicalRadius": {"value3dp": 1}, "height": {"value3dp": 1}, "entityClass_id": "hero",
         "leveling_id": "slow", "portrait_id": "icons/a", "prototype_id": "heroes/a",
         "voiceOverName": "vo-a", "commentatorClassIntroLine": "a", "abilitiesInfo": [{"name": "Bow", "typeDesc": "Far", "icon_id": "icons/bow"}],
         "buttonsControl": {"buttons": [{}]}, "onDeathTipDisplay": ["Duck."]},
        {"_type": "CharacterEntityTemplate", "id": 2, "tags_id": [1], "defaultGears_id": [1, 2, 3, 4],
         "hp": {}, "portrait_id": "icons/a", "prototype_id": "heroes/b", "requirement": {}},
        {"_type": "CharacterEntityTemplate", "id": 3, "tags_id": [2], "defaultGears_id": [1]},
        {"_type": "CharacterEntityTemplate", "id": 4}
      ],
      "GameplaySettings": {"aiEntityTemplates_id": [1]},
      "metaConfig": {"startingCards_id": [1]},
      "tutorialSteps": [
        {"id": 1, "requirement": {"requirements": [{"_type": "RequireHeroCount", "numOwnedHeroes": 1}]}},
        {"id": 2, "requirement": {"requirements": [{"_type": "RequireHeroCount", "numOwnedHeroes": 2}]}}
      ],
      "characterCards": [
        {"id": 1, "entity_id": 1, "name": "Bow", "leveling_id": "slow", "minDivision_id": "low"},
        {"id": 2, "entity_id": 2, "name": "Axe", "leveling_id": "slow", "minDivision_id": "low",
         "rightWeaponPrototype_id": "gear/axe"},
        {"id": 4, "entity_id": 4}, {"id": 5, "perks_id": [1]},
        {"id": 6, "entity_id": 1, "name": "Bow", "leveling_id": "slow", "minDivision_id": "low"}
      ],
      "characterPerks": [{"id": 1, "name": "Quick"}],
      "entityClasses": [{"id": "hero", "threat2dp": 100}, {"id": "default"}],
      "abilities": [{"id": "bow", "hudIcon_id": "icons/bow"}, {"id": "axe"}],
      "gears": [
        {"id": 1, "name": "Bow", "owners_id": [1], "slot": "Weapon1", "primaryAbility_id": "bow",
         "leftWeaponPrototype_id": "gear/bow"},
        {"id": 3, "name": "Axe", "owners_id": [2], "slot": "Weapon2"},
        {"id": 4, "name": "Axe of the card", "owners_id": [2], "slot": "Weapon1"},
        {"id": 2, "owners_id": [2], "primaryAbility_id": "axe", "ultimateAbility_id": "bow"}
      ],
      "trophyDivisions": [{"id": "low"}],
      "arenas": [{"id": "yard", "unlockRewards": [{"cards": [{"card_id": 1}]}]}],
      "gachaBoxes": [{"id": "tin", "cardsCount": 3, "onlyExistingCharacters": true}]
    })",
                                                    TesselJson::Unknown::Refuse, &root);
    // Release hands the configuration over to the shared pointer, which then owns it. It was read
    // with this root and is registered there before the rules run, since they follow ids from one
    // record to another, such as from a hero to his gears.
    const std::shared_ptr<GameConfig> config(read.Release());
    root.Register(config, true);
    // The gears of hero 2 are reported in the order of his defaultGears_id, 1, 2, 3, although the
    // table lists 1, 3, 4, 2. Where two records share a portrait or a name, the later one is
    // reported and the earlier one named in the text. Hero 4 draws two messages and no more, and
    // his nameless card 4 none. One starting card makes one hero, so tutorial step 1, which asks
    // for 1, is met from the beginning, while step 2 asks for 2 and is sound.
    EXPECT_EQ(
        FindHeroFaults(*config),
        (std::vector<std::string>{
            "CharacterEntityTemplate 2 is won by nobody: startingCards or a reward must hold a "
            "card of his",
            "CharacterEntityTemplate 2 is played by no bot: GameplaySettings.aiEntityTemplates_id "
            "must name him",
            "CharacterEntityTemplate 2.name is missing",
            "CharacterEntityTemplate 2.desc is missing",
            "CharacterEntityTemplate 2.hp is missing, and he could not live",
            "CharacterEntityTemplate 2.speed is missing, and he could not walk",
            "CharacterEntityTemplate 2.physicalRadius is missing, and he had no body",
            "CharacterEntityTemplate 2.height is missing, and his name would lie at his feet",
            "CharacterEntityTemplate 2.entityClass_id names no class that anybody aims at, such as "
            "\"hero\"",
            "CharacterEntityTemplate 2.leveling_id is missing, and he would never grow",
            "CharacterEntityTemplate 2.voiceOverName is missing, and he would be silent",
            "CharacterEntityTemplate 2.commentatorClassIntroLine is missing, and nobody would "
            "announce him",
            "CharacterEntityTemplate 2.abilitiesInfo must name, describe and picture each ability",
            "CharacterEntityTemplate 2.buttonsControl is missing, and thumbs would find no weapon",
            "CharacterEntityTemplate 2.onDeathTipDisplay is missing",
            "CharacterEntityTemplate 2.requirement is asked by nobody: who has a card of his may "
            "play him",
            "GearTemplate 1.owners_id must name CharacterEntityTemplate 2, who begins with it",
            "GearTemplate 2.name is missing",
            "GearTemplate 2.ultimate is missing, and nothing sets off ultimateAbility_id",
            "GearTemplate 2.slot is missing, and nobody could hold it",
            "AbilityTemplate axe.hudIcon_id is missing, and so is the picture on its button",
            "GearTemplate 3.rightWeaponPrototype_id is missing, and nobody would see the weapon",
            "CharacterEntityTemplate 4.defaultGears_id is missing, and nobody would see him",
            "CharacterEntityTemplate 4.tags_id is missing, and nobody would see him",
            "CharacterEntityTemplate 2.portrait_id is also that of CharacterEntityTemplate 1",
            "CharacterCardTemplate 5.entity_id is missing, and the card is nobody's",
            "CharacterCardTemplate 5.name is missing",
            "CharacterCardTemplate 5.leveling_id is missing, and no match lets anybody in with it",
            "CharacterCardTemplate 5.minDivision_id is missing, and the card comes from no box",
            "CharacterPerk 1 needs a name, a desc and an icon_id",
            "CharacterCardTemplate 6.name is also that of CharacterCardTemplate 1",
            "TutorialStep 1.requirement must ask for more than the 1 heroes that everybody begins "
            "with (startingCards)"}));
}

}  // namespace
}  // namespace grindle
