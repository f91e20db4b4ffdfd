#pragma once

#include "foundation/core/ref.h"
#include "foundation/signals/fast_signal.h"
#include "protostore/records/box.h"
#include "simulation/entities/entity_component.h"

namespace grindle {

class CastData;
struct EmoteTemplate;
struct ScreenShakeTypeTemplate;
struct VfxGroup;

using VfxSet = List<Box<VfxGroup>>;

// What the match tells the views about an entity. Nothing ever comes back this way.
class EntityVisualHook : public AbstractEntityComponent {
  public:
    struct VfxFireEvent {
        const VfxSet* VfxGroups;
        CastData* Cast = nullptr;
        int CastTarget = -1;
    };

    const char* Name() const override { return "EntityVisualHook"; }

    FastSignal<const VfxSet&, bool> VfxSetToggled;
    FastSignal<const VfxFireEvent&> OneShotVfxFired;
    FastSignal<const EmoteTemplate&> EmoteDispatch;
    FastSignal<const ScreenShakeTypeTemplate&> ScreenShake;

    // The visual effects that run until they are stopped, for views that come later.
    const List<const VfxSet*>& ActiveVfxSets() const { return active_; }
    void StartVfxSet(const VfxSet& set);
    void StopVfxSet(const VfxSet& set);

  private:
    List<const VfxSet*> active_;
};

}  // namespace grindle
