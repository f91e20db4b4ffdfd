/*
 * Pins the bytes that records are written as, what is accepted or refused on reading, and how ids
 * become pointers to other records. Each form is written, compared as hex, read back and written
 * again, so both directions are held to the same text. The reference tests go through a root,
 * where a database has to be registered before a lookup can succeed.
 */
#include <gtest/gtest.h>

#include <functional>
#include <thread>

#include "protostore/records/sample.h"
#include "support/hex.h"

namespace grindle {
namespace {

// The bytes of a sample record, whose id and weight are always written around its other fields.
std::string WithKeys(const std::string& body, const char* after = "") {
    // 0A 00 is field 1 as an empty text and 88 01 00 is field 17 as zero, so body holds the fields
    // between them and after holds those with higher numbers.
    return "0A 00" + body + " 88 01 00" + after;
}

struct Form {
    const char* what;
    std::function<void(Sample&)> set;
    std::string bytes;
};

TEST(Records, AreWrittenInTheWireFormatAndReadBack) {
    // A negative plain number is extended to 64 bits, so it takes ten bytes: nine with seven bits
    // each and a last one for the top bit.
    const std::string minusOne = "FF FF FF FF FF FF FF FF FF 01";
    const Form forms[] = {
        {"defaults: only the keys", [](Sample&) {}, WithKeys("")},
        {"bool true by default", [](Sample& s) { s.flag = false; }, WithKeys(" 10 00")},
        {"text with a default", [](Sample& s) { s.text = ""; }, WithKeys(" 1A 00")},
        {"plain negative", [](Sample& s) { s.plain = -1; }, WithKeys(" 20 " + minusOne)},
        {"zigzag", [](Sample& s) { s.zigzag = -1; }, WithKeys(" 28 01")},
        {"packed texts",
         [](Sample& s) {
             s.packedTexts = {"a", ""};
         },
         WithKeys(" 32 03 01 61 00")},
        {"packed records, one missing",
         [](Sample& s) {
             // The null entry is written as a record of length 0, which keeps its place. It reads
             // back as a default Child and is therefore written as 02 08 00 the second time.
             s.children = {Child(), nullptr};
         },
         WithKeys(" 3A 04 02 08 00 00")},
        {"nested record", [](Sample& s) { s.child.Make().id = 150; }, WithKeys(" 42 03 08 96 01")},
        {"enum other than its default", [](Sample& s) { s.colour = Colour::None; },
         WithKeys(" 48 00")},
        {"enums, one unknown",
         [](Sample& s) {
             s.colours = {Colour::Red, Colour(7)};
         },
         WithKeys(" 50 01 50 07")},
        {"float", [](Sample& s) { s.ratio = 2; }, WithKeys(" 65 00 00 00 40")},
        {"empty bytes are not none", [](Sample& s) { s.blob.emplace(); }, WithKeys(" 6A 00")},
        {"nullable id", [](Sample& s) { s.other_id = 5; }, WithKeys(" 70 05")},
        {"packed plain numbers",
         [](Sample& s) {
             s.numbers = {-1, 1};
         },
         WithKeys(" 82 01 0B " + minusOne + " 01")},
        {"a kind told by its content key",
         [](Sample& s) {
             Circle circle;
             circle.name = "o";
             circle.radius = 3;
             // Field 18 holds 8 bytes: the base's name as 12 01 6F, then field 26, whose number
             // marks the shape as a Circle, with the radius inside.
             s.shapes.push_back(Box<Shape>(AnyBox(new Circle(circle))));
         },
         WithKeys("", " 92 01 08 12 01 6F D2 01 02 10 03")},
    };
    for (const Form& form : forms) {
        SCOPED_TRACE(form.what);
        Sample sample;
        form.set(sample);
        const Bytes bytes = sample.ToBytes();
        EXPECT_EQ(Text(bytes), form.bytes);
        const Box<Sample> read = FromBytes<Sample>(bytes);
        EXPECT_EQ(Text(read->ToBytes()), std::string(form.what).find("missing") == std::string::npos
                                             ? form.bytes
                                             : WithKeys(" 3A 06 02 08 00 02 08 00"));
    }
}

TEST(Records, AnIdOfZeroIsNoReference) {
    Sample sample;
    sample.other_id = 0;
    EXPECT_EQ(Text(sample.ToBytes()), WithKeys(""));
    // Zero is not written, but a zero that stands in the data is kept as a value and not turned
    // into none.
    EXPECT_EQ(FromBytes<Sample>(Hex("70 00"))->other_id, 0u);
}

TEST(Records, KindsAreToldByContentKeyOrClassId) {
    // A record's content may stand before the base's fields; a block of another kind is ignored.
    const Box<Shape> shape = FromBytes<Shape>(Hex("DA 01 02 08 05 12 01 78 D2 01 02 10 09"));
    ASSERT_TRUE(As<Line>(shape.Get()));
    EXPECT_EQ(As<Line>(shape.Get())->length, 5u);
    EXPECT_EQ(shape->name, "x");

    LongTrial run;
    run.label = "t1";
    run.laps = -2;
    // Class id 20 comes first as 08 14, then the block of the derived record in field 2, where
    // laps of -2 is zigzag 3, and last the base's label.
    EXPECT_EQ(Text(run.ToBytes()), "08 14 12 02 18 03 1A 02 74 31");
    EXPECT_TRUE(Equal(*FromBytes<Trial>(run.ToBytes()), run));
    struct {
        const char* bytes;
        const RecordType* type;
    } const kinds[] = {{"08 01 1A 01 61", &Trial::kType},
                       {"1A 01 61", &Trial::kType},
                       {"1A 01 61 08 14", &LongTrial::kType},
                       {"08 63 12 02 18 03 1A 01 61", &Trial_UnknownSubType::kType}};
    // The class id may follow the label, which must survive the change of type. The unknown id 99
    // gives a kind of its own, with the label still read.
    for (const auto& kind : kinds) {
        const Box<Trial> read = FromBytes<Trial>(Hex(kind.bytes));
        EXPECT_EQ(&read->Type(), kind.type) << kind.bytes;
        EXPECT_EQ(read->label, "a") << kind.bytes;
    }
}

struct Fault {
    const char* bytes;
    const char* message;
};

// In 42 02 08 96 01 the child is said to be 2 bytes long, but its number needs the byte after
// them. In 20 FF FF FF FF 10 the fifth byte sets bit 32. A3 06 AC 06 opens group 100 and closes
// group 101.
TEST(Records, FaultyBytesAreRefused) {
    // None of these groups is closed, yet the expected fault is bad wire and not the end of data:
    // the depth is refused before the bytes run out.
    const std::string deep = [] {
        std::string groups;
        for (int i = 0; i < 300; ++i) groups += "A3 06 ";
        return groups;
    }();
    const Fault faults[] = {
        {"00", "Invalid field in source data: 0"},
        {"10 02", "Unexpected boolean value"},
        {"08 01", "bad wire"},
        {"42 02 08 96 01", "Sub-message not read correctly"},
        {"82 01 01 96 01", "Read too many, expecting to read 1 but read 1 too many"},
        {"20 FF FF FF FF 10", "Value out of range."},
        {"0A 05 61", "Unexpected end of data."},
        {"20 96", "Unexpected end of data."},
        {"A3 06 AC 06", "bad wire"},
        {deep.c_str(), "bad wire"},
    };
    for (const Fault& fault : faults) {
        try {
            FromBytes<Sample>(Hex(fault.bytes));
            ADD_FAILURE() << fault.bytes << " was read";
        } catch (const Error& error) {
            EXPECT_STREQ(error.what(), fault.message) << fault.bytes;
        }
    }
}

TEST(Records, WhatIsUnknownIsPassedOver) {
    // An unknown number, text, group and fixed value, then a field that is known.
    const Box<Sample> read =
        FromBytes<Sample>(Hex("A0 06 05 A2 06 01 61 A3 06 A0 06 01 A4 06 A5 06 00 00 00 00 20 07"));
    EXPECT_EQ(read->plain, 7);
    // Data that was cut off inside an unknown field keeps what came before.
    EXPECT_EQ(FromBytes<Sample>(Hex("20 07 A2 06 09 61"))->plain, 7);
    // Only the last run of a repeated field counts.
    EXPECT_EQ(FromBytes<Sample>(Hex("5A 01 61 20 07 5A 01 62"))->texts, List<std::string>{"b"});
}

TEST(References, FindTheLastRecordWithTheId) {
    TesselRoot root;
    auto db = std::make_shared<SampleDb>();
    for (int value : {1, 2, 3}) {
        Child child;
        // The ids become 1, 2, 1, so id 1 belongs to the children with values 1 and 3, and the
        // later one must win.
        child.id = value == 3 ? 1 : static_cast<uint32_t>(value);
        child.value = value;
        db->children.push_back(child);
    }
    db->children.push_back(nullptr);
    Sample sample;
    sample.SetRoot(root);
    sample.other_id = 1;
    sample.others_id = {2, 9};
    // The failed lookup must not be remembered, since the same sample resolves once a database is
    // registered.
    EXPECT_THROW(sample.other(), NoTableException);
    root.Register(db, false);
    EXPECT_EQ(sample.other()->value, 3);
    EXPECT_EQ(sample.others(), (std::vector<const Child*>{db->children[1].Get(), nullptr}));

    // A replaced database stays, and so do the references into it.
    EXPECT_THROW(root.Register(std::make_shared<SampleDb>(), false), Error);
    root.Register(std::make_shared<SampleDb>(), true);
    db.reset();
    EXPECT_EQ(sample.other()->value, 3);
    const Sample copy = sample;
    // The copy resolves anew, in the empty database that is now registered, while the sample keeps
    // the child it had found.
    EXPECT_EQ(copy.other(), nullptr);

    sample.SetOthers({});
    EXPECT_TRUE(sample.others_id.empty());
    Child alone;
    alone.id = 8;
    sample.SetOther(&alone);
    EXPECT_EQ(sample.other_id, 8u);
    EXPECT_EQ(sample.other(), &alone);
}

// Two threads resolve the same reference, for the thread checker to watch.
TEST(References, TwoThreadsMayResolveAtOnce) {
    TesselRoot root;
    auto db = std::make_shared<SampleDb>();
    for (uint32_t id = 1; id <= 1000; ++id) {
        Sample sample;
        sample.SetRoot(root);
        sample.other_id = id;
        sample.others_id = {id, 1001 - id};
        db->samples.push_back(sample);
        Child child;
        child.id = id;
        db->children.push_back(child);
    }
    // Nothing is registered until a lookup needs it; the true lets a second call replace the
    // database instead of throwing.
    root.LazyLoadCallback = [&](const RecordType&) { root.Register(db, true); };
    const auto resolveAll = [&](uint32_t& sum) {
        for (const Box<Sample>& sample : db->samples) {
            sum += sample->other()->id + sample->others()[1]->id;
        }
    };
    uint32_t sums[2] = {};
    std::thread other(resolveAll, std::ref(sums[0]));
    resolveAll(sums[1]);
    other.join();
    // Each sample adds id + (1001 - id) = 1001, and 1000 samples make 1001000.
    EXPECT_EQ(sums[0], 1001000u);
    EXPECT_EQ(sums[1], 1001000u);
}

}  // namespace
}  // namespace grindle
