#include "gameui/portraits/portrait_3d_panel.h"

#include "app/assets/game_asset_loader.h"
#include "app/config/config_extensions.h"
#include "app/config/game_config_handle.h"
#include "config/gameplay/entities.h"
#include "config/rules/cards.h"
#include "config/rules/ui_measures.h"
#include "engine/animation/animator.h"
#include "engine/frame/engine.h"
#include "gameui/gear/place_weapon.h"
#include "gameui/portraits/portrait_3d_target_control.h"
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

struct Framing {
    const PositionRotationScale* place = nullptr;
    float fieldOfView = 0;  // 0: as it is
};

Framing GetFraming(const CharacterEntityTemplate& hero, Portrait3DPanel::PositioningMode mode) {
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
        UiCommonOf(scope.Get<GameConfigHandle>().Data()).entityRenderingLightRoom(), &Object());
}

void Portrait3DPanel::ReturnToPool() {
    if (skinGenerator_) skinGenerator_->ReturnSkinToPool(loadTarget_);
    shown_ = nullptr;
}

void Portrait3DPanel::Populate(const EntityTemplate& hero, Loaded loaded) {
    CreateRequest request{.heroTemplate = &hero};
    if (const auto* character = dynamic_cast<const CharacterEntityTemplate*>(&hero)) {
        const auto& gears = character->defaultGears();
        request.gears.assign(gears.begin(), gears.end());
    }
    Show(std::move(request), &hero, std::move(loaded));
}

void Portrait3DPanel::Populate(const CharacterCardTemplate& card, Loaded loaded) {
    Show(CreateRequest::Create(card), &card, std::move(loaded));
}

void Portrait3DPanel::PopulateWeaponOnly(const CharacterCardTemplate& card) {
    Show(CreateRequest::Create(card, true), &card, {});
}

void Portrait3DPanel::Show(CreateRequest request, const void* what, Loaded loaded) {
    if (what == shown_) return loaded ? loaded() : void();
    ReturnToPool();
    shown_ = what;
    request.detailLevel = SkinDetailLevel::HD;
    skinGenerator_->CreateSkin(
        request, loadTarget_,
        [self = Weak<Portrait3DPanel>(this), hero = request.heroTemplate, card = request.charCard,
         loaded = std::move(loaded)](SceneObject* model) {
            if (!self) return;
            if (model && hero) {
                self->OnLoaded(dynamic_cast<const CharacterEntityTemplate*>(hero), *model);
            } else if (model) {
                self->OnWeaponLoaded(*card, *model);
            }
            if (loaded) loaded();
        });
}

void Portrait3DPanel::OnLoaded(const CharacterEntityTemplate* hero, SceneObject& model) {
    if (!camViewImg || !hero) return;
    camViewImg->AddSubject(model);
    if (auto* animator = SetupCharacterAnimation(model, hero)) {
        animator->SetPoseMode(poseMode);
        animator->SetSpawnStopAfterWakeup(spawnPoseStopAfterWake);
    }
    const Framing framing = GetFraming(*hero, positioningMode);
    if (framing.place) {
        ConfigExtensions::ApplyToTransform(*framing.place, model.transform, true);
    }
    if (framing.fieldOfView > 0) camViewImg->SetFOV(framing.fieldOfView);
    const std::string_view sound = GetSoundBasedOnPose(*hero, poseMode);
    if (triggerPoseSound && !sound.empty()) GetEngine().audio.Post(sound);
    SetTarget(&model);
}

void Portrait3DPanel::OnWeaponLoaded(const CharacterCardTemplate& card, SceneObject& model) const {
    if (!camViewImg || !camViewImg->lightRoom) return;
    camViewImg->AddSubject(model);
    PlaceWeapon(model, card, camViewImg->lightRoom->cam);
    CharacterSkinGenerator::PrepareWeaponComponents(model, true);
    SetTarget(&model);
}

void Portrait3DPanel::SetTarget(SceneObject* model) const {
    if (auto* control = Object().Get<Portrait3DTargetControl>()) control->SetTarget(model);
}

EntitySkinViewAnimator* SetupCharacterAnimation(SceneObject& model,
                                                const CharacterEntityTemplate* hero) {
    auto* animator = model.FindFirst<Animator>();
    if (!animator) return nullptr;
    auto& view = AddMissingComponent<EntitySkinViewAnimator>(animator->Object());
    view.SetAnimator(*animator);
    view.SetConfigSettings({.supportsUpperbodyMovement = hero && hero->supportsUpperbodyMovement});
    return &view;
}

}  // namespace grindle
