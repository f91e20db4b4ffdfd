#pragma once

#include <memory>
#include <mutex>
#include <optional>

#include "engine/objects/component.h"
#include "foundation/locks/qz_locker.h"
#include "uikit/transitions/qz_ui_transition.h"
#include "worldview/replay/instant_replay_settings.h"

namespace grindle {

class EntityView;
class GameAssetLoader;
class GameWorld;
class LevelHudInstantReplay;
class ReplayWorld;
class RootUI;
class Scopes;
class UserInstantReplayStarted;
class WorldView;
struct InstantReplayTemplate;
struct ScenoAsset;

// Shows the user how his hero died, while he waits for the next life: a second world beside the
// match is played from shortly before to shortly after it, slowly around the blow. The match goes
// on unseen meanwhile.
class InstantReplayManager : public Component {
  public:
    InstantReplayManager();
    ~InstantReplayManager() override;

    void Inject(Container& scope) override;
    void OnUpdate() override;

    const InstantReplayTemplate& ReplayTemplate() const { return *template_; }
    // Replays a death, after a moment in which that itself is seen. Only one is shown at a time.
    TaskletPtr ReplayForEntity(const InstantReplaySettings& death);
    // Whether the blow is still to come in the second world, which never goes back.
    bool CanShow(const InstantReplaySettings& death) const;
    // The death that is replayed, from the cover before it until the match is seen again; or null.
    const InstantReplaySettings* CurrentReplay() const { return current_ ? &*current_ : nullptr; }
    void StopCurrentReplay();

    // The two whom the replay is about; null while there is nothing to be seen of them.
    const EntityView* ReplayingVictimEntityView() const;
    const EntityView* ReplayingKillerEntityView() const;

  private:
    // What makes the victim or the killer stand out.
    struct Highlight {
        Weak<EntityView> on;
        Weak<SceneObject> object;
    };

    class Turn;

    Routine Replay(InstantReplaySettings death);
    bool IsUnwanted() const;
    Routine LetClickEnd();
    Routine Show(FixedNumber end);
    Routine Play(FixedNumber end);
    void OpenStage();
    void AddHud();
    EntityView* ViewOf(const Entity* subject) const;
    void Mark(Highlight& highlight, const Entity* subject, const ScenoAsset* look) const;
    void OnChangeClass();

    Scopes* scopes_ = nullptr;
    GameWorld* match_ = nullptr;
    WorldView* matchView_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    RootUI* ui_ = nullptr;
    UserInstantReplayStarted* started_ = nullptr;
    const InstantReplayTemplate* template_ = nullptr;

    std::unique_ptr<ReplayWorld> world_;
    std::unique_lock<std::recursive_mutex> hold_;  // keeps others from moving that world
    std::optional<InstantReplaySettings> current_;
    QZUITransitionLockPtr cover_;
    bool needsToStop_ = false;
    bool isSeen_ = false;
    Weak<WorldView> view_;  // the view of the second world, while it is shown
    Weak<LevelHudInstantReplay> hud_;
    Highlight victim_;
    Highlight killer_;
};

}  // namespace grindle
