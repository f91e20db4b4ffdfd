#pragma once

#include <glm/gtc/quaternion.hpp>
#include <vector>

#include "config/transfer/match.h"
#include "engine/render/stage/camera.h"
#include "foundation/locks/qz_locker.h"
#include "gameui/heroes/loaded_skin_set.h"
#include "worldview/stage/choose_class_name_display.h"

namespace grindle {

class CharacterSkinGenerator;
class FollowCam;
class GameAssetLoader;
class GameRootUI;
class GameWorld;
class ScenoObjectPooling;
class WorldPlayer;
class WorldView;

// The user's team on a stage, at its own gate, while he chooses a hero: each stands there as who he
// plays, the user in front. Nothing is seen of the match meanwhile.
class InGameChooseClassPoses : public Component {
  public:
    Camera* cam = nullptr;
    SceneObject* infoPoseCam = nullptr;  // where the camera goes to look at the user's hero
    std::vector<SceneObject*> CharacterPositions;
    bool fadeIn = false;                             // the camera flies there from the match
    SceneObject* spawnInVfxPrototype = nullptr;      // where a hero appears,
    SceneObject* spawnInUserVfxPrototype = nullptr;  // and where the user's does
    ChooseClassNameDisplay* nameDisplayPrototype = nullptr;
    float nameDisplayOffsetY = 2.3f;
    float nameDisplayScaleForOthers = 0.8f;

    const CharacterTO* SelectedTemplate = nullptr;  // what the user looks at

    void GotoInfoPose();
    void ExitInfoPose();
    // How far the user has dragged the stage, in pixels; it turns no further than at the most.
    static constexpr float kMostPan = 400;
    float CameraPan() const { return pan_; }
    void SetCameraPan(float pan);
    static float PanToDegrees(float pan);
    // Leads back to the match. The stage ends by itself.
    void StartEnd();

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnLateUpdate() override;
    void OnDestroy() override;

    static constexpr auto Fields() {
        using I = InGameChooseClassPoses;
        return FieldsOf<&I::cam, &I::infoPoseCam, &I::CharacterPositions, &I::fadeIn,
                        &I::spawnInVfxPrototype, &I::spawnInUserVfxPrototype,
                        &I::nameDisplayPrototype, &I::nameDisplayOffsetY,
                        &I::nameDisplayScaleForOthers>();
    }

  private:
    struct Slot {
        const CharacterTO* shown = nullptr;
        LoadedSkinSet skin;
        Weak<ChooseClassNameDisplay> name;
    };
    struct View {
        glm::vec3 position;
        glm::quat rotation;
        float fieldOfView;
        float wide = 0;  // 1: the view of the whole team
    };
    static View ViewOf(const Camera& camera);
    View TeamView() const;
    void Look(const View& view);
    Routine FlyTo(View target);
    Routine PauseOnTheWay();
    Routine EndDelayed();

    std::vector<const WorldPlayer*> Team() const;
    const CharacterTO* HeroOf(const WorldPlayer& player, const Slot& slot) const;
    void Show(size_t index, const WorldPlayer& player, const CharacterTO& hero);
    void Clear(Slot& slot);
    void EndLock();

    GameWorld* world_ = nullptr;
    WorldView* worldView_ = nullptr;
    CharacterSkinGenerator* skinGenerator_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    GameRootUI* ui_ = nullptr;
    ScenoObjectPooling* pool_ = nullptr;
    Weak<FollowCam> matchCamera_;
    std::shared_ptr<QZLockToken> picture_;
    std::shared_ptr<QZLockToken> worldPause_;
    std::vector<std::unique_ptr<Slot>> slots_;
    View start_{};
    View shown_{};
    float pan_ = 0;
    TaskletPtr flight_;
    bool isInInfoPose_ = false;
    bool ended_ = false;
};

}  // namespace grindle
