#pragma once

#include <vector>

#include "engine/ui/graphics/graphic.h"
#include "foundation/signals/connection.h"
#include "match/hud/level/world_view_play_linked.h"
#include "scenekit/pools/pooled_reference.h"
#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

class Entity;
class FlagPointScoredOverlay;
class IngameConversationSignal;
class LvlPickupFlagSpawnNode;
class TemporaryScoreResetSignal;
class TemporaryScoreSignal;

// Who holds how many flags, and how many lie free. Points that somebody scores by holding one fly
// to the score, and count there when they land.
class LevelHudFlags : public MatchPanel {
  public:
    // Graphics that have one colour while something is so, and another while it is not.
    struct ColourEntry {
        std::vector<Graphic*> graphics;
        Colour color;

        void Activate() const;
        static constexpr auto Fields() {
            return FieldsOf<&ColourEntry::graphics, &ColourEntry::color>();
        }
    };
    struct ColourSection {
        ColourEntry active;
        ColourEntry inactive;

        void Set(bool activate) const { (activate ? active : inactive).Activate(); }
        static constexpr auto Fields() {
            return FieldsOf<&ColourSection::active, &ColourSection::inactive>();
        }
    };

    // Marks, one for each flag that a side can hold.
    std::vector<SceneObject*> myTeamFlags;
    std::vector<SceneObject*> otherTeamFlags;
    std::vector<SceneObject*> uncappedFlags;
    // Marks of which one is seen: that for the number of flags, the first for none.
    std::vector<SceneObject*> myTeamSpeeds;
    std::vector<SceneObject*> otherTeamSpeeds;
    SceneObject* myTeamOwned = nullptr;
    SceneObject* enemyTeamOwned = nullptr;
    SceneObject* noTeamOwned = nullptr;
    ColourSection myTeamOwnedColour;
    ColourSection enemyTeamOwnedColour;
    ColourSection noTeamOwnedColour;
    UIAnimSequence* myTeamCapture = nullptr;
    UIAnimSequence* otherTeamCapture = nullptr;
    SceneObject* pointScoredPositionPlayer = nullptr;
    SceneObject* pointScoredPositionEnemy = nullptr;

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnUpdate() override;
    void OnDisable() override { RemoveFlying(); }
    void OnDestroy() override { connections_.clear(); }

    static constexpr auto Fields() {
        using L = LevelHudFlags;
        return FieldsOf<&L::myTeamFlags, &L::otherTeamFlags, &L::uncappedFlags, &L::myTeamSpeeds,
                        &L::otherTeamSpeeds, &L::myTeamOwned, &L::enemyTeamOwned, &L::noTeamOwned,
                        &L::myTeamOwnedColour, &L::enemyTeamOwnedColour, &L::noTeamOwnedColour,
                        &L::myTeamCapture, &L::otherTeamCapture, &L::pointScoredPositionPlayer,
                        &L::pointScoredPositionEnemy>();
    }

  private:
    // Called in the middle of a frame of the match: only takes a note.
    void OnCaptured(int team);
    void FindNewNodes();
    void ShowCounts() const;
    void ShowCaptured(int team) const;
    void OnPointScored(Entity& entity, FlagPointScoredOverlay& overlay);
    void OnPointLanded();
    void RemoveFlying();

    IngameConversationSignal* conversation_ = nullptr;
    TemporaryScoreSignal* temporaryScore_ = nullptr;
    TemporaryScoreResetSignal* temporaryScoreReset_ = nullptr;
    std::vector<Connection> connections_;
    size_t seenNodes_ = 0;  // nodes that were looked at; flags may make others while the match runs
    std::vector<const LvlPickupFlagSpawnNode*> spawnerNodes_;
    std::vector<int> capturedBy_;
    std::vector<PooledReference> flying_;
};

}  // namespace grindle
