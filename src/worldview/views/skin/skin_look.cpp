/*
 * Turns the effects on a hero into one of four looks and changes the model only when that look
 * changes. Show first settles which disguise is worn, then hides the model, gives it the hologram
 * shader or switches its own renderers off under the disguise. What it changes on a renderer is
 * noted in swaps_, and the next change or Restore puts it back from there.
 */
#include "worldview/views/skin/skin_look.h"

#include "app/assets/game_asset_loader.h"
#include "config/gameplay/effects_movement.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/effects/entity_effects.h"
#include "worldview/views/skin/hero_clothes.h"

namespace grindle {
namespace {

const ScenoAsset* DisguiseOf(const Entity& hero) {
    const ScenoAsset* disguise = nullptr;
    for (const Ref<EffectGroup>& group : hero.Effects->Groups()) {
        const auto& visual = group->Effect.visual;
        // No break here: with several disguises running, the last group in the list wins.
        if (visual && visual->skin() && !group->HasEnded()) disguise = visual->skin();
    }
    return disguise;
}

}  // namespace

void SkinLook::Show(SceneObject& model, const Entity& hero, const GameAssetLoader& assets) {
    const bool isInvisible = hero.Effects->InvisibilityLock.IsLocked();
    // This comes before the look is chosen, since a disguise that could not be made leaves the
    // hero looking normal.
    SetCustomSkin(isInvisible ? nullptr : DisguiseOf(hero), model, assets);
    Look look = customSkin_ ? Look::Disguised : Look::Normal;
    if (isInvisible) look = hero.UserCanSeeEntity() ? Look::Hologram : Look::Unseen;
    if (std::exchange(look_, look) == look) return;
    model.SetActive(look != Look::Unseen);
    RestoreSkinShader();
    if (look == Look::Hologram || look == Look::Disguised) SetSkinShader(model, look);
}

void SkinLook::Restore(SceneObject& model) {
    if (customSkin_) customSkin_->DestroyNow();
    customSkinAsset_ = nullptr;
    RestoreSkinShader();
    ShowShape(&model, {0, 0, 0, 0});
    model.SetActive(true);
    look_ = Look::Normal;
}

// The disguise moves with the bones of the hero.
void SkinLook::SetCustomSkin(const ScenoAsset* skin, SceneObject& model,
                             const GameAssetLoader& assets) {
    // The asset is remembered even if it yields no object, so a failed one is not tried again on
    // each call.
    if (std::exchange(customSkinAsset_, skin) == skin) return;
    if (customSkin_) customSkin_->Destroy();
    customSkin_ = assets.LoadAndInstantiate(skin, nullptr);
    if (!customSkin_) return;
    SetParentLocal(*customSkin_.Get(), model);
    SetLayerAndChildLayers(customSkin_.Get(), model.layer);
    if (auto* body = customSkin_->FindFirst<SkinnedMeshRenderer>()) body->Wear(model);
}

void SkinLook::SetSkinShader(const SceneObject& model, Look look) {
    std::vector<SkinnedMeshRenderer*> renderers;
    model.FindAll(renderers);
    for (SkinnedMeshRenderer* renderer : renderers) {
        // The disguise hangs below the model, so the search finds its renderers too; they must
        // stay as they are.
        if (customSkin_ && renderer->Object().IsWithin(*customSkin_.Get())) continue;
        swaps_.push_back({renderer, renderer->Enabled(), renderer->material->shader});
        if (look == Look::Hologram) {
            renderer->OwnMaterial().shader = Shader::Hologram;
        } else {
            renderer->SetEnabled(false);
        }
    }
}

void SkinLook::RestoreSkinShader() {
    // The list is emptied as it is taken, so a second call finds nothing to undo.
    for (const MaterialSwap& swap : std::exchange(swaps_, {})) {
        if (!swap.renderer) continue;
        swap.renderer->SetEnabled(swap.rendererWasEnabled);
        swap.renderer->OwnMaterial().shader = swap.shader;
    }
}

}  // namespace grindle
