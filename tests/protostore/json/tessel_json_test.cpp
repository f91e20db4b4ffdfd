/*
 * Pins down the JSON that TesselJson writes and reads: which members appear, how each kind of
 * value looks, which numbers pass and how errors are worded. Most checks go through the Sample
 * record, comparing its text with an expected one or reading the text back into an equal record.
 */
#include "protostore/json/tessel_json.h"

#include <gtest/gtest.h>

#include <functional>
#include <limits>

#include "protostore/records/sample.h"

namespace grindle {
namespace {

// What a record shows that holds only defaults, with more members at their places.
std::string Text(const std::string& first = "", const std::string& last = "") {
    // The text that is passed in must bring its own leading comma. Members appear in a fixed
    // order, so first stands right behind the id and last behind the shapes.
    return R"({"id":"")" + first +
           R"(,"packedTexts":[],"children":[],"colours":[],"texts":[],"other_id":null,)"
           R"("others_id":[],"numbers":[],"weight":0,"shapes":[])" +
           last + "}";
}

TEST(TesselJson, ShowsWhatARecordHoldsBesideItsDefaults) {
    Sample sample;
    EXPECT_EQ(TesselJson::Serialize(&sample), Text());
    EXPECT_EQ(TesselJson::Serialize(nullptr), "null");

    // False is written here although an untouched flag is left out: what counts is whether a
    // member was set, not its value.
    sample.flag = false;
    sample.text = "a \"b\"\n";
    sample.plain = -1;
    EXPECT_EQ(TesselJson::Serialize(&sample),
              Text(R"(,"flag":false,"text":"a \"b\"\n","plain":-1)"));
}

TEST(TesselJson, WritesAndReadsEachKindOfValue) {
    Circle circle;
    circle.name = "o";
    // Each case sets one member, looks for its JSON and reads the whole text back. An enum value
    // without a name, such as 7, is written as a number. 2^53 + 1 goes out as a string, since a
    // reader that keeps numbers as doubles would round it, while 1500000000000 is small enough to
    // stay a number.
    const std::pair<std::function<void(Sample&)>, std::string> cases[] = {
        {[](Sample& s) { s.child.Make().id = 3; }, R"("child":{"id":3})"},
        {[](Sample& s) { s.colour = Colour::Red; }, R"("colour":"Red")"},
        {[](Sample& s) {
             s.colours = {Colour::Red, Colour(7)};
         },
         R"("colours":["Red",7])"},
        {[](Sample& s) { s.ratio = 0.1f; }, R"("ratio":0.1)"},
        {[](Sample& s) {
             s.blob = Bytes{0, 255};
         },
         R"("blob":[0,255])"},
        {[](Sample& s) { s.other_id = 5; }, R"("other_id":5)"},
        {[](Sample& s) { s.weight = 1500000000000; }, R"("weight":1500000000000)"},
        {[](Sample& s) { s.weight = (int64_t{1} << 53) + 1; }, R"("weight":"9007199254740993")"},
        {[&](Sample& s) { s.shapes.emplace_back(AnyBox(new Circle(circle))); },
         R"("shapes":[{"_type":"test.Circle","radius":0,"name":"o"}])"},
    };
    for (const auto& [set, expected] : cases) {
        Sample sample;
        set(sample);
        const std::string text = TesselJson::Serialize(&sample);
        EXPECT_NE(text.find(expected), std::string::npos) << expected << " in " << text;
        EXPECT_TRUE(Equal(*TesselJson::Deserialize<Sample>(text), sample)) << expected;
    }
    Sample sample;
    // JSON has no NaN, so null stands in for it. This is left out of the cases above, which must
    // read back as equal.
    sample.ratio = std::numeric_limits<float>::quiet_NaN();
    EXPECT_NE(TesselJson::Serialize(&sample).find(R"("ratio":null)"), std::string::npos);
}

TEST(TesselJson, TakesNumbersOfAnyLength) {
    const auto ratio = [](const std::string& number) {
        return TesselJson::Deserialize<Sample>(R"({"ratio":)" + number + "}")->ratio;
    };
    const std::string ones(300, '1'), noughts(300, '0');
    // 300 ones are about 1.1e299, and the exponent brings that down to 0.111. The digits before
    // the point must not be cut off or overflow on the way.
    EXPECT_FLOAT_EQ(ratio(ones + "e-300"), 0.11111111f);
    // Both are far below the smallest double, about 4.9e-324, and must become 0, not an error.
    for (const std::string& tiny : {std::string("1e-400"), "0." + noughts + noughts + "1"}) {
        EXPECT_EQ(ratio(tiny), 0) << tiny;
    }
    for (int exponent = 300; exponent < 1000; ++exponent) {
        // At exponent 300 the value is 0.111, and it shrinks from there, so it stays below 1 in
        // each round, however long the text.
        EXPECT_LT(ratio(ones + "." + ones + "e-" + std::to_string(exponent)), 1);
    }
    // 600 digits make about 1.1e599, beyond the largest double of about 1.8e308.
    EXPECT_THROW(ratio(ones + noughts), JsonFormatError);
}

TEST(TesselJson, SaysWhatIsWrongAndWhere) {
    const auto problem = [](const std::string& text) -> std::string {
        try {
            TesselJson::Deserialize<Sample>(text, TesselJson::Unknown::Refuse);
        } catch (const JsonFormatError& error) {
            return error.what();
        }
        return "none";
    };
    // Wrong values are located by their path, with indexes from 0, while broken syntax is located
    // by its line. The colour 1 passes as a number, so the complaint is about "sise".
    const std::pair<std::string, std::string> cases[] = {
        {R"({"child": {"value": "x"}})", "child.value: a whole number in its range is expected"},
        {R"({"children": [{}, {"id": -1}]})",
         "children[1].id: a whole number in its range is expected"},
        {R"({"colour": "Green"})", "colour: \"Green\" is no Colour"},
        {R"({"shapes": [{"_type": "Cube"}]})", "shapes[0]: there is no Shape of the type \"Cube\""},
        {R"({"colour": 1, "sise": 2})", "sise: a Sample has no such member"},
        {"{\n\"id\": }", "line 2: Invalid value."},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(problem(text), expected) << text;
    // Without Refuse an unknown member is skipped and the rest is still read.
    EXPECT_EQ(TesselJson::Deserialize<Sample>(R"({"sise": 2, "plain": 3})")->plain, 3);

    std::string deep;
    // A million open brackets must end in a JsonFormatError. A reader that recursed without a
    // limit would run out of stack instead.
    for (int i = 0; i < 1000000; ++i) deep += '[';
    EXPECT_NE(problem(deep), "none");
}

}  // namespace
}  // namespace grindle
