/*
 * Works through a queue of orders, one after the other: TakeNext has a model made, OnModelMade
 * places it in the light room and captures it, and OnTaken clears up and starts the next. The
 * front order stays in the queue until OnTaken, so a queue that isn't empty also means that work
 * is under way.
 */
#include "gameui/gear/gear_icon_generator.h"

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/rules/ui_measures.h"
#include "engine/frame/engine.h"
#include "gameui/gear/place_weapon.h"
#include "gameui/heroes/character_skin_generator.h"

namespace grindle {

void GearIconGenerator::Inject(Container& scope) {
    scope.Get(engine_, gameConfig_, assets_, skinGenerator_);
}

bool GearIconGenerator::CanGetImageThisFrame() const {
    return orders_.empty() && lastGeneratedFrame_ != engine_->time.frame;
}

std::shared_ptr<const Texture> GearIconGenerator::GetWeaponTexture(
    const CharacterCardTemplate& card, int width, int height) {
    if (width <= 0 || height <= 0) throw ArgumentError("Size is zero.");
    // Noted when the picture is asked for, not when it is done, so a second request in this frame
    // is put off even if the queue has emptied by then.
    lastGeneratedFrame_ = engine_->time.frame;
    const auto picture = std::make_shared<Texture>(width, height);
    orders_.push_back({&card, picture});
    // A size of 1 means that nothing was under way. With 2 or more, OnTaken will get to this
    // order.
    if (orders_.size() == 1) TakeNext();
    return picture;
}

// Orders whose picture nobody holds any longer are dropped before a model is made for them.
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
            UiCommonOf(gameConfig_->Data()).gearRenderingLightRoom(), nullptr);
    }
    return lightRoom_.Get();
}

// The picture is locked anew, as its holder may have let go while the model was being made.
// Without model, picture or room it goes straight to OnTaken, or the queue would stand still.
void GearIconGenerator::OnModelMade(SceneObject* model) {
    const auto picture = orders_.front().picture.lock();
    RenderingLightRoom* room = model && picture ? Room() : nullptr;
    if (!room) return OnTaken();
    room->AddSubject(*model);
    PlaceWeapon(*model, *orders_.front().card, room->cam);
    room->Object().SetActive(true);
    CharacterSkinGenerator::PrepareWeaponComponents(*model, true);
    room->CaptureInto(picture, [self = Weak(this)] {
        if (self) self->OnTaken();
    });
}

void GearIconGenerator::OnTaken() {
    if (lightRoom_) lightRoom_->Object().SetActive(false);
    // There is one model_ for all orders, so it goes back before TakeNext fills it again.
    skinGenerator_->ReturnSkinToPool(model_);
    orders_.pop_front();
    TakeNext();
}

}  // namespace grindle
