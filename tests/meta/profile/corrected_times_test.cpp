#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>

#include "meta/support/test_session.h"
#include "protostore/records/field_access.h"
#include "protostore/records/record_walk.h"

namespace grindle {
namespace {

constexpr int64_t kHour = 3'600'000;

// Numbers as wide as a time that stay as they are when the clock was wrong, and why.
const std::map<std::string, std::string> kStay{
    {"PlayerClockTO.gameMsecs", "the clock itself"},
    {"PlayerClockTO.deviceMsecs", "the clock itself"},
    {"PlayerClockTO.expectedMsecs", "the clock itself"},
    {"PlayerRoostersTO.lastChatMessageTimestamp", "compared with other messages only"},
    {"PaidCycleTO.beginMsecs", "a date that the season's data names"},
    {"PlayerArenaSeasonsTO.paidMsecs", "the same, of older programs"},
    {"PlayerStatItem.valueRaw", "no time"}};

// Only times need so many bits.
bool IsTime(const FieldType& field) {
    return field.encoding == Encoding::Int64 || field.encoding == Encoding::Uint64 ||
           field.encoding == Encoding::Sint64;
}

template <class Visit>
void ForEachField(const ProtoItem& item, const Visit& visit) {
    for (const RecordType* type = &item.Type(); type; type = type->base) {
        for (const FieldType& field : type->fields) visit(*type, field);
    }
}

// The kinds of records that a field may hold; a single null where it holds none.
std::vector<const RecordType*> KindsIn(const FieldType& field) {
    if (!field.record || !field.record->family) return {field.record};
    std::vector<const RecordType*> kinds;
    for (const auto& member : field.record->family->members) kinds.push_back(member.type);
    return kinds;
}

// Gives a record one of everything that it can hold, and each time in it that value.
void Fill(ProtoItem& item, int64_t time) {
    ForEachField(item, [&](const RecordType&, const FieldType& field) {
        for (const RecordType* kind : KindsIn(field)) {
            void* value = ValueOf(item, field);
            if (field.list) value = field.list->append(value);
            if (IsTime(field)) Store(value, time);
            if (!kind) continue;
            auto& box = *static_cast<AnyBox*>(value);
            box = AnyBox(kind->functions.create());
            Fill(*box.Item(), time);
        }
    });
}

std::string FindSchema(std::string_view record) {
    for (const auto& file : std::filesystem::recursive_directory_iterator("src/config")) {
        std::ifstream schema(file.path());
        std::string word;
        while (schema >> word) {
            if (word == "record" && schema >> word && word == record) {
                return file.path().filename().string();
            }
        }
    }
    return "src/config";
}

// Whoever saves a new time and forgets to correct it lets players wait for years, or for nothing.
TEST(CorrectedTimes, AreAllThatAPlayerWaitsFor) {
    TestSession session;
    session.Start();
    PlayerProfile& profile = session.Profile();
    const int64_t noted = profile.NowMs() - kHour;
    profile.Record() = {};
    Fill(profile.Record(), noted);
    profile.Record().inventory->activeBoosters.clear();  // of old saves; PlayerBoosters has them
    for (const auto& part : profile.Components()) {
        part->CorrectTimes({.now = profile.NowMs(), .by = kHour});
    }
    int times = 0;
    const ProtoItem* const records[] = {&profile.Record()};
    WalkRecords(records, [&](const ProtoItem& item) {
        ForEachField(item, [&](const RecordType& type, const FieldType& field) {
            if (!IsTime(field)) return;
            ++times;
            const void* value = ValueOf(item, field);
            if (field.list) value = field.list->data(value);
            const std::string name = std::string(type.name) + "." + std::string(field.name);
            if (Load<int64_t>(value) != noted || kStay.contains(name)) return;
            ADD_FAILURE() << FindSchema(type.name) << ": " << name
                          << " is forgotten by CorrectTimes; if it shall stay, say why in kStay";
        });
    });
    EXPECT_GT(times, 10);
}

}  // namespace
}  // namespace grindle
