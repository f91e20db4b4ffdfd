#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scenes/scene.h"
#include "foundation/routines/routine.h"
#include "foundation/signals/signal.h"

namespace grindle {

// A change of scenes on its way; routines may wait for it.
class SceneLoad : public Waitable {
  public:
    bool Finished() const override { return finished_; }
    float Progress() const { return finished_ ? 1.0f : 0.0f; }

  private:
    friend class Scenes;
    bool finished_ = false;
};

// The scenes of the program. One is shown at a time; beside it lives what survives every change.
//
// A change takes place when the frame ends: the old scene is destroyed and reported, then
// everything else that was to end, and only then the new one wakes.
class Scenes {
  public:
    // Makes a tree whose children become the top objects of the scene.
    using Build = std::function<std::unique_ptr<SceneObject>()>;

    explicit Scenes(Engine& engine) : engine_(engine) {}

    // Scenes get their numbers in the order in which they are added.
    void Add(std::string name, Build build);
    std::shared_ptr<const SceneLoad> Load(std::string_view name);
    // Tells of the old scene, which has no objects any more.
    Signal<const Scene&> Unloaded;

    Scene& Current() { return *current_; }
    Scene& Lasting() { return lasting_; }
    // A top object survives from now on, with everything below it. One below another lives as long
    // as that.
    void Keep(SceneObject& object);
    // A top object by its name, or one below it by its path: "/Hud/Score".
    SceneObject* Find(std::string_view path) const;
    // The first active component of a class, wherever it is.
    template <class T>
    T* FindFirst() const {
        for (const Scene* scene : {static_cast<const Scene*>(current_.get()), &lasting_}) {
            for (const SceneObject* object : scene->Objects()) {
                if (!object->Active()) continue;
                if (T* found = object->FindFirst<T>()) return found;
            }
        }
        return nullptr;
    }

    // The steps of a frame, when a change was asked for.
    void EndOld();
    void BeginNew();

  private:
    struct Known {
        std::string name;
        Build build;
    };

    Engine& engine_;
    std::vector<Known> known_;
    Scene lasting_{"Lasting", Scene::kNoIndex};
    std::unique_ptr<Scene> current_ = std::make_unique<Scene>("", Scene::kNoIndex);
    size_t next_ = 0;
    std::shared_ptr<SceneLoad> load_;
};

}  // namespace grindle
