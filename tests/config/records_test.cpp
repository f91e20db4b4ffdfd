/*
 * Pins down the stored form of the config records, in bytes and in JSON. The first two tests hold
 * tables that pair a written form with a record made by With or Default; each pair is checked both
 * in writing and in reading. The last test needs no table: it goes through the types that
 * ConfigRecords lists, and works out from their descriptions how many fields a default record
 * should write. Records travel as AnyBox, so one table can hold many types, and their own Type
 * tells the reader what to make.
 */
#include <gtest/gtest.h>

#include <memory>

#include "config/all_records.h"
#include "config/gameplay/effects_movement.h"
#include "config/gameplay/effects_weapons.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/enums.h"
#include "config/gameplay/layout.h"
#include "config/gameplay/level_nodes.h"
#include "config/gameplay/level_rules.h"
#include "config/meta/cards.h"
#include "config/meta/gacha.h"
#include "config/meta/levelling.h"
#include "config/meta/requirements.h"
#include "config/meta/rewards.h"
#include "config/meta/shop.h"
#include "config/root/game_config.h"
#include "config/social/news.h"
#include "config/social/news_story_data.h"
#include "config/transfer/match.h"
#include "config/transfer/profile_inventory.h"
#include "config/transfer/profile_tournaments.h"
#include "config/ui/match.h"
#include "protostore/json/tessel_json.h"
#include "support/hex.h"

