#pragma once

#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/label.h"
#include "foundation/core/ref.h"
#include "match/hud/level/death_notices.h"
#include "match/hud/level/world_view_play_linked.h"
#include "scenekit/pools/poolable.h"

namespace grindle {

class Entity;
class GameAssetLoader;
class RootUI;
class ScenoObjectPooling;

// A line of the list: who has killed whom.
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

// The last kills of the match, and a word to the user about those that concern him.
class KillStream : public MatchPanel {
  public:
    SceneObject* itemPrototype = nullptr;
    SceneObject* listContainer = nullptr;  // none: its own object
    int MaxCount = 0;                      // the most lines; 0: all
    YouDiedDialog* DiedDialogPrototype = nullptr;
    YouKilledDialog* KilledDialogPrototype = nullptr;
    SceneObject* killedDialogsContainer = nullptr;  // where several stand clear of each other

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using K = KillStream;
        return FieldsOf<&K::itemPrototype, &K::listContainer, &K::MaxCount, &K::DiedDialogPrototype,
                        &K::KilledDialogPrototype, &K::killedDialogsContainer>();
    }

  private:
    struct Kill {
        Ref<Entity> killer;
        Ref<Entity> victim;
    };
    void FollowAssists();
    // These are called in the middle of a frame of the match: they only take a note.
    void OnEntityDied(Entity& victim);
    void OnKillAssisted(Entity& victim);

    void Show(const Kill& kill);
    void AddLine(const Kill& kill) const;
    void ShowYouDied(const Kill& kill) const;
    void ShowYouEliminated(const Entity& victim, bool onlyHelped) const;

    RootUI* ui_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    ScenoObjectPooling* pool_ = nullptr;
    Ref<Entity> hero_;  // the user's, whose assists are heard
    // Kills that are not shown yet.
    std::vector<Kill> kills_;
    std::vector<Ref<Entity>> assisted_;
};

}  // namespace grindle
