#include "gameui/gear/gear_icon_generator.h"

#include <algorithm>
#include <cmath>

#include "app/assets/game_asset_loader.h"
#include "app/config/config_extensions.h"
#include "app/config/game_config_handle.h"
#include "config/rules/cards.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/render/stage/mesh_drawable.h"
#include "gameui/heroes/character_skin_generator.h"
#include "gameui/root/ui_common.h"

namespace grindle {

namespace {

const GearTemplate* WeaponOf(const CharacterCardTemplate& card) {
    for (const GearTemplate* gear : GetGears(card)) {
        if (gear && gear->slot == GearSlot::Weapon1) return gear;
    }
    return nullptr;
}

// Turns the model a little and lets it fill the picture.
void Frame(SceneObject& model, const Camera& camera) {
    const Transform& eye = camera.Object().transform;
    Transform& place = model.transform;
    place.SetRotation(eye.Rotation() * FromEuler({0, -30, -20}));
    std::vector<MeshDrawable*> drawables;
    model.FindAll(drawables, SceneObject::Search::All);
    glm::vec3 low(INFINITY), high(-INFINITY);
    for (const MeshDrawable* drawable : drawables) {
        if (!drawable->mesh) continue;
        for (const MeshVertex& vertex : drawable->mesh->Vertices()) {
            const glm::vec3 point = drawable->Object().transform.PointToWorld(vertex.position);
            const glm::vec3 seen = eye.PointToLocal(point);
            low = glm::min(low, seen);
            high = glm::max(high, seen);
        }
    }
    if (low.x > high.x) return;
    constexpr float kMargin = 1.1f;
    const glm::vec3 half = (high - low) * 0.5f * kMargin;
    const float distance =
        half.z + std::max(half.x, half.y) / std::tan(glm::radians(camera.lens.fieldOfView) / 2);
    const glm::vec3 way = glm::vec3(0, 0, distance) - (low + high) * 0.5f;
    place.SetPosition(place.Position() + eye.Rotation() * way);
}

}  // namespace

void GearIconGenerator::Inject(Container& scope) {
    scope.Get(engine_, gameConfig_, assets_, skinGenerator_);
}

bool GearIconGenerator::CanGetImageThisFrame() const {
    return orders_.empty() && lastGeneratedFrame_ != engine_->time.frame;
}

std::shared_ptr<const Texture> GearIconGenerator::GetWeaponTexture(
    const CharacterCardTemplate& card, int width, int height) {
    if (width <= 0 || height <= 0) throw ArgumentError("Size is zero.");
    lastGeneratedFrame_ = engine_->time.frame;
    const auto picture = std::make_shared<Texture>(width, height);
    orders_.push_back({&card, picture});
    if (orders_.size() == 1) TakeNext();
    return picture;
}

void GearIconGenerator::TakeNext() {
    while (!orders_.empty() && orders_.front().picture.expired()) orders_.pop_front();
    if (orders_.empty()) return;
    auto request = CharacterSkinGenerator::CreateRequest::Create(*orders_.front().card, true);
    request.detailLevel = SkinDetailLevel::HD;
    skinGenerator_->CreateSkin(request, model_, [self = Weak(this)](SceneObject* model) {
        if (self) self->OnModelMade(model);
    });
}

RenderingLightRoom* GearIconGenerator::Room() {
    if (!lightRoom_) {
        lightRoom_ = assets_->LoadAndInstantiate<RenderingLightRoom>(
            UiCommonOf(*gameConfig_).gearRenderingLightRoom(), nullptr);
    }
    return lightRoom_.Get();
}

void GearIconGenerator::OnModelMade(SceneObject* model) {
    const auto picture = orders_.front().picture.lock();
    RenderingLightRoom* room = model && picture ? Room() : nullptr;
    if (!room) return OnTaken();
    room->AddSubject(*model);
    const GearTemplate* weapon = WeaponOf(*orders_.front().card);
    if (weapon && weapon->rewardPosition) {
        ConfigExtensions::ApplyToTransform(*weapon->rewardPosition, model->transform, true);
    } else if (room->cam) {
        Frame(*model, *room->cam);
    }
    room->Object().SetActive(true);
    CharacterSkinGenerator::PrepareWeaponComponents(*model, true);
    room->CaptureInto(picture, [self = Weak(this)] {
        if (self) self->OnTaken();
    });
}

void GearIconGenerator::OnTaken() {
    if (lightRoom_) lightRoom_->Object().SetActive(false);
    skinGenerator_->ReturnSkinToPool(model_);
    orders_.pop_front();
    TakeNext();
}

}  // namespace grindle
