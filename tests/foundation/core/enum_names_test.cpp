/*
 * Turns enum values into their names and back. A value without a name gives an empty text, and a
 * text that names no value gives no result.
 */
#include "foundation/core/enum_names.h"

#include <gtest/gtest.h>

namespace grindle {
namespace {

enum class Colour { Red, Blue = 5, Last = 63 };
struct Lamp {
    enum class Mode { Off, On };
};

TEST(EnumNames, AreThoseOfTheSource) {
    EXPECT_EQ(NameOf(Colour::Red), "Red");
    EXPECT_EQ(NameOf(Colour::Last), "Last");
    EXPECT_EQ(NameOf(static_cast<Colour>(2)), "");
    EXPECT_EQ(NameOf(static_cast<Colour>(64)), "");
    EXPECT_EQ(EnumFromName<Colour>("Blue"), Colour::Blue);
    // Just the last part counts, without Lamp or Mode.
    EXPECT_EQ(EnumFromName<Lamp::Mode>("On"), Lamp::Mode::On);
    EXPECT_FALSE(EnumFromName<Colour>("Green"));
    EXPECT_FALSE(EnumFromName<Colour>(""));
}

}  // namespace
}  // namespace grindle
