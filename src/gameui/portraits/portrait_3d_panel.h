#pragma once

#include "engine/objects/fields.h"
#include "gameui/heroes/character_skin_generator.h"
#include "gameui/heroes/entity_skin_view_animator.h"
#include "uikit/light_rooms/camera_view_image.h"

namespace grindle {

struct CharacterEntityTemplate;

// A hero in the flesh, or his weapon, in a light room of his own. It can be turned by a drag.
class Portrait3DPanel : public Component, public DragHandler {
  public:
    enum class PositioningMode { HERO_DETAILS, MAIN_MENU, HERO_UNLOCKED, NONE };

    CameraViewImage* camViewImg = nullptr;
    PositioningMode positioningMode = PositioningMode::MAIN_MENU;
    EntitySkinViewAnimator::PoseMode poseMode = EntitySkinViewAnimator::PoseMode::MAIN_MENU;
    bool triggerPoseSound = true;

    // The card's hero, with its weapon.
    void Populate(const CharacterCardTemplate& card);
    void ReturnToPool();

    void OnDragBegin(const PointerEvent&) override {}
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent&) override {}
    void Inject(Container& scope) override;
    void OnDestroy() override { ReturnToPool(); }

    static constexpr auto Fields() {
        using P = Portrait3DPanel;
        return FieldsOf<&P::camViewImg, &P::positioningMode, &P::poseMode, &P::triggerPoseSound>();
    }

  private:
    void OnLoaded(const CharacterEntityTemplate* hero, SceneObject& model);

    CharacterSkinGenerator* skinGenerator_ = nullptr;
    const CharacterCardTemplate* card_ = nullptr;
    LoadedSkinSet loadTarget_;
    Weak<SceneObject> model_;
};

// Lets a model move as a hero on display does.
EntitySkinViewAnimator* SetupCharacterAnimation(SceneObject& model,
                                                const CharacterEntityTemplate* hero);

}  // namespace grindle
