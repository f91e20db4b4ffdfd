#pragma once

#include <optional>

#include "engine/objects/fields.h"
#include "engine/ui/ui_rect.h"
#include "foundation/locks/qz_locker.h"
#include "uikit/root/screen_config.h"

namespace grindle {

class Camera;
class Canvas;
class Container;
class EventSystem;
class QZUIDialogs;
class QZUITransitions;
class Scene;

// The top of all screens, for as long as the program runs. It stands on the object of the canvas
// and has four layers, one in front of the other: what belongs to things of the world at the
// bottom, then the HUD, the dialogs, and the covers that hide a change of the scene.
class QZRootUI : public Component {
  public:
    static constexpr int SortOrder_BottomLayer = -2000;
    static constexpr int SortOrder_HudLayer = -1000;
    static constexpr int SortOrder_DialogLayer = 1000;
    static constexpr int SortOrder_TransitionLayer = 2000;

    QZRootUI();

    UiRect& CanvasRect() const { return *rect_; }
    SceneObject& BottomLayer() const { return *bottom_; }
    SceneObject& HudLayer() const { return *hud_; }
    SceneObject& DialogLayer() const { return *dialog_; }
    SceneObject& TransitionLayer() const { return *transition_; }
    QZUIDialogs& Dialogs() const { return *dialogs_; }
    QZUITransitions& Transitions() const { return *transitions_; }

    // A copy of the prototype on a layer, injected when there is a scope. Null without a prototype.
    SceneObject* AddPrototypeToLayer(const SceneObject* prototype, SceneObject& layer,
                                     Container* scope = nullptr);

    // Of these, the first that serves the way in which the screen is held is applied.
    void SetScreenConfig(std::vector<QZUIScreenConfig> configs);
    const QZUIScreenConfig* CurrentScreenConfig() const { return current_ ? &*current_ : nullptr; }
    // The part of the canvas that nothing covers, such as a notch at its edge.
    Rect SafeArea() const;

    // While anybody keeps a token, touches and keys do not reach the UI.
    std::shared_ptr<QZLockToken> LockInteraction() { return interactionLocker_.Retain(); }
    bool InteractionLocked() const { return !interactionLocker_.Unlocked(); }
    // Whether the player is busy with an element, such as a text that he types.
    bool HasInputActivity(bool ignorePassthrough) const;

    // Turns places on the screen, from 0 to 1, into those on the canvas, from its centre.
    glm::vec2 ViewportToAnchorPosition(glm::vec2 viewport) const;
    // The place on the canvas where a point of the world is seen; without a camera the centre.
    glm::vec2 WorldToScreenAnchor(glm::vec3 worldPoint, const Camera* camera) const;

    // Empties the layers at once, because what they show may end right after.
    // What is marked to last may stay.
    void RemoveLayerElements(bool keepScenePersisted);

    void OnWake() override;
    void OnDestroy() override;

  private:
    SceneObject& CreateLayer(const char* name, int sortOrder, bool inSafeRegion);
    void OnSceneUnloaded(const Scene& scene);
    void EnableEvents(bool enabled) const;

    UiRect* rect_ = nullptr;
    EventSystem* events_ = nullptr;
    SceneObject* bottom_ = nullptr;
    SceneObject* hud_ = nullptr;
    SceneObject* dialog_ = nullptr;
    SceneObject* transition_ = nullptr;
    QZUIDialogs* dialogs_ = nullptr;
    QZUITransitions* transitions_ = nullptr;
    std::vector<QZUIScreenConfig> configs_;
    std::optional<QZUIScreenConfig> current_;
    QZLocker<> interactionLocker_;
};

}  // namespace grindle
