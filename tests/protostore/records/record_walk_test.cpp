/*
 * Checks two passes over a small database of records: a walk from given roots and a search for ids
 * that lead nowhere or are used twice. The fixture builds one sample that holds a child and a
 * shape directly and names two children of the table by id. Both tests register the database
 * first, so that those ids can be resolved through the shared default root.
 */
#include "protostore/records/record_walk.h"

#include <gtest/gtest.h>

#include <set>

#include "protostore/records/sample.h"
#include "support/record.h"

namespace grindle {
namespace {

struct RecordWalk : testing::Test {
    RecordWalk() {
        for (uint32_t id : {1, 2, 3}) {
            database->children.push_back(With<Child>([&](auto& child) { child.id = id; }));
        }
        database->samples.push_back(With<Sample>([](auto& sample) {
            sample.id = "a";
            sample.child = With<Child>([](auto& child) { child.id = 7; });
            sample.shapes = {Shape(), nullptr};
            sample.other_id = 2;
            sample.others_id = {3, 2};
        }));
    }
    std::shared_ptr<SampleDb> database = std::make_shared<SampleDb>();
};

TEST_F(RecordWalk, VisitsWhatRecordsHoldAndNameOnce) {
    TesselRoot::Default().Register(database, true);
    const Sample& sample = *database->samples[0];
    std::vector<const ProtoItem*> visited;
    const ProtoItem* const roots[] = {nullptr, &sample, database->children[1].Get()};
    WalkRecords(roots, [&](const ProtoItem& item) { visited.push_back(&item); });
    // The five are the sample, its child 7, its one shape, and the table's children 2 and 3. Child
    // 2 is reached by other_id, by others_id and as a root, yet counts once; the null root and the
    // null shape add nothing.
    ASSERT_EQ(visited.size(), 5u);
    EXPECT_EQ(visited.front(), &sample);
    const std::set<const ProtoItem*> expected{&sample, sample.child.Get(), sample.shapes[0].Get(),
                                              database->children[1].Get(),
                                              database->children[2].Get()};
    EXPECT_EQ(std::set(visited.begin(), visited.end()), expected);
}

TEST_F(RecordWalk, FaultsAreFoundWithTheirPlace) {
    TesselRoot::Default().Register(database, true);
    EXPECT_EQ(FindFaults(*database), std::vector<std::string>());

    auto faulty = std::make_shared<SampleDb>(*database);
    // Giving child 3 the id 1 causes two faults: id 1 is now taken twice, and the 3 in others_id
    // leads nowhere.
    faulty->children[2]->id = 1;
    faulty->samples[0]->other_id = 9;
    TesselRoot::Default().Register(faulty, true);
    const std::vector<std::string> expected{"Child 1 has the id of another one",
                                            "Sample a.other_id names a record that is not there",
                                            "Sample a.others_id names a record that is not there"};
    EXPECT_EQ(FindFaults(*faulty), expected);
}

}  // namespace
}  // namespace grindle
