#pragma once

#include <vector>

#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/ui_image.h"
#include "engine/ui/ui_rect.h"
#include "foundation/signals/connection.h"
#include "gameui/portraits/entity_portrait_panel.h"
#include "scenekit/pools/poolable.h"
#include "worldview/views/entity_view.h"

namespace grindle {

class GameRootUI;
class TakenRoom;
class WorldScenoHooks;

// A bubble at the edge of the screen that points at a team mate or an objective out of sight.
class OffscreenEntityOverlay : public Component, public IPoolableScenoObject {
  public:
    using Overlays = std::vector<OffscreenEntityOverlay*>;

    SceneObject* offScreenHolder = nullptr;  // seen only while the thing is out of sight
    UiImage* healthFillImg = nullptr;
    UiRect* arrow = nullptr;
    EntityPortraitPanel* entityPortrait = nullptr;
    glm::vec2 minBound{0};  // what stays free at the left and the bottom
    glm::vec2 maxBound{0};  // what stays free at the right and the top
    float collisionRadius = 30;
    UiImage* teamColorImg = nullptr;

    Signal<OffscreenEntityOverlay&> Ended;  // the bubble has nothing more to point at

    // Bubbles keep clear of those that stand behind them in the list, which is their owner's.
    void Populate(EntityView& view, const Overlays& allOverlays);
    void UpdateColor();

    // The view that the bubble points at; null while it sleeps.
    EntityView* View() const { return view_.Get(); }
    bool IsOnScreen() const { return isOnScreen_; }

    void Inject(Container& scope) override;
    void OnLateUpdate() override;
    void OnPoolAwake() override { CleanUp(); }
    void OnPoolSleep() override { CleanUp(); }
    void OnDestroy() override { CleanUp(); }

    static constexpr auto Fields() {
        using O = OffscreenEntityOverlay;
        return FieldsOf<&O::offScreenHolder, &O::healthFillImg, &O::arrow, &O::entityPortrait,
                        &O::minBound, &O::maxBound, &O::collisionRadius, &O::teamColorImg>();
    }

  private:
    void OnEntityRemoved(EntityView&) { End(); }
    void End();
    void CleanUp();

    void UpdateHealth();
    void UpdatePosition();
    bool IsClosed() const;
    void MoveToEdge(glm::vec2 seen, const Rect& canvas);
    float Crowding() const;

    GameRootUI* rootUi_ = nullptr;
    WorldScenoHooks* worldHooks_ = nullptr;
    const TakenRoom* taken_ = nullptr;
    Weak<EntityView> view_;
    Connection removed_;
    const Overlays* allOverlays_ = nullptr;
    glm::vec2 anchoredPosition_{0};  // its place before others push it
    float decollision_ = 0;
    bool isOnScreen_ = false;
};

}  // namespace grindle
