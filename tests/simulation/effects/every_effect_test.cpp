/*
 * Plays one long scripted fight with effects of many kinds on two heroes and checks that the
 * simulation stays deterministic. MakeContent builds the effects and the level script that hands
 * them out, Act supplies each player's input, and Fight runs the match in its constructor and
 * keeps the results. One test replays the recording and compares state hashes; another feeds
 * damaged copies of the frames to two fresh clients, which must stay equal. A further test needs
 * no match: it walks the type descriptions and asks the factory for components.
 */
#include <gtest/gtest.h>

#include <random>
#include <set>

#include "config/gameplay/abilities.h"
#include "config/gameplay/effects.h"
#include "config/gameplay/effects_movement.h"
#include "config/gameplay/effects_weapons.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gear.h"
#include "config/gameplay/level_nodes_actions.h"
#include "config/gameplay/level_nodes_triggers.h"
#include "config/gameplay/modifiers.h"
#include "protostore/json/tessel_json.h"
#include "simulation/effects/effect_group.h"
#include "simulation/effects/effects_factory.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/world_entities.h"
#include "simulation/io/recording.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "simulation/support/test_match.h"

namespace grindle {
namespace {

constexpr auto kPrimary = WeaponTypeAssignment::Primary;
constexpr auto kSecondary = WeaponTypeAssignment::Secondary;

void AddMovementEffects(TestContent& content) {
    PushPullEffectTemplate& push = content.AddEffect("push").pushPull.Make();
    push.distance = Value(4);
    push.speed = Value(10);
    push.collisionDistance3dp = 1000;
    push.collisionOutput.Make().damage.Make().damageMin = Value(3);

    ParkourMovementEffectTemplate& parkour = content.AddEffect("parkour").parkourMovement.Make();
    parkour.maxDistance = Value(6);
    parkour.speed = Value(12);

    // Some kinds have a field of their own in EffectTemplate, filled with Make; others are entries
    // of its components list, added through AddComponent. The factory test below covers both ways.
    SteeringMovementEffectTemplate& charge =
        TestContent::AddComponent<SteeringMovementEffectTemplate>(content.AddEffect("charge"));
    charge.movementSpeedStart = Value(4);
    charge.movementSpeedMax = Value(9);
    charge.movementSpeedDurationToMaxValue3dp = 500;
    charge.turningSpeed = Value(90);
    charge.wallHitOutput.Make().damage.Make().damageMin = Value(2);

    ProximityDetonationEffectTemplate& mines =
        content.AddEffect("mines").proximityDetonation.Make();
    mines.landingAbility_id = "blast";
    mines.detonateEntity_id = TestContent::kBolt;
    mines.detonationRange = Value(9);
    mines.produceAbility_id = "blast";

    ReflectProjectileEffectTemplate& mirror = content.AddEffect("mirror").reflectProjectile.Make();
    mirror.range = Value(3);
    mirror.reflectAbility_id = "shot";

    VisualModifierEffectTemplate& cloak = content.AddEffect("cloak").visual.Make();
    cloak.visible = false;
    cloak.scale = Value(2);
}

void AddWeaponEffects(TestContent& content) {
    ChargeUpWeaponEffectTemplate& bow = content.AddEffect("bow").chargeUpWeapon.Make();
    bow.chargeUpWeapon = kPrimary;
    // At 15 frames a second this is 12 frames to charge and 3 for a flick. Act holds the trigger
    // for 2 or for 15 frames, so both a flick and a full charge can occur.
    bow.chargeUpTime = Value(0.8);
    bow.flickTime = Value(0.2);
    bow.flickProjectileWeapon = kSecondary;

    ChargeUpWeaponSwitchEffectTemplate& steps =
        content.AddEffect("steps").weaponSwitchByCharge.Make();
    steps.weaponFrom = kPrimary;
    // The list takes its type from the first entry, which is why only that one names std::pair.
    for (const auto& [from, slot] : {std::pair(0.0, kPrimary), {0.6, kSecondary}}) {
        ChargeUpWeaponStep step;
        step.fromCharge = Value(from);
        step.weaponTo = slot;
        steps.chargeSteps.emplace_back(std::move(step));
    }

    ToggleWeaponPassiveTemplate& stance = content.AddEffect("stance").togglePassive.Make();
    stance.onWeaponUse = kPrimary;
    // AddOtherEffects adds root and guard only later. Templates name each other by id, so the
    // order of adding does not matter as long as all are there before the match is made.
    stance.initialEffect_id = "root";
    stance.otherEffect_id = "guard";

    TargettedAutoAttack& turret = content.AddEffect("turret").targettedAutoAttack.Make();
    turret.weapon = kSecondary;
    turret.trackerEffect_id = "slow";
    turret.refundCooldownsOnWeapon = kPrimary;
    turret.refundCooldownSeconds = Value(0.1);

    WeaponAbilitySwitchComboEffectTemplate& combo =
        content.AddEffect("combo").abilitySwitchCombo.Make();
    combo.switchFromWeapon = kPrimary;
    combo.abilityList_id = {"blast", "shot"};

    EntityUltimateAbilitySwitch swapped;
    swapped.weaponFrom = kPrimary;
    swapped.weaponTo = kSecondary;
    TestContent::AddComponent<SwitchWeaponControlEffectTemplate>(content.AddEffect("swap"))
        .replacements.emplace_back(std::move(swapped));
    TestContent::AddComponent<LinkWeaponCooldownsEffectTemplate>(content.AddEffect("link"))
        .weapons = {kPrimary, kSecondary};
    TestContent::AddComponent<ComboCounterEffectTemplate>(content.AddEffect("count")).maximumCap =
        5;
    TestContent::AddComponent<TargetLockonEffectTemplate>(content.AddEffect("lockon")).timeout3dp =
        900;
}

void AddOtherEffects(TestContent& content) {
    content.AddEffect("guard").shield.Make().amount = Value(10);
    content.AddEffect("root").locking.Make().lockMovement = true;
    TickingEffectTemplate& burn = content.AddEffect("burn").ticking.Make();
    burn.intervalSecs = Value(0.3);
    burn.output.Make().damage.Make().damageMin = Value(1);
    burn.abilities_id = {"blast"};
    DamageModifierEffect& rage = content.AddEffect("rage").dmgProduction.Make();
    // With a chance of one half a draw decides, and it has to fall alike in each world or the
    // state hashes would differ.
    rage.chance = Value(0.5);
    rage.value = Value(0.5);
    rage.lifeSteal = Value(0.5);
    DamageModifierEffect& thorns = content.AddEffect("thorns").dmgReceiving.Make();
    thorns.value = Value(-0.2);
    thorns.triggerOutputTarget = AbilityOutputTarget::Other;
    thorns.triggerOutput.Make().giveEffects_id = {"slow"};

    SubConditionalEffectTemplate& calm =
        TestContent::AddComponent<SubConditionalEffectTemplate>(content.AddEffect("calm"));
    calm.activeEffects_id = {"guard"};
    calm.inactiveEffects_id = {"slow"};
    calm.inactiveOnAttackSecs = Value(0.3);
    calm.inactiveOnHitSecs = Value(0.3);
    calm.inactiveOnMoveSecs = Value(0.2);
    TestContent::AddComponent<CancelEffectTemplate>(content.AddEffect("cancel")).cancelAim = true;
    TestContent::AddComponent<ScreenFlashEffectTemplate>(content.AddEffect("flash"));
    TestContent::AddComponent<BuffDisplayEffectTemplate>(content.AddEffect("label")).text = "Buff";
    TestContent::AddComponent<ScreenVignetteEffectTemplate>(content.AddEffect("edges"));
}

// Every kind of effect once, given to both heroes one after the other by the level's script, and
// again.
TestContent MakeContent() {
    TestContent content;
    AddMovementEffects(content);
    AddWeaponEffects(content);
    AddOtherEffects(content);
    content.Entity(TestContent::kHero).hp = Value(300);
    int uid = 100;
    // This reference stays in use while more nodes are added, so AddNode must not move the nodes
    // it made before.
    auto& start = content.AddNode<LvlOnInitTemplate>(uid);
    for (auto& effect : content.config.effects) {
        if (effect->id != "slow") effect->lifeTime = Value(1.5);
        start.action.Make().triggers.push_back(++uid);
        auto& wait = content.AddNode<LvlActWaitTemplate>(uid);
        // Each effect takes two uids, so the waits grow by 150 hundredths: uid 101 waits 2.75
        // seconds, uid 103 waits 4.25. That step equals the life of 1.5 seconds set above, so one
        // effect ends about when the next begins.
        wait.seconds2dp = 200 + (uid - 100) * 75;
        wait.count = 2;
        // Raises uid to the number that the give node just below is made with, which links the
        // two.
        wait.action.Make().triggers = {++uid};
        auto& give = content.AddNode<LvlActGiveEffectTemplate>(uid);
        give.who.Make().team = -1;
        give.effect_id = effect->id;
    }
    return content;
}

// Both heroes walk about each other and try all that they have.
void Act(TestClient& client, int frame) {
    constexpr WeaponTypeAssignment kSlots[] = {kPrimary, kSecondary,
                                               WeaponTypeAssignment::StartUltimate,
                                               WeaponTypeAssignment::AutoAttack};
    WorldIO& io = *client.world.IO;
    const FVector here = client.Hero().Position();
    const FVector there = client.HeroOf(3 - client.playerId).Position();
    const FVector aim = (there - here).Normalized();
    // For 60 of 90 frames he heads 3 towards the other hero, for the remaining 30 away from him.
    // The sideways part goes through -1, 0 and 1, changing every 20 frames.
    const FVector way =
        aim * (frame % 90 < 60 ? 3 : -3) + FVector::FromWhole(0, frame / 20 % 3 - 1);
    io.UserHeroControl(here, here + way, frame % 30 < 10 ? kPrimary : WeaponTypeAssignment::None,
                       aim);
    if (frame % 5 == 0) io.UserHeroUseWeapon(kSlots[frame / 5 % 4], here, there, frame);
    if (frame % 24 == 1) io.UserHeroStartWeapon(kPrimary, aim);
    // Short and long holds take turns: pressed at 1 and let go at 3, pressed at 25 and let go at
    // 40.
    if (frame % 24 == (frame % 48 < 24 ? 3 : 16)) io.UserHeroStopWeapon(kPrimary, aim);
}

// Notes the id of each effect group that is added in one world from the moment it is attached. The
// script's first wait lasts 2.75 seconds, so attaching it right after the start is early enough.
struct SeenEffects : Live {
    explicit SeenEffects(GameWorld& world) {
        world.Entities->EffectAdded.Add(Bind<&SeenEffects::OnAdded>(this));
    }
    void OnAdded(EffectGroup& group) { ids.insert(group.Effect.id); }
    std::set<std::string> ids;
};

// Members are set up in the order of their declaration, so content has to stand before match,
// which is built from it.
struct Fight {
    Fight() : content(MakeContent()), match(content) {
        match.Start();
        SeenEffects seen(match[0].world);
        // 880 frames are nearly 59 seconds, enough for the script to reach its last effect. Each
        // further effect puts the end off by 1.5 seconds, so with many more this number has to
        // grow.
        for (int frame = 0; frame < 880 && !testing::Test::HasFatalFailure(); ++frame) {
            for (auto& client : match.clients) {
                if (client->world.Players->User()->HasActiveEntity()) Act(*client, frame);
            }
            match.Run();
        }
        seenEffects = seen.ids;
    }
    TestContent content;
    TestMatch match;
    std::set<std::string> seenEffects;
};

// One without would fail in the middle of a match, or do nothing there.
TEST(EveryEffect, HasItsRowInTheFactory) {
    const auto countOf = [](const std::string& json) {
        const auto effect = TesselJson::Deserialize<EffectTemplate>(json);
        return EffectsFactory::CreateComponents(*effect).size();
    };
    // Goes through the whole family, so a new kind is checked as soon as it belongs to it. The
    // check is only that the factory does not throw.
    for (const auto& [number, type] : EffectComponentTemplate::kType.family->members) {
        const std::string name(type->name);
        const std::string json = R"({"components": [{"_type": ")" + name + R"("}]})";
        if (type == &ContinueousFireWeaponEffectTemplate::kType) {
            EXPECT_THROW(countOf(json), ArgumentError) << "no match knows what it would do";
        } else {
            EXPECT_NO_THROW(countOf(json)) << name << ": none in kKinds";
        }
    }
    for (const FieldType& field : EffectTemplate::kType.fields) {
        // A part is a single nested record. Values and outputs are records too, but they make no
        // component of their own and are left out.
        const bool isPart = field.encoding == Encoding::Record && field.form == Form::Single &&
                            field.record != &ModifiableValue::kType &&
                            field.record != &AbilityOutput::kType;
        if (!isPart) continue;
        const std::string name(field.name);
        // An empty object is enough to set the field, and exactly one component must come of it.
        EXPECT_EQ(countOf("{\"" + name + "\": {}}"), 1u) << name << ": no AddIfSet";
    }
}

TEST(EveryEffect, IsTheSameInAllWorldsAndInReplays) {
    Fight fight;
    TestMatch& match = fight.match;
    for (const auto& effect : fight.content.config.effects) {
        EXPECT_TRUE(fight.seenEffects.contains(effect->id)) << effect->id;
    }
    // The message is put together only when the check fails, so front is not called on an empty
    // list.
    EXPECT_TRUE(match[0].errors.empty()) << match[0].errors.front();

    // The client built next finds the recording in its setup and plays it back, so this has to
    // come first.
    match.setupTO->recording =
        match[0].world.FindComponent<WorldIORecorder>()->Recording().GetBytes(0);
    TestClient replay(match.config, *match.setupTO, 0);
    auto& playback = *replay.world.FindComponent<WorldIOPlayback>();
    while (replay.world.Frame() < match[0].world.Frame()) {
        const int before = replay.world.Frame();
        playback.TickPlayback();
        // The loop ends only by progress, so a playback that stands still has to stop the test.
        ASSERT_GT(replay.world.Frame(), before);
        // Hashes are kept from frame 1 on, so the one for frame n is at n - 1.
        ASSERT_EQ(replay.world.GetStateHashCode(),
                  match.hashes[static_cast<size_t>(replay.world.Frame() - 1)]);
    }
}

// Broken messages do the same in all worlds: nothing, or what a right one could do.
void Mangle(FrameMessage& message, std::mt19937& random) {
    auto& payload = message.payload;
    // Draws from 0 to below - 1. It must not be called with 0, as the subtraction would wrap
    // round; hence the + 1 for a length and the check for an empty payload.
    const auto any = [&](size_t below) {
        return std::uniform_int_distribution<size_t>(0, below - 1)(random);
    };
    switch (any(6)) {
        case 0:
            return payload.resize(any(payload.size() + 1));
        case 1:
            return payload.resize(payload.size() + any(300), static_cast<uint8_t>(any(256)));
        case 2:
            message.code = static_cast<uint8_t>(110 + any(12));
            return;
        case 3:
            message.sender = static_cast<int>(any(4));
            return;
        default:
            // Two of the six draws, 4 and 5, end here, so a single overwritten byte is the most
            // frequent damage.
            if (!payload.empty()) payload[any(payload.size())] = static_cast<uint8_t>(any(256));
    }
}

TEST(EveryEffect, SurvivesBrokenPeers) {
    Fight fight;
    const char* seeds = std::getenv("GRINDLE_FUZZ_SEEDS");  // to go on for longer
    for (unsigned seed = 1; seed <= (seeds ? std::stoul(seeds) : 3); ++seed) {
        std::mt19937 random(seed);
        TestClient one(fight.match.config, *fight.match.setupTO, 1);
        TestClient other(fight.match.config, *fight.match.setupTO, 2);
        int number = 0;
        // The frame is a copy, so the damage does not reach the fight, and the next seed starts
        // from whole messages.
        for (TestFrame frame : fight.match.frames) {
            ++number;
            for (FrameMessage& message : frame) {
                // The first five frames stay whole; after them about one message in eight is
                // damaged. It happens before either client applies the frame, so both get the same
                // bytes.
                if (number > 5 && random() % 8 == 0) Mangle(message, random);
            }
            ASSERT_NO_THROW(one.Apply(number, frame)) << "seed " << seed;
            other.Apply(number, frame);
            ASSERT_EQ(one.world.GetStateHashCode(), other.world.GetStateHashCode())
                << "seed " << seed << " frame " << number;
        }
    }
}

}  // namespace
}  // namespace grindle
