#pragma once

#include <algorithm>

#include "config/gameplay/enums.h"
#include "foundation/core/ref.h"
#include "foundation/math/fvector.h"
#include "simulation/combat/cast_data.h"

namespace grindle {

// Something that takes weapon slots over: an ultimate, an effect, a carried flag. Plug-ins are
// asked in the order of their list, and the first that answers decides.
class IAbilityWeaponPlugin {
  public:
    virtual ~IAbilityWeaponPlugin() = default;
    // True when the plug-in decides the slot's ability, which may then be none.
    virtual bool GetSwappedWeaponAbility(WeaponTypeAssignment, const AbilityTemplate*&) {
        return false;
    }
    virtual bool GetSwappedWeaponModifiers(WeaponTypeAssignment, Ref<ValueModifiers>&) {
        return false;
    }
    virtual YesNoAuto CanUseWeapon(WeaponTypeAssignment) { return YesNoAuto::Auto; }
    // True when the plug-in took care of the weapon's use.
    virtual bool UseWeapon(WeaponTypeAssignment, FVector /*targetPosition*/, int /*startedFrame*/) {
        return false;
    }
    virtual bool StartUsingWeapon(WeaponTypeAssignment) { return false; }
    virtual bool StopUsingWeapon(WeaponTypeAssignment) { return false; }
};

// Something that chooses or orders the targets of an entity's casts.
class ITargetingPlugin {
  public:
    virtual ~ITargetingPlugin() = default;
    // True when the plug-in filled the list of targets in place of the usual search.
    virtual bool GetResultList(Entity&, const AbilityTemplate&, FVector /*aim*/,
                               const ValueModifiers*, int /*frame*/, int /*targetCount*/,
                               List<CastDataTarget>&) {
        return false;
    }
    virtual bool WantsToSortTargets() const { return false; }
    virtual void SortTargets(List<CastDataTarget>&) {}
};

// A list of plug-ins, each with whatever keeps it alive.
template <class T>
class PluginList {
  public:
    // `owner` is the effect group of a plug-in that belongs to one.
    void Add(T& plugin, Counted* owner, bool toFront = false) {
        entries_.insert(toFront ? entries_.begin() : entries_.end(), Entry{&plugin, owner});
    }
    bool Remove(const T& plugin) {
        return std::erase_if(entries_, [&](const Entry& e) { return e.plugin == &plugin; }) != 0;
    }
    void Clear() { entries_.clear(); }

    // Whether any plug-in answered. The one that is asked may take out itself and others.
    template <class Question>
    bool Ask(Question ask) const {
        const List<Entry> asked = entries_;
        return std::any_of(asked.begin(), asked.end(), [&](const Entry& entry) {
            return Has(*entry.plugin) && ask(*entry.plugin);
        });
    }

  private:
    bool Has(const T& plugin) const {
        return std::any_of(entries_.begin(), entries_.end(),
                           [&](const Entry& entry) { return entry.plugin == &plugin; });
    }

    struct Entry {
        T* plugin;
        Ref<Counted> owner;
    };
    List<Entry> entries_;
};

}  // namespace grindle
