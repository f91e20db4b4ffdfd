#pragma once

#include "config/gameplay/modifiers.h"
#include "foundation/core/ref.h"
#include "foundation/math/fixed_number.h"
#include "foundation/signals/fast_signal.h"

namespace grindle {

// The modifiers that gear, effects and abilities put on the numbers of one entity, cast or effect.
// Each changes the values of one tag and of the tags below it. Casts and effects refer to the set
// of whoever made them, and see what becomes of it.
class ValueModifiers : public Counted {
  public:
    ValueModifiers() = default;
    ValueModifiers(const ValueModifiers&) = delete;
    ValueModifiers& operator=(const ValueModifiers&) = delete;

    FastSignal<> Changed;

    // Modifiers stay the caller's records; they are told apart by their place, not by their values.
    void Add(const ValueModifier& modifier);
    void Add(const List<Box<ValueModifier>>& modifiers);
    void Add(const ValueModifiers& other);
    // Adds a modifier that is no record of the configuration.
    void AddOwned(ValueModifier modifier);
    // Takes each modifier out once: another holder may have put the same one in.
    void RemoveOnce(const List<Box<ValueModifier>>& modifiers);
    void RemoveOnce(const ValueModifier& modifier);
    void Clear();

    // The value under the modifiers of the tag and of those above it. It never crosses zero.
    FixedNumber GetModified(const ValueModifierTag* tag, FixedNumber initialValue) const;
    static FixedNumber CalcSingleModValue(FixedNumber initialValue, const ValueModifier& modifier);

    const List<const ValueModifier*>& Modifiers() const { return modifiers_; }

  private:
    // The combined modifiers of a tag.
    struct Group {
        FixedNumber multiplyOnBase = FixedNumber::Zero;
        FixedNumber add = FixedNumber::Zero;
        FixedNumber multiply = FixedNumber::One;
        FixedNumber multiplyOnMod = FixedNumber::One;
        bool any = false;

        void Join(const Group& other);
        FixedNumber Apply(FixedNumber value) const;
    };
    struct TagGroup {
        uint32_t tagId;
        Group group;
    };
    static Group GroupOf(const ValueModifier& modifier);
    Group Resolve(const ValueModifierTag& tag, int depth) const;
    void OnChanged();

    List<const ValueModifier*> modifiers_;
    List<Box<ValueModifier>> owned_;
    List<Ref<const ValueModifiers>> lenders_;  // whose owned modifiers are among these
    mutable List<TagGroup> resolved_;          // emptied by every change
};

struct ValueModifierUtils {
    // A value that is missing, or stored as 0, is the default, which no modifier changes.
    static FixedNumber GetInitialValue(const ModifiableValue* value, int defaultValue = 0);
    static FixedNumber GetModified(const ModifiableValue* value, const ValueModifiers* modifiers,
                                   FixedNumber defaultValue);
    static FixedNumber GetModified(const Box<ModifiableValue>& value,
                                   const ValueModifiers* modifiers, int defaultValue = 0) {
        return GetModified(value.Get(), modifiers, FixedNumber::FromInt(defaultValue));
    }
};

}  // namespace grindle
