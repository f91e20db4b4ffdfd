/*
 * Checks how modifiers change a number: in which order their factors apply, which tags they reach,
 * and where they stop. Most cases go through Modified, which turns short Change entries into
 * modifiers, adds them to a fresh set and asks for the value of a tag. The last test goes through
 * ValueModifierUtils instead, where a value may be unset and a default takes its place.
 */
#include "config/modifiers/value_modifiers.h"

#include <gtest/gtest.h>

#include "support/loaded_config.h"

namespace grindle {
namespace {

// Numbers are in thousandths, and the defaults change nothing: a case names just what it is about.
struct Change {
    uint32_t tag = 1;
    int onBase = 0, add = 0, multiply = 1000, onMods = 1000;
};

// Tag 2 lies below tag 1, tag 3 stands alone.
class ValueModifiersTest : public testing::Test {
  protected:
    static GameConfig Tags() {
        GameConfig config;
        for (const uint32_t id : {1, 2, 3}) {
            ValueModifierTag tag;
            tag.id = id;
            if (id == 2) tag.parent_id = 1;
            config.modifierTags.push_back(tag);
        }
        return config;
    }

    double Modified(uint32_t tag, int value, const std::vector<Change>& changes) {
        ValueModifiers modifiers;
        for (const Change& change : changes) {
            ValueModifier modifier;
            modifier.SetRoot(loaded_.Root());
            modifier.tag_id = change.tag;
            modifier.multiplyOnBase3dp = change.onBase;
            modifier.add3dp = change.add;
            modifier.multiply3dp = change.multiply;
            modifier.multiplyOnMods3dp = change.onMods;
            modifiers.AddOwned(modifier);
        }
        const FixedNumber initial = FixedNumber::FromInt(value);
        return modifiers.GetModified(loaded_->GetModifierTagById(tag), initial).DoubleValue();
    }

    LoadedConfig loaded_{Tags()};
};

TEST_F(ValueModifiersTest, ApplyTheirFactorsInOrder) {
    EXPECT_EQ(Modified(1, 100, {{.onBase = 250}}), 125);
    EXPECT_EQ(Modified(1, 100, {{.onBase = 250, .multiply = 1500}}), 187.5);
    // onMods scales what the others have changed, not the value itself: 100 becomes 125, then
    // 187.5, and half of the gain of 87.5 is kept, which makes 143.75.
    EXPECT_EQ(Modified(1, 100, {{.onBase = 250, .multiply = 1500, .onMods = 500}}), 143.75);
    // Products are cut after each step: every participant of a match must get these very bits.
    EXPECT_EQ(Modified(1, 1, {{.multiply = 1100}, {.multiply = 1100}}), 79297 / 65536.0);
}

TEST_F(ValueModifiersTest, ChangeTheValuesOfTheirTagAndThoseBelow) {
    const std::vector<Change> changes{{.tag = 2, .add = 10000}, {.tag = 1, .multiply = 1500}};
    // Tag 2 gets its own change and that of its parent: (100 + 10) * 1.5 = 165. Nothing goes
    // upwards, so tag 1 gets 150.
    EXPECT_EQ(Modified(2, 100, changes), 165);
    EXPECT_EQ(Modified(1, 100, changes), 150);
    EXPECT_EQ(Modified(3, 100, changes), 100);
    EXPECT_EQ(Modified(99, 100, changes), 100);
}

TEST_F(ValueModifiersTest, NeverTurnAValueAround) {
    EXPECT_EQ(Modified(1, 10, {{.add = -20000}}), 0);
    EXPECT_EQ(Modified(1, -10, {{.add = 20000}}), 0);
    // Zero has no sign to keep, so here the change goes through in full.
    EXPECT_EQ(Modified(1, 0, {{.add = -5000}}), -5);
}

TEST_F(ValueModifiersTest, LeaveDefaultsAlone) {
    ValueModifiers modifiers;
    ValueModifier adds;
    adds.SetRoot(loaded_.Root());
    adds.tag_id = 1;
    adds.add3dp = 5000;
    modifiers.AddOwned(adds);
    Box<ModifiableValue> value;
    EXPECT_EQ(ValueModifierUtils::GetModified(value, &modifiers, 7), 7);
    value.Make().SetRoot(loaded_.Root());
    value->tag_id = 1;
    // A tag without a value is still unset: the default stays 7 and does not become 12.
    EXPECT_EQ(ValueModifierUtils::GetModified(value, &modifiers, 7), 7);
    value->value3dp = 2000;
    // This 7 is 2 + 5 and merely equals the default; the 8 below, from 3 + 5, tells them apart.
    EXPECT_EQ(ValueModifierUtils::GetModified(value, &modifiers, 7), 7);
    value->value3dp = 3000;
    EXPECT_EQ(ValueModifierUtils::GetModified(value, &modifiers, 7), 8);
}

}  // namespace
}  // namespace grindle
