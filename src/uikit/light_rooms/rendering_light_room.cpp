/*
 * Lights a room only while its owner wants it and it is not queued behind another. The enabled
 * rooms share one list: a room that is enabled queues those it collides with and joins at the end,
 * and one that is disabled calls back the latest it collides with. Both conditions meet in
 * UpdateRenderingState, which switches camera, content and light together.
 */
#include "uikit/light_rooms/rendering_light_room.h"

#include <algorithm>
#include <bit>

#include "engine/frame/engine.h"
#include "foundation/logging/logger.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

namespace {

// The enabled rooms, the latest last.
std::vector<RenderingLightRoom*>& ActiveRooms() {
    static std::vector<RenderingLightRoom*> rooms;
    return rooms;
}

}  // namespace

void RenderingLightRoom::OnCreate() {
    // The content is switched off while the room is dark; if it held this component, that would
    // switch off the room itself.
    if (content && Object().IsWithin(*content)) {
        constexpr int kAssetError = 8;
        Logger::Error(kAssetError,
                      "'Content' object of RenderingLightRoom can not be self or a parent of "
                      "component. Please add a child content object @ " +
                          GetHierarchicalPath(*content));
        content = nullptr;
    }
    if (!content) content = &GetEngine().Create("content", &Object());
    if (!light) light = Object().FindFirst<Light>(SceneObject::Search::All);
    if (light && cam) light->layers = cam->layers;
}

void RenderingLightRoom::OnEnable() {
    // This room is not in the list yet, so it does not meet itself here.
    for (RenderingLightRoom* room : ActiveRooms()) {
        if (CollidesCullMask(*room)) room->SetInQueue(true);
    }
    ActiveRooms().push_back(this);
    SetInQueue(false);  // it may have been switched off while it waited
}

void RenderingLightRoom::OnDisable() {
    std::vector<RenderingLightRoom*>& rooms = ActiveRooms();
    std::erase(rooms, this);
    const auto next = std::find_if(rooms.rbegin(), rooms.rend(), [&](RenderingLightRoom* room) {
        return CollidesCullMask(*room);
    });
    if (next != rooms.rend()) (*next)->SetInQueue(false);
}

// Layers are compared as a signed number: rooms that share only the last one don't wait for each
// other.
bool RenderingLightRoom::CollidesCullMask(const RenderingLightRoom& other) const {
    // Masks 6 and 4 share 4 and collide; 6 and 8 share nothing. A room without a camera has mask 0
    // and collides with none.
    return static_cast<int32_t>(Layers() & other.Layers()) > 0;
}

void RenderingLightRoom::SetRenderingEnabled(bool enabled) {
    if (enabled == std::exchange(renderingEnabled_, enabled)) return;
    UpdateRenderingState();
}

void RenderingLightRoom::SetInQueue(bool isInQueue) {
    isInQueue_ = isInQueue;
    UpdateRenderingState();
}

void RenderingLightRoom::UpdateRenderingState() {
    const bool active = renderingEnabled_ && !isInQueue_;
    if (cam) cam->Object().SetActive(active);
    if (content) content->SetActive(active);
    if (light) light->Object().SetActive(active);
}

void RenderingLightRoom::AddSubject(SceneObject& subject) {
    SetParentLocal(subject, *content);
    SetRenderingLayer(subject);
}

void RenderingLightRoom::SetRenderingLayer(SceneObject& object) const {
    // Takes the lowest layer of the mask: 12 has bits 2 and 3, which gives 2. A mask of 0 would
    // give 32, which is no layer, hence the check.
    if (Layers() != 0) SetLayerAndChildLayers(&object, std::countr_zero(Layers()));
}

void RenderingLightRoom::SetFOV(float degrees) {
    if (cam) cam->lens.fieldOfView = degrees;
}

void RenderingLightRoom::CaptureInto(std::shared_ptr<Texture> picture, std::function<void()> done) {
    // Reports back even without a camera, so the caller does not wait forever.
    if (!cam) return done();
    cam->DrawOnce(std::move(picture), std::move(done));
}

}  // namespace grindle