namespace grindle {
namespace {

// A record with the changes that a case is about.
template <class T, class Change>
AnyBox With(Change change) {
    // The record belongs to the unique_ptr while the change runs, so it is freed if that throws;
    // release then hands it over to the AnyBox.
    auto record = std::make_unique<T>();
    change(*record);
    return AnyBox(record.release());
}
template <class T>
AnyBox Default() {
    return AnyBox(new T);
}

// The bytes are worked out by hand, so that reader and writer cannot agree on wrong ones.
TEST(ConfigRecords, HaveTheBytesOfStoredData) {
    // A pair holds the bytes as text, in the very form that Text gives: capital hex digits with
    // single spaces. Signed numbers show why the form matters: in zigzag form -150 becomes 299 and
    // takes two bytes, AB 02, while a plain -5 takes ten.
    const std::pair<const char*, AnyBox> cases[] = {
        // Kinds, told by the key of their block, which is written even when it is empty.
        {"18 00", Default<EntityTemplate>()},
        {"18 00 12 00", Default<CharacterEntityTemplate>()},
        {"18 00 92 03 00", Default<ProjectileEntityTemplate>()},
        {"18 00 9A 03 00", Default<PowerupEntityTemplate>()},
        {"18 00 A2 03 00", Default<ControlZoneEntityTemplate>()},
        {"18 00 AA 03 00", Default<BasicEntityTemplate>()},
        {"18 00 12 03 E8 02 00",
         With<CharacterEntityTemplate>([](auto& hero) { hero.rotateVisuals = false; })},
        {"1A 00 B2 06 00", Default<LevelRuleDeathmatch>()},
        {"92 03 00", Default<LvlBasicNodeTemplate>()},
        {"12 01 78 B2 06 00",
         With<CardRotationShopItemTemplate>([](auto& item) { item.id = "x"; })},
        {"0A 00 8A 01 07 EA 01 04 08 01 08 02", With<EffectTemplate>([](auto& effect) {
             using enum WeaponTypeAssignment;
             effect.components.emplace_back(With<LinkWeaponCooldownsEffectTemplate>([](auto& link) {
                 link.weapons = {Primary, Secondary};
             }));
         })},
        {"12 03 AA 01 00", With<RequirementTemplate>([](auto& requirement) {
             // The requirement inside has nothing to say, and still its empty block is written:
             // without it the list would lose the element and its kind.
             requirement.requirements.emplace_back(Default<RequireCard>());
         })},
        // Kinds told by a class id, with their own fields before the common ones.
        {"08 14 12 04 18 01 20 04 1A 02 74 31",
         With<PlayerKnockoutTournamentTO>([](auto& knockout) {
             // Set first but written last: enrolled and atPosition belong to the derived record,
             // whose block comes before the common fields.
             knockout.tournament_id = "t1";
             knockout.enrolled = true;
             knockout.atPosition = 2;
         })},
        {"08 15 12 04 1A 02 0A 01", With<PlayerTrialCardTournamentTO>([](auto& trial) {
             // In zigzag form 5 becomes 10 and -1 becomes 1, hence 0A 01 in one block.
             trial.scores = {5, -1};
         })},
        {"08 00 12 00", Default<UnknownPlayerTournamentTO>()},
        // Signed numbers: most in zigzag form, some plain.
        {"08 AB 02", With<PhysicsCircleTemplate>([](auto& circle) { circle.x2dp = -150; })},
        {"18 FB FF FF FF FF FF FF FF FF 01",
         With<WorldSetupTO>([](auto& setup) { setup.seed = -5; })},
        {"18 FF FF FF FF FF FF FF FF FF 01",
         With<UICombatFeedback>([](auto& feedback) { feedback.damageFontSizeMin = -1; })},
        {"10 02", With<PlayerStatItem>([](auto& item) { item.valueRaw = 1; })},
        {"18 02", With<BoosterTO>([](auto& booster) { booster.startedTime = 2; })},
        // Lists: one field for each element, or one block.
        {"0A 00 30 04 30 09", With<PlayerLevelTemplate>([](auto& level) {
             // Here the key is repeated before each element: 30 04, then 30 09.
             level.socketUnlocks_id = {4, 9};
         })},
        {"08 00 4A 03 01 AC 02", With<CharacterCardTemplate>([](auto& card) {
             // One block under one key. Its length, 03, counts bytes and not elements: 1 takes one
             // byte and 300 takes two, AC 02.
             card.replaceGears_id = {1, 300};
         })},
        {"08 00 2A 03 01 61 00 42 01 62", With<CharacterPerk>([](auto& perk) {
             // Two ways in one record: effects_id is one block in which each string follows its
             // length, so the empty one remains as 00, while levelRestrictions_id has a field for
             // its element.
             perk.effects_id = {"a", ""};
             perk.levelRestrictions_id = {"b"};
         })},
        {"0A 06 00 03 0A 01 62 00", With<PlayerTimedGachaBoxesTO>([](auto& boxes) {
             // Empty boxes keep their places as a length of 00, so the one in the middle is still
             // the second after reading.
             boxes.boxes.resize(3);
             boxes.boxes[1].Make().gachaBox_id = "b";
         })},
        // Some fields are written although they are empty, and some are not although they are set.
        {"0A 00", Default<WorldLayoutTemplate>()},
        {"08 00 15 00 00 00 00", Default<CurrencyConversionLookup>()},
        {"0A 00 12 00 18 00", Default<GachaPrizeTemplate>()},
        {"", Default<PlayerAvatar>()},
        {"22 00", With<WorldSetupTO>([](auto& setup) { setup.recording.emplace(); })},
        {"10 06", With<Money>([](auto& money) { money.amount = 3; })},
        {"30 00 80 01 00 90 01 00 B0 01 00", With<PushPullEffectTemplate>([](auto& push) {
             // Each false is written out as 00, so that nobody has to guess what a missing field
             // means.
             push.collisionsEnabled = push.minPushesOut = false;
             push.canFallOff = push.canGoThroughFallOffs = false;
         })},
        {"92 03 02 28 07",
         With<BrambleNewsFeedStoryData>([](auto& data) { data.heroCard_id = 7; })},
        {"", Default<NewsFeedStoryCustomData>()},
        {"", Default<NewsFeedStory>()},
        {"0A 00", Default<NewsFeedTemplate>()},
        {"C2 3E 01 31", With<GameConfig>([](auto& config) { config.version = "1"; })},
    };
    for (const auto& [bytes, record] : cases) {
        SCOPED_TRACE(record.Item()->Type().name);
        EXPECT_EQ(Text(record.Item()->ToBytes()), bytes);
        // Reads the bytes from the table and not those just written, so a fault of the reader
        // shows even if the writer has failed. Writing the result again proves that nothing was
        // lost.
        const AnyBox read = FromBytes(Hex(bytes), record.Item()->Type());
        EXPECT_EQ(Text(read.Item()->ToBytes()), bytes);
    }
}

// The JSON is what the game service reads.
TEST(ConfigRecords, HaveTheirJsonForm) {
    // Times go out twice. The date drops the 123 milliseconds that startedTimeMsecs keeps, and a
    // duration of 3600000 milliseconds also appears in units of 100 nanoseconds, 10000 times as
    // many.
    const std::pair<const char*, AnyBox> cases[] = {
        {R"({"template_id":null})", Default<CharacterCardTO>()},
        {R"({"template_id":null,"level":3})",
         With<CharacterCardTO>([](auto& card) { card.level = 3; })},
        {R"({"_type":"com.quenzel.config.PlayerKnockoutTournamentTO","enrolled":true})",
         With<PlayerKnockoutTournamentTO>([](auto& knockout) { knockout.enrolled = true; })},
        {R"({"_type":"com.quenzel.config.PlayerTournamentTO+UnknownSubType"})",
         Default<PlayerTournamentTO_UnknownSubType>()},
        {R"({"startedTime":"2017-05-01T12:00:00","startedTimeMsecs":1493640000123})",
         With<PlayerTimedGachaBoxTO>([](auto& box) { box.startedTimeMsecs = 1493640000123; })},
        {R"({"cycleDuration":36000000000,"cycleDurationMsecs":3600000})",
         With<ShopCardRotationsConfig>([](auto& shop) { shop.cycleDurationMsecs = 3600'000; })},
    };
    for (const auto& [text, record] : cases) {
        EXPECT_EQ(TesselJson::Serialize(record.Item()), text);
        const RecordType& type = record.Item()->Type();
        // Read as the base type where there is one, so the kind has to come from _type in the
        // text.
        const AnyBox read = TesselJson::Deserialize(text, type.base ? *type.base : type);
        EXPECT_TRUE(Equal(*read.Item(), *record.Item())) << text;
    }
}

// A type is covered as soon as ConfigRecords lists it.
TEST(ConfigRecords, ADefaultRecordWritesOnlyItsKeysAndReadsBackEqual) {
    for (const RecordType* type : ConfigRecords()) {
        SCOPED_TRACE(type->name);
        const AnyBox made(type->functions.create());
        const Bytes bytes = made.Item()->ToBytes();
        // A derived record has a block of its own, and in some families a class id before it.
        const RecordType& top = type->base ? *type->base : *type;
        size_t keys = 0;
        // Takes the fields of the base alone: those of a derived record lie inside its block and
        // do not show at the top level.
        for (const FieldType& field : top.fields) keys += field.alwaysWritten;
        if (type->base && type != type->base->family->unknown) {
            // The block makes one key, and a class id before it a second. The family's unknown
            // record adds neither.
            keys += type->base->family->byClassId ? 2 : 1;
        }
        ProtoInput input(bytes);
        size_t written = 0;
        while (input.ReadFieldHeader()) {
            // Steps over the content of a field, blocks included; otherwise its bytes would be
            // taken for the next header.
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
