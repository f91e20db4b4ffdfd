#pragma once

#include <string_view>
#include <vector>

#include "scenekit/pools/pooled_reference.h"
#include "simulation/entities/entity_visual_hook.h"

namespace grindle {

class EffectsOnView;
class EntityView;

// The sets of effects that show on an entity until they are stopped as often as they were started.
class LastingVfx {
  public:
    explicit LastingVfx(EffectsOnView& effects) : effects_(effects) {}

    void Init(EntityView& view) { view_ = &view; }

    // Switches the sets of the entity's weapons, which the simulation does not list.
    void Toggle(const VfxSet& set, bool on);

    void Update();
    // Stops all sets. What is still on shows again with the next Update, without its sounds.
    void StopAll();
    // Forgets everything, for the next entity.
    void Clear();

  private:
    struct ShownSet {
        const VfxSet* set;
        size_t count = 0;
        bool canStack = false;  // shows once more each time it is started
        std::vector<PooledReference> effects;
    };
    struct WaitingEffect {
        PooledReference effect;
        std::string_view bone;
    };

    size_t CountOf(const VfxSet& set) const;
    void Show(const VfxSet& set);
    void Start(ShownSet& shown);
    void Stop(const ShownSet& shown) const;
    void AttachWaiting();

    EffectsOnView& effects_;
    EntityView* view_ = nullptr;
    std::vector<const VfxSet*> own_;
    std::vector<ShownSet> shown_;
    std::vector<WaitingEffect> waiting_;  // effects that wait for a model with their bone
    bool knowsSets_ = false;              // sets that come now are new, and heard
};

}  // namespace grindle
