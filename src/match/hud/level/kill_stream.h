#pragma once

#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/label.h"
#include "foundation/core/ref.h"
#include "match/hud/level/world_view_play_linked.h"
#include "scenekit/pools/poolable.h"

namespace grindle {

class Entity;
class ScenoObjectPooling;

// One kill: who, and whom.
class KillStreamItem : public Component, public IPoolableScenoObject {
  public:
    Label* killerTxt = nullptr;
    Label* victimTxt = nullptr;

    void Inject(Container& scope) override;
    void Populate(const Entity& killer, const Entity& victim);
    void OnPoolSleep() override;

    static constexpr auto Fields() {
        return FieldsOf<&KillStreamItem::killerTxt, &KillStreamItem::victimTxt>();
    }

  private:
    WorldScenoHooks* hooks_ = nullptr;
};

// The last kills of the match.
class KillStream : public MatchPanel {
  public:
    SceneObject* itemPrototype = nullptr;
    SceneObject* listContainer = nullptr;  // none: its own object
    int MaxCount = 0;                      // 0: all

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using K = KillStream;
        return FieldsOf<&K::itemPrototype, &K::listContainer, &K::MaxCount>();
    }

  private:
    struct Kill {
        Ref<Entity> killer;
        Ref<Entity> victim;
    };
    // Called in the middle of a frame of the match: only takes a note.
    void OnEntityDied(Entity& victim);
    void Show(const Kill& kill);

    ScenoObjectPooling* pool_ = nullptr;
    std::vector<Kill> kills_;  // not shown yet
};

}  // namespace grindle
