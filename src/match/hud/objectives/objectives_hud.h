#pragma once

#include "match/hud/level/world_view_play_linked.h"
#include "match/hud/objectives/objectives_hud_item.h"
#include "scenekit/pools/pooled_reference.h"
#include "uikit/symbols/texts_symbol.h"

namespace grindle {

class FullTextUI;
class GameAssetLoader;
class LvlObjectiveNode;

// What the level's script wants of the user: a line for each objective, ticked as far as he is, and
// a hint below the one that comes next.
class ObjectivesHud : public MatchPanel {
  public:
    TextsSymbol* titlePrototype = nullptr;  // for an objective that counts nothing
    ObjectivesHudItem* objectivePrototype = nullptr;
    TextsSymbol* hintPrototype = nullptr;
    SceneObject* objectivesHolder = nullptr;  // none: its own object

    void OnWake() override;
    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using O = ObjectivesHud;
        return FieldsOf<&O::titlePrototype, &O::objectivePrototype, &O::hintPrototype,
                        &O::objectivesHolder>();
    }

  private:
    // Called in the middle of a frame of the match: only takes a note.
    void OnObjectiveNodeChanged(LvlObjectiveNode& objective);
    void Announce(const std::string& message);
    void Redraw();
    template <class T>
    T* AddLine(const T* prototype);
    void AddText(const TextsSymbol* prototype, const std::string& id);

    GameAssetLoader* assets_ = nullptr;
    FullTextUI* textUI_ = nullptr;
    std::vector<LvlObjectiveNode*> allObjectives_;
    std::vector<LvlObjectiveNode*> drawnObjectives_;
    std::vector<Weak<SceneObject>> drawnItems_;
    PooledReference announced_;
    std::vector<std::string> messages_;  // messages of objectives that have come further
};

}  // namespace grindle
