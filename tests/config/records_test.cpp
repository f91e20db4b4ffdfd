#include <gtest/gtest.h>

#include <functional>

#include "config/all_records.h"
#include "config/gameplay/effects.h"
#include "config/gameplay/effects_movement.h"
#include "config/gameplay/level_nodes.h"
#include "config/gameplay/level_rules.h"
#include "config/meta/gacha.h"
#include "config/meta/levelling.h"
#include "config/meta/requirements.h"
#include "config/meta/shop.h"
#include "config/root/game_config.h"
#include "config/transfer/match.h"
#include "config/transfer/profile_inventory.h"
#include "config/transfer/profile_tournaments.h"
#include "protostore/records/field_access.h"
#include "support/hex.h"

namespace grindle {
namespace {

template <class Base, class T>
Box<Base> Put(T record) {
    return Box<Base>(AnyBox(new T(std::move(record))));
}

// Worked out by hand from the format, not by our own writer.
TEST(ConfigRecords, GiveTheBytesThatStoredDataHas) {
    struct Case {
        const char* bytes;
        std::function<Bytes()> write;
    };
    const Case cases[] = {
        {"1A 00 B2 06 00", [] { return LevelRuleDeathmatch().ToBytes(); }},
        {"92 03 00", [] { return LvlBasicNodeTemplate().ToBytes(); }},
        {"18 00", [] { return EntityTemplate().ToBytes(); }},
        {"0A 00 8A 01 07 EA 01 04 08 01 08 02",
         [] {
             LinkWeaponCooldownsEffectTemplate link;
             link.weapons = {WeaponTypeAssignment::Primary, WeaponTypeAssignment::Secondary};
             EffectTemplate effect;
             effect.components.push_back(Put<EffectComponentTemplate>(link));
             return effect.ToBytes();
         }},
        {"08 14 12 04 18 01 20 04 1A 02 74 31",
         [] {
             PlayerKnockoutTournamentTO knockout;
             knockout.tournament_id = "t1";
             knockout.enrolled = true;
             knockout.atPosition = 2;
             return knockout.ToBytes();
         }},
        {"08 15 12 04 1A 02 0A 01",
         [] {
             PlayerTrialCardTournamentTO trial;
             trial.scores = {5, -1};
             return trial.ToBytes();
         }},
        {"12 01 78 B2 06 00",
         [] {
             CardRotationShopItemTemplate item;
             item.id = "x";
             return item.ToBytes();
         }},
        {"0A 06 00 03 0A 01 62 00",
         [] {
             PlayerTimedGachaBoxTO box;
             box.gachaBox_id = "b";
             PlayerTimedGachaBoxesTO boxes;
             boxes.boxes = {nullptr, box, nullptr};
             return boxes.ToBytes();
         }},
        {"30 00 80 01 00 90 01 00 B0 01 00",
         [] {
             PushPullEffectTemplate push;
             for (const FieldType& field : push.Type().fields) {
                 if (field.encoding == Encoding::Bool) Store(ValueOf(push, field), false);
             }
             return push.ToBytes();
         }},
        {"08 00 15 00 00 00 00", [] { return CurrencyConversionLookup().ToBytes(); }},
        {"0A 00 12 00 18 00", [] { return GachaPrizeTemplate().ToBytes(); }},
        {"18 FB FF FF FF FF FF FF FF FF 01",
         [] {
             WorldSetupTO setup;
             setup.seed = -5;
             return setup.ToBytes();
         }},
        {"C2 3E 01 31",
         [] {
             GameConfig config;
             config.version = "1";
             return config.ToBytes();
         }},
        {"12 03 AA 01 00",
         [] {
             RequirementTemplate requirement;
             requirement.requirements.push_back(Put<RequirementItem>(RequireCard()));
             return requirement.ToBytes();
         }},
    };
    for (const Case& known : cases) EXPECT_EQ(Text(known.write()), known.bytes);
}

TEST(ConfigRecords, ADefaultRecordWritesOnlyItsKeysAndReadsBackEqual) {
    for (const RecordType* type : ConfigRecords()) {
        SCOPED_TRACE(type->name);
        const AnyBox made(type->functions.create());
        const Bytes bytes = made.Item()->ToBytes();
        // A derived record has a block of its own, and in some families a class id before it.
        const RecordType& top = type->base ? *type->base : *type;
        size_t keys = 0;
        for (const FieldType& field : top.fields) keys += field.alwaysWritten;
        if (type->base && type != type->base->family->unknown) {
            keys += type->base->family->byClassId ? 2 : 1;
        }
        ProtoInput input(bytes);
        size_t written = 0;
        while (input.ReadFieldHeader()) {
            input.Skip();
            ++written;
        }
        EXPECT_EQ(written, keys);
        const AnyBox read = FromBytes(bytes, *type);
        EXPECT_TRUE(Equal(*read.Item(), *made.Item()));
    }
}

}  // namespace
}  // namespace grindle
