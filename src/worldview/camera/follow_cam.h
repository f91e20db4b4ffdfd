#pragma once

#include <memory>

#include "engine/objects/component.h"
#include "foundation/locks/qz_locker.h"
#include "worldview/camera/cam_state.h"

namespace grindle {

class Camera;
class FollowEntity;
class FollowPayload;
class FreeMovementStrategy;
class GameWorld;
class InstantReplayManager;
class InstantReplayStrategy;
class WorldScenoHooks;
struct CameraPresetTemplate;

// The camera of a match. After everything has moved it asks who knows best where to look now: a
// replay, the cart after a score, the hero, and without any of them the user himself.
class FollowCam : public Component {
  public:
    FollowCam();
    ~FollowCam() override;

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnLateUpdate() override;
    void OnDestroy() override;

    // Only the other camera is seen, not the match, as long as anybody keeps such a token.
    [[nodiscard]] std::shared_ptr<QZLockToken> GivePictureTo(const Camera& other);

    void SetCameraPreset(const CameraPresetTemplate& preset);
    void SetFollowingEntity(Entity& entity, float distance);
    Entity* GetFollowingEntity() const { return state_.following; }
    float GetFollowingDistance() const { return state_.followDistance; }

  private:
    void SetStartingPreset();
    bool HasNewHero() const;
    CamStrategy* ChooseStrategy();
    bool ShouldFollow();
    void Switch(CamStrategy* next);
    void Listen() const;

    GameWorld* world_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    InstantReplayManager* replays_ = nullptr;  // null where there are none
    CamState state_;
    QZLocker<> pictureLock_;
    SceneObject* ears_ = nullptr;
    std::unique_ptr<FollowEntity> followEntity_;
    std::unique_ptr<FollowPayload> followPayload_;
    std::unique_ptr<FreeMovementStrategy> freeMovement_;
    std::unique_ptr<InstantReplayStrategy> instantReplay_;
    CamStrategy* current_ = nullptr;
    float secondsSinceDeath_ = 0;
};

}  // namespace grindle
