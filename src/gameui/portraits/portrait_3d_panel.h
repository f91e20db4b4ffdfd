#pragma once

#include <functional>

#include "engine/objects/fields.h"
#include "gameui/heroes/character_skin_generator.h"
#include "gameui/heroes/entity_skin_view_animator.h"
#include "uikit/light_rooms/camera_view_image.h"

namespace grindle {

struct CharacterEntityTemplate;

// A hero in the flesh, or a weapon, in a light room of his own. A Portrait3DTargetControl beside it
// moves what it shows.
class Portrait3DPanel : public Component {
  public:
    enum class PositioningMode { HERO_DETAILS, MAIN_MENU, HERO_UNLOCKED, NONE };
    using Loaded = std::function<void()>;  // called also when there is no such model

    CameraViewImage* camViewImg = nullptr;
    PositioningMode positioningMode = PositioningMode::MAIN_MENU;
    EntitySkinViewAnimator::PoseMode poseMode = EntitySkinViewAnimator::PoseMode::MAIN_MENU;
    bool spawnPoseStopAfterWake = false;
    bool triggerPoseSound = true;

    void Populate(const EntityTemplate& hero, Loaded loaded = {});
    // Shows the card's hero, with its weapon.
    void Populate(const CharacterCardTemplate& card, Loaded loaded = {});
    void PopulateWeaponOnly(const CharacterCardTemplate& card);
    void ReturnToPool();

    void Inject(Container& scope) override;
    void OnDestroy() override { ReturnToPool(); }

    static constexpr auto Fields() {
        using P = Portrait3DPanel;
        return FieldsOf<&P::camViewImg, &P::positioningMode, &P::poseMode,
                        &P::spawnPoseStopAfterWake, &P::triggerPoseSound>();
    }

  private:
    using CreateRequest = CharacterSkinGenerator::CreateRequest;
    void Show(CreateRequest request, const void* what, Loaded loaded);
    void OnLoaded(const CharacterEntityTemplate* hero, SceneObject& model);
    void OnWeaponLoaded(const CharacterCardTemplate& card, SceneObject& model) const;
    void SetTarget(SceneObject* model) const;

    CharacterSkinGenerator* skinGenerator_ = nullptr;
    const void* shown_ = nullptr;  // the hero or the card
    LoadedSkinSet loadTarget_;
};

// Lets a model move as a hero on display does.
EntitySkinViewAnimator* SetupCharacterAnimation(SceneObject& model,
                                                const CharacterEntityTemplate* hero);

}  // namespace grindle
