#pragma once

#include <array>
#include <exception>
#include <functional>
#include <string>
#include <string_view>

#include "engine/audio/audio.h"
#include "engine/frame/frame_time.h"
#include "engine/input/input.h"
#include "engine/math/chance.h"
#include "engine/objects/life_cycle.h"
#include "engine/render/stage/stage.h"
#include "engine/scenes/scenes.h"
#include "engine/services/application.h"
#include "engine/tweens/tweens.h"
#include "engine/ui/ui.h"
#include "foundation/routines/tasklets.h"
#include "foundation/signals/fast_signal.h"

namespace grindle {

// The steps of a frame that others take part in, in their order. Between them the engine does its
// own work, as the comments say.
enum class FrameStep {
    Input,
    Network,     // arrived frames of a match are simulated
    Update,      // then components start and update, and routines go on
    Animation,   // tweens have moved; animators write bones; then components update late
    EndOfFrame,  // then routines that waited for it go on, and what was destroyed ends
    Drawing,
};

// A running engine: its clocks, all objects in its scenes, the frames that move them, and the stage
// that shows them. It is the same with and without a window.
class Engine {
  public:
    FrameTime time;
    Application application;
    Chance chance;
    Input input;
    Stage stage;
    Audio audio;
    Tweens tweens;
    Ui ui{stage};
    Tasklets tasklets;
    LifeCycle life{*this};
    Scenes scenes{*this};

    Engine();
    ~Engine();

    // Listeners run in the order in which they joined.
    FastSignal<>& At(FrameStep step) { return steps_[static_cast<size_t>(step)]; }
    void RunFrame(double realSeconds);

    // A new empty object. Without a parent it stands at the top of the scene.
    SceneObject& Create(std::string_view name, SceneObject* parent = nullptr);
    // Brings a tree to life that was built outside. Given a container, everything in it is
    // injected.
    SceneObject& Place(std::unique_ptr<SceneObject> tree, SceneObject* parent = nullptr,
                       Container* container = nullptr);

    // An instance of a prototype, or a copy of any object. It keeps its pose towards its parent, or
    // gets one in the world.
    SceneObject& Instantiate(const SceneObject& original, SceneObject* parent = nullptr,
                             Container* container = nullptr);
    SceneObject& Instantiate(const SceneObject& original, glm::vec3 position,
                             const glm::quat& rotation, SceneObject* parent = nullptr,
                             Container* container = nullptr);

    // Destroys everything that lives, at once. Not for hooks.
    void DestroyAll();

    // Gets what hooks and routines throw; that goes into the log unless somebody else wants it.
    std::function<void(const std::string& where, std::exception_ptr error)> onError;
    void Report(const std::string& where, std::exception_ptr error) { onError(where, error); }

  private:
    std::array<FastSignal<>, 6> steps_;
};

}  // namespace grindle
