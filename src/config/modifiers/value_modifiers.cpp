/*
 * Collects pointers to modifiers and works out what they make of a number. GetModified has Resolve
 * join the modifiers of a tag and its parents into one Group, applies that and keeps the result
 * from changing sign. Resolved groups are cached until the list changes, and every change goes
 * through OnChanged. The cache is filled by const calls without a lock, so one set must not be
 * read by several threads at once.
 */
#include "config/modifiers/value_modifiers.h"

#include <algorithm>

namespace grindle {
namespace {

constexpr int kDeepestTag = 32;  // tags whose parents lead in a circle end there

}  // namespace

// Sums start at zero and factors at one, so an untouched group changes nothing and the order of
// joining does not matter beyond rounding.
void ValueModifiers::Group::Join(const Group& other) {
    multiplyOnBase += other.multiplyOnBase;
    add += other.add;
    multiply *= other.multiply;
    multiplyOnMod *= other.multiplyOnMod;
    any = true;
}

// With 100, multiplyOnBase 0.2, add 10, multiply 1.5 and multiplyOnMod 0.5, the changed value is
// (100 + 30) * 1.5 = 195. Half of the gain of 95 is kept, which gives 147.5.
FixedNumber ValueModifiers::Group::Apply(FixedNumber value) const {
    const FixedNumber changed = (value + (value * multiplyOnBase + add)) * multiply;
    return value + (changed - value) * multiplyOnMod;
}

ValueModifiers::Group ValueModifiers::GroupOf(const ValueModifier& modifier) {
    return {.multiplyOnBase = FixedNumber::FromThreeDecimal(modifier.multiplyOnBase3dp),
            .add = FixedNumber::FromThreeDecimal(modifier.add3dp),
            .multiply = FixedNumber::FromThreeDecimal(modifier.multiply3dp),
            .multiplyOnMod = FixedNumber::FromThreeDecimal(modifier.multiplyOnMods3dp)};
}

void ValueModifiers::OnChanged() {
    // The cache goes first, because a listener may ask for a value at once.
    resolved_.clear();
    Changed.TryDispatch();
}

void ValueModifiers::Add(const ValueModifier& modifier) {
    modifiers_.push_back(&modifier);
    OnChanged();
}

void ValueModifiers::Add(const List<Box<ValueModifier>>& modifiers) {
    for (const auto& modifier : modifiers) {
        if (modifier) modifiers_.push_back(modifier.Get());
    }
    OnChanged();
}

void ValueModifiers::Add(const ValueModifiers& other) {
    // Copied first, so that the iterators stay valid even when a set is added to itself.
    const List<const ValueModifier*> added = other.modifiers_;
    modifiers_.insert(modifiers_.end(), added.begin(), added.end());
    // The list now points at modifiers that the other set owns or borrows, so that set has to live
    // as long as this one.
    if (!other.owned_.empty() || !other.lenders_.empty()) lenders_.push_back(&other);
    OnChanged();
}

void ValueModifiers::AddOwned(ValueModifier modifier) {
    owned_.push_back(std::move(modifier));
    // The list needs the address of the stored modifier, as the parameter ends with the call.
    Add(*owned_.back());
}

void ValueModifiers::RemoveOnce(const List<Box<ValueModifier>>& modifiers) {
    for (const auto& modifier : modifiers) {
        const auto found = std::find(modifiers_.begin(), modifiers_.end(), modifier.Get());
        if (found != modifiers_.end()) modifiers_.erase(found);
    }
    OnChanged();
}

void ValueModifiers::RemoveOnce(const ValueModifier& modifier) {
    const auto found = std::find(modifiers_.begin(), modifiers_.end(), &modifier);
    if (found != modifiers_.end()) modifiers_.erase(found);
    OnChanged();
}

void ValueModifiers::Clear() {
    modifiers_.clear();
    OnChanged();
}

// A tag's own modifiers, in the order they were added, joined with those of the tags above it.
ValueModifiers::Group ValueModifiers::Resolve(const ValueModifierTag& tag, int depth) const {
    for (const TagGroup& known : resolved_) {
        if (known.tagId == tag.id) return known.group;
    }
    Group group;
    for (const ValueModifier* modifier : modifiers_) {
        const ValueModifierTag* changes = modifier->tag();
        if (changes && changes->id == tag.id) group.Join(GroupOf(*modifier));
    }
    const ValueModifierTag* parent = tag.parent();
    if (parent && parent != &tag && depth < kDeepestTag) {
        const Group above = Resolve(*parent, depth + 1);
        // Join sets any, so an empty parent must be left out, or a tag without modifiers would
        // seem to have some.
        if (above.any) group.Join(above);
    }
    resolved_.push_back({tag.id, group});
    return group;
}

FixedNumber ValueModifiers::GetModified(const ValueModifierTag* tag,
                                        FixedNumber initialValue) const {
    if (!tag || modifiers_.empty()) return initialValue;
    const Group group = Resolve(*tag, 0);
    if (!group.any) return initialValue;
    const FixedNumber value = group.Apply(initialValue);
    // A value of 100 with an add of -150 would become -50 and ends at zero instead. An initial
    // zero has no sign to keep and may go either way.
    const bool crossed = (initialValue > 0 && value < 0) || (initialValue < 0 && value > 0);
    return crossed ? FixedNumber::Zero : value;
}

FixedNumber ValueModifiers::CalcSingleModValue(FixedNumber initialValue,
                                               const ValueModifier& modifier) {
    return GroupOf(modifier).Apply(initialValue);
}

FixedNumber ValueModifierUtils::GetInitialValue(const ModifiableValue* value, int defaultValue) {
    return GetModified(value, nullptr, FixedNumber::FromInt(defaultValue));
}

FixedNumber ValueModifierUtils::GetModified(const ModifiableValue* value,
                                            const ValueModifiers* modifiers,
                                            FixedNumber defaultValue) {
    if (!value || value->value3dp == 0) return defaultValue;
    const FixedNumber configured = FixedNumber::FromThreeDecimal(value->value3dp);
    return modifiers ? modifiers->GetModified(value->tag(), configured) : configured;
}

}  // namespace grindle
