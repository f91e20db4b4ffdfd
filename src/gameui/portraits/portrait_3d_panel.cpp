#include "gameui/portraits/portrait_3d_panel.h"

#include "app/assets/game_asset_loader.h"
#include "app/config/config_extensions.h"
#include "config/gameplay/entities.h"
#include "config/rules/cards.h"
#include "engine/animation/animator.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "gameui/root/ui_common.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {
namespace {

using PoseMode = EntitySkinViewAnimator::PoseMode;

std::string_view GetSoundBasedOnPose(const CharacterEntityTemplate& hero, PoseMode pose) {
    const auto& sounds = hero.poseSounds;
    if (!sounds) return {};
    switch (pose) {
        case PoseMode::POSING:
            return sounds->posing;
        case PoseMode::MAIN_MENU:
            return sounds->mainMenu;
        case PoseMode::HERO_WEAPON_POSE:
            return sounds->heroWeaponPose;
        case PoseMode::SPAWN:
            return sounds->spawn;
        default:
            return {};
    }
}

struct Placement {
    const PositionRotationScale* place = nullptr;
    float fieldOfView = 0;  // 0: as it is
};

Placement GetPlacement(const CharacterEntityTemplate& hero, Portrait3DPanel::PositioningMode mode) {
    using Mode = Portrait3DPanel::PositioningMode;
    switch (mode) {
        case Mode::HERO_DETAILS:
            return {hero.heroDetailsPosition.Get(), hero.heroDetailsCameraFOV};
        case Mode::MAIN_MENU:
            return {hero.mainMenuPosition.Get(), hero.mainMenuCameraFOV};
        case Mode::HERO_UNLOCKED:
            return {hero.heroUnlockedPosition.Get(), hero.heroUnlockedCameraFOV};
        default:
            return {};
    }
}

}  // namespace

void Portrait3DPanel::Inject(Container& scope) {
    scope.Get(skinGenerator_);
    if (!camViewImg || camViewImg->lightRoom) return;
    camViewImg->lightRoom = scope.Get<GameAssetLoader>().LoadAndInstantiate<RenderingLightRoom>(
        UiCommonOf(scope.Get<GameConfigHandle>()).entityRenderingLightRoom(), &Object());
}

void Portrait3DPanel::ReturnToPool() {
    if (skinGenerator_) skinGenerator_->ReturnSkinToPool(loadTarget_);
    card_ = nullptr;
}

void Portrait3DPanel::Populate(const CharacterCardTemplate& card) {
    if (&card == card_) return;
    ReturnToPool();
    card_ = &card;
    auto request = CharacterSkinGenerator::CreateRequest::Create(card);
    request.detailLevel = SkinDetailLevel::HD;
    const auto* hero = dynamic_cast<const CharacterEntityTemplate*>(card.entity());
    skinGenerator_->CreateSkin(request, loadTarget_,
                               [self = Weak<Portrait3DPanel>(this), hero](SceneObject* model) {
                                   if (self && model) self->OnLoaded(hero, *model);
                               });
}

void Portrait3DPanel::OnLoaded(const CharacterEntityTemplate* hero, SceneObject& model) {
    model_ = &model;
    if (!camViewImg || !hero) return;
    camViewImg->AddSubject(model);
    if (auto* animator = SetupCharacterAnimation(model, hero)) animator->SetPoseMode(poseMode);
    const Placement placement = GetPlacement(*hero, positioningMode);
    if (placement.place) {
        ConfigExtensions::ApplyToTransform(*placement.place, model.transform, true);
    }
    if (placement.fieldOfView > 0) camViewImg->SetFOV(placement.fieldOfView);
    const std::string_view sound = GetSoundBasedOnPose(*hero, poseMode);
    if (triggerPoseSound && !sound.empty()) GetEngine().audio.Post(sound);
}

// A third of a turn for each width of the hand that a finger moves.
void Portrait3DPanel::OnDrag(const PointerEvent& event) {
    constexpr float kDegreesPerInch = 60;
    if (!model_) return;
    const float inches = -event.moved.x / static_cast<float>(GetEngine().stage.screen.dpi);
    Transform& transform = model_->transform;
    transform.SetRotation(transform.Rotation() * FromEuler({0, inches * kDegreesPerInch, 0}));
}

EntitySkinViewAnimator* SetupCharacterAnimation(SceneObject& model,
                                                const CharacterEntityTemplate* hero) {
    auto* animator = model.FindFirst<Animator>();
    if (!animator) return nullptr;
    auto& view = AddMissingComponent<EntitySkinViewAnimator>(animator->Object());
    view.SetAnimator(*animator);
    view.SetConfigSettings(
        {.supportsUpperbodyMovement = hero && hero->supportsUpperbodyMovement});
    return &view;
}

}  // namespace grindle
