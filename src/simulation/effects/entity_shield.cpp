/*
 * Keeps a list of numbered shields whose sum is cached in amount_, and announces each change of
 * that sum. Shield and effect end each other: ShieldEffect removes its shield by number, and
 * ReceiveDamage ends the group of a shield that is used up.
 */
#include "simulation/effects/entity_shield.h"

#include "simulation/core/world.h"

namespace grindle {

int EntityShield::Add(FixedNumber amount, EffectGroup* from) {
    if (entity->IsDead() || amount == 0) return 0;
    // Numbers start at 1, which leaves 0 free to mean no shield, and appending keeps the newest
    // last for ReceiveDamage.
    shields_.push_back({++lastNumber_, amount, from});
    LogVerbose("Adding shield to: ", *entity, ", amount = ", amount.IntValue());
    UpdateAmount();
    return lastNumber_;
}

void EntityShield::Remove(int shield) {
    if (std::erase_if(shields_, [=](const Shield& s) { return s.number == shield; })) {
        UpdateAmount();
    }
}

void EntityShield::ReceiveDamage(FixedNumber amount) {
    FixedNumber left = amount;
    List<Shield> used;
    // Shields of 30 and then 20 that take 25 lose the newer one entirely and leave 25 on the
    // older. Damage of -10 raises the newest by 10 and stops there.
    for (size_t i = shields_.size(); i-- > 0;) {
        Shield& shield = shields_[i];
        const FixedNumber before = shield.points;
        shield.points = FixedMath::Max(FixedNumber::Zero, before - left);
        left -= before - shield.points;
        if (shield.points == 0) used.push_back(shield);
        if (left <= 0) break;
    }
    // Works on copies, as Remove changes shields_. The shield goes before its group ends, so the
    // Remove that ShieldEffect::End makes finds nothing more to do.
    for (const Shield& shield : used) {
        Remove(shield.number);
        if (shield.from) shield.from->End();
    }
    if (left != amount) UpdateAmount();
}

void EntityShield::UpdateAmount() {
    const FixedNumber before = std::exchange(amount_, FixedNumber::Zero);
    for (const Shield& shield : shields_) amount_ += shield.points;
    if (amount_ == before) return;
    LogVerbose("Shield total amount for: ", *entity, ", is now = ", amount_.IntValue());
    entity->ShieldChanged.TryDispatch(*entity);
}

void ShieldEffect::SetParent(EffectGroup& group) {
    AbstractEntityEffect::SetParent(group);
    shield_ = entity->Shield->Add(GetModified(settings.amount), &group);
}

void ShieldEffect::End() {
    entity->Shield->Remove(shield_);
}

}  // namespace grindle
