/*
 * Builds a small playable game config in memory, without reading a file. The constructor fills the
 * config with entities, abilities, an effect, gear, a scene, a card, rules and a level, and these
 * records refer to each other by id, so an id changed in one place must be changed in the others.
 * The other methods look up, copy or add records in that same config. What they return are
 * references into it, so a test changes the game by writing through them before it starts a match.
 */
#include "simulation/support/test_content.h"

#include "config/gameplay/abilities.h"
#include "config/gameplay/bots.h"
#include "config/gameplay/effects.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/gear.h"
#include "config/gameplay/layout.h"
#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "config/gameplay/modifiers.h"
#include "config/meta/arenas.h"
#include "config/meta/cards.h"

namespace grindle {
namespace {

// Gives back the record inside the list and not the argument, so the caller can go on filling it
// in place.
template <class T>
T& Append(List<Box<T>>& list, T record) {
    list.emplace_back(std::move(record));
    return *list.back();
}

// Takes the first record with this id. An unknown id throws, so a mistyped name ends the test at
// once.
template <class T, class Id>
T& Find(List<Box<T>>& list, const Id& id) {
    for (auto& record : list) {
        if (record->id == id) return *record;
    }
    throw Error("No such record.");
}

// Points come in whole units and are stored in hundredths: {-15, -10} becomes -1500 and -1000. The
// radius is fixed at a quarter of a unit.
PhysicsLineTemplate Line(uint32_t uid, std::initializer_list<std::pair<int, int>> points,
                         bool closed) {
    PhysicsLineTemplate line;
    line.uid = static_cast<int>(uid);
    line.radius2dp = 25;
    line.closed = closed;
    for (const auto& [x, y] : points) {
        PhysicsLineEdge edge;
        edge.x2dp = x * 100;
        edge.y2dp = y * 100;
        Append(line.edges, edge);
    }
    return line;
}

// Unlike the centre, the radius is already in hundredths: Circle(3, 0, -5, 200) lies around (0,
// -5) and reaches 2 units.
PhysicsCircleTemplate Circle(int uid, int x, int y, int radius2dp) {
    PhysicsCircleTemplate circle;
    circle.uid = uid;
    circle.x2dp = x * 100;
    circle.y2dp = y * 100;
    circle.radius2dp = radius2dp;
    return circle;
}

void AddArena(GameConfig& config) {
    LevelSceneTemplate& scene = Append(config.levelScenes, LevelSceneTemplate());
    scene.id = "arena";
    WorldLayoutTemplate& layout = scene.layout.Make();
    layout.pathFindingGridSize2dp = 100;

    WorldLayoutLayerTemplate walls;
    walls.layer = PhysicsLayer::Wall;
    // The last point repeats the first, so five points give four sides and the outline is shut
    // although closed is false. The pit below leaves the repeated point out and sets closed
    // instead.
    Append(walls.lines, Line(10, {{-15, -10}, {-15, 10}, {15, 10}, {15, -10}, {-15, -10}}, false));
    Append(layout.layers, std::move(walls));

    WorldLayoutLayerTemplate pits;
    pits.layer = PhysicsLayer::Fall;
    Append(pits.lines, Line(11, {{-2, 6}, {-2, 8}, {2, 8}, {2, 6}}, true));
    Append(layout.layers, std::move(pits));

    WorldLayoutLayerTemplate places;
    places.layer = PhysicsLayer::Trigger;
    Append(places.circles, Circle(1, -8, 0, 100));
    Append(places.circles, Circle(2, 8, 0, 100));
    Append(places.circles, Circle(3, 0, -5, 200));
    Append(layout.layers, std::move(places));
    // These are the uids of the first two circles above, at x = -8 and x = 8. The third circle is
    // no spawn point.
    layout.teamSpawnPoints = {1, 2};
}

void AddEntities(GameConfig& config) {
    EntityClassTemplate& heroes = Append(config.entityClasses, EntityClassTemplate());
    heroes.id = "hero";
    heroes.threat2dp = 100;
    heroes.teamCollisionEnable = true;
    EntityClassTemplate& bolts = Append(config.entityClasses, EntityClassTemplate());
    bolts.id = "bolt";
    bolts.collisionsMask = 322;
    bolts.canFallToDeath = false;

    CharacterEntityTemplate hero;
    hero.id = TestContent::kHero;
    hero.idLabel = "gunner";
    hero.entityClass_id = "hero";
    hero.hp = Value(100);
    hero.speed = Value(5);
    // The modifier of the slow effect carries the same tag, which is what ties the two together.
    hero.speed->tag_id = TestContent::kSpeedTag;
    hero.physicalRadius = Value(0.5);
    hero.tags_id = {1};
    hero.defaultGears_id = {TestContent::kGear};
    // Append above wants one type for both list and record. A derived record goes into this list
    // of the base type as a new object in an AnyBox, which keeps the fields that only the derived
    // type has.
    config.entities.emplace_back(AnyBox(new CharacterEntityTemplate(std::move(hero))));

    ProjectileEntityTemplate bolt;
    bolt.id = TestContent::kBolt;
    bolt.idLabel = "bolt";
    bolt.entityClass_id = "bolt";
    bolt.speed = Value(15);
    bolt.physicalRadius = Value(0.1);
    bolt.travelRange = Value(10);
    bolt.alongPathWidth = Value(1);
    bolt.alongPathMaxHit = Value(1);
    AbilityOutput& hit = bolt.alongPathOutput.Make();
    hit.damage.Make().damageMin = Value(10);
    // Make() on the line before created the damage, so the arrow reaches that same object. A
    // second Make() is not needed.
    hit.damage->damageMin->tag_id = TestContent::kDamageTag;
    config.entities.emplace_back(AnyBox(new ProjectileEntityTemplate(std::move(bolt))));
}

void AddWeapon(TestContent& content) {
    AbilityTemplate& shot = content.AddAbility("shot");
    shot.aimingType = AimingType::Directional;
    shot.targetTypes = {TargetingType::Self};
    shot.cooldown = Value(0.4);
    // The shot has no damage of its own. It names the bolt, whose alongPathOutput holds the 10
    // damage.
    shot.output.Make().spawnEntity_id = TestContent::kBolt;

    AbilityTemplate& blast = content.AddAbility("blast");
    blast.aimingType = AimingType::Cone;
    blast.width = Value(60);
    blast.distance = Value(3);
    blast.targetCount = Value(5);
    blast.preCast = Value(0.2);
    blast.cooldown = Value(1);
    AbilityOutputDamage& damage = blast.output.Make().damage.Make();
    damage.damageMin = Value(15);
    damage.damageMax = Value(25);
    // Only the id is stored here, so the effect itself may be added afterwards.
    blast.output->giveEffects_id = {"slow"};

    EffectTemplate& slow = content.AddEffect("slow");
    slow.lifeTime = Value(2);
    ValueModifier half;
    half.tag_id = TestContent::kSpeedTag;
    // In thousandths, so 500 is a half: a speed of 5 would become 2.5.
    half.multiply3dp = 500;
    Append(slow.valueModifier.Make().modifiers, half);

    GearTemplate gear;
    gear.id = TestContent::kGear;
    gear.slot = GearSlot::Weapon1;
    // Both ids must be those given to AddAbility above. The hero in turn names this gear by kGear
    // in its defaultGears_id.
    gear.primaryAbility_id = "shot";
    gear.secondaryAbility_id = "blast";
    Append(content.config.gears, std::move(gear));
}

}  // namespace

TestContent::TestContent() {
    config.version = "1";
    // Ids 1 and 3 must stay equal to kDamageTag and kSpeedTag. The first pair is spelled out
    // because the type of the braced ones is taken from it.
    for (const auto& [id, label] : {std::pair(1u, "damage"), {2u, "cooldown"}, {3u, "speed"}}) {
        ValueModifierTag tag;
        tag.id = id;
        tag.idLabel = label;
        Append(config.modifierTags, std::move(tag));
    }
    GameplaySettings& settings = config.GameplaySettings.Make();
    settings.assistCounterLifetimeSecs2dp = 1000;
    settings.killAssistMinDamage2dp = 500;
    settings.entityPositionLerp3dp = 5000;
    settings.entityPositionFastLerp3dp = 20000;
    settings.entityPositionMidLerp3dp = 10000;
    settings.aiEntityTemplates_id = {kHero};
    UltimateChargeConfig& charge = settings.ultimateCharge.Make();
    charge.total = Value(20);
    charge.chargePerSecond = Value(1);
    charge.chargePerDmg = Value(0.5);

    AddEntities(config);
    // Gets the whole object, since it adds its records through AddAbility and AddEffect. Both
    // touch only config, which is complete as a member before this body runs.
    AddWeapon(*this);
    AddArena(config);

    CharacterCardTemplate card;
    card.id = kCard;
    card.entity_id = kHero;
    card.leveling_id = "common";
    Append(config.characterCards, std::move(card));
    CharacterCardLevelsTemplate leveling;
    leveling.id = "common";
    // One level with nothing but default values, so that the leveling named by the card has an
    // entry.
    Append(leveling.levels, CharacterCardLevelTemplate());
    Append(config.characterCardLeveling, std::move(leveling));

    LevelRuleDeathmatch rules;
    rules.id = "deathmatch";
    rules.numTeams = 2;
    rules.maxPlayers = 2;
    rules.endTimeSeconds = 60;
    LevelRuleStepTemplate step;
    step.scorePerKill = 1;
    // In hundredths, so a hero is back after 2 seconds, while endTimeSeconds above is in whole
    // seconds.
    step.respawnSeconds2dp = 200;
    Append(rules.steps, std::move(step));
    config.levelRules.emplace_back(AnyBox(new LevelRuleDeathmatch(std::move(rules))));

    LevelTemplate level;
    level.id = "duel";
    // Scene and rules are found by these ids, which must match those of AddArena and of the rules
    // above.
    level.scene_id = "arena";
    level.ruleset_id = "deathmatch";
    Append(config.levels, std::move(level));
}

AbilityTemplate& TestContent::Ability(const std::string& id) {
    return Find(config.abilities, id);
}
EntityTemplate& TestContent::Entity(uint32_t id) {
    return Find(config.entities, id);
}
WorldLayoutTemplate& TestContent::Layout() {
    // Goes by place and not by id, so the arena has to stay the first scene.
    return *config.levelScenes[0]->layout;
}

// Copies the first card as it is at this moment, with all changes made to it so far. The new id is
// the old count plus one, so the second card gets 2. That stays unique as long as ids run from 1
// without a gap.
void TestContent::AddCard() {
    CharacterCardTemplate card = *config.characterCards[0];
    card.id = static_cast<uint32_t>(config.characterCards.size()) + 1;
    Append(config.characterCards, std::move(card));
}

// Adds a bot and a division, then opens the first card to that division and sets the level to be
// filled. Only the first card gets the division: copies made by AddCard before this call go
// without it, later ones have it.
void TestContent::AddBots() {
    AiTemplate bot;
    bot.id = "bot";
    bot.minVision2dp = 2000;
    bot.maxVision2dp = 3000;
    bot.minTrophiesFilter = 0;
    AiAdaptiveTemplate& mind = bot.adaptive.Make();
    mind.abilityRangeCap2dp = 800;
    mind.changeTargetMinSecs2dp = 100;
    mind.maxChaseSecs2dp = 500;
    Append(config.aIs, std::move(bot));

    TrophyDivision division;
    division.id = "beginners";
    Append(config.trophyDivisions, std::move(division));
    config.characterCards[0]->minDivision_id = "beginners";

    // In hundredths, as are the delays below: the share is 1.00, and the wait is between 0 and 1
    // second.
    config.levels[0]->fillAiPercent2dp = 100;
    Settings().aiFillMinDelaySecs2dp = 0;
    Settings().aiFillMaxDelaySecs2dp = 100;
}

EffectTemplate& TestContent::AddEffect(const std::string& id) {
    EffectTemplate& effect = Append(config.effects, EffectTemplate());
    effect.id = id;
    return effect;
}
AbilityTemplate& TestContent::AddAbility(const std::string& id) {
    AbilityTemplate& ability = Append(config.abilities, AbilityTemplate());
    ability.id = id;
    return ability;
}

}  // namespace grindle
