#pragma once

#include <unordered_map>
#include <vector>

#include "engine/objects/component.h"
#include "foundation/core/ref.h"
#include "foundation/locks/qz_locker.h"
#include "worldview/views/entity_view.h"

namespace grindle {

class Container;
class GameAssetLoader;
class GameWorld;
class RootUI;
class ScenoObjectPooling;
struct ScenoAsset;

// Shows the world of a match: one view for each entity that has a prototype. While anybody holds a
// pause, or no frames come, nothing of it is seen; afterwards the views are made anew from what the
// world has then.
class WorldView : public Component {
  public:
    bool Preload = true;  // behind a cover, before it is seen for the first time

    Signal<EntityView&> Added;  // a view that knows its entity
    Signal<bool> PlayingChanged;

    // The view of an entity; null when it is not seen, or no longer.
    EntityView* Get(const Entity* entity) const;
    bool Playing() const { return playing_; }
    // Hides the match until the token is released.
    [[nodiscard]] std::shared_ptr<QZLockToken> Pause();
    // Moves what is seen that many seconds further than the last frame, as smoothly as the picture.
    void RunAhead(float passed);

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnUpdate() override;
    void OnDestroy() override;

  private:
    Routine Init();
    void TryPlay();
    Routine PlayAgain();
    void StopPlaying();
    void OnFramesPaused(bool paused);

    // Called in the middle of a frame of the match: only takes a note.
    void OnEntityAdded(Entity& entity) { added_.push_back(entity); }
    void Show(Entity& entity);
    EntityView* MakeView(Entity& entity);
    EntityView* TakeFromPool(const ScenoAsset* prototype, const Entity& entity);
    void OnViewRemoved(EntityView& view);

    Container* scope_ = nullptr;
    GameWorld* world_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    ScenoObjectPooling* pool_ = nullptr;
    RootUI* ui_ = nullptr;
    std::vector<Ref<Entity>> added_;
    std::unordered_map<int, Weak<EntityView>> views_;  // by the entity's number
    QZLocker<> pauseLock_;
    std::shared_ptr<QZLockToken> framesPaused_;
    bool ready_ = false;
    bool playing_ = false;
};

}  // namespace grindle
