/*
 * Keeps the list of known scenes and carries a change from one to the next through the frame. Load
 * only notes the wish; EndOld then destroys the current scene, and BeginNew builds the one asked
 * for and wakes its objects. Both steps do nothing unless load_ is set, and BeginNew is the one
 * that clears it, so EndOld has to run first.
 */
#include "engine/scenes/scenes.h"

#include <algorithm>
#include <utility>

#include "engine/frame/engine.h"
#include "foundation/core/errors.h"

namespace grindle {

namespace {

SceneObject* FindAmong(std::span<SceneObject* const> objects, std::string_view path) {
    const size_t slash = path.find('/');
    for (SceneObject* object : objects) {
        // Without a slash, substr(0, npos) is the whole path. For "Hud/Score" the name must be
        // "Hud", and "Score" is sought below it. Several objects may share a name, so a miss below
        // one goes on to the next.
        if (object->name != path.substr(0, slash)) continue;
        if (slash == path.npos) return object;
        if (SceneObject* found = object->FindPath(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

}  // namespace

// Takes the front anew each time, as destroying an object changes the list; the loop relies on
// DestroyNow removing it.
void Scene::DestroyObjects() {
    while (!objects_.empty()) objects_.front()->DestroyNow();
}

void Scenes::Add(std::string name, Build build) {
    known_.push_back({std::move(name), std::move(build)});
}

// An unknown name throws before anything is noted, so a change already asked for stays as it was.
// When two are asked for in one frame, both callers hold the same SceneLoad.
std::shared_ptr<const SceneLoad> Scenes::Load(std::string_view name) {
    const auto known = std::find_if(known_.begin(), known_.end(),
                                    [=](const Known& scene) { return scene.name == name; });
    if (known == known_.end()) throw Error("There is no scene " + std::string(name) + ".");
    next_ = static_cast<size_t>(known - known_.begin());
    // A change that was asked for in the same frame ends with this one.
    if (!load_) load_ = std::make_shared<SceneLoad>();
    return load_;
}

void Scenes::Keep(SceneObject& object) {
    if (!object.Parent()) object.MoveTo(lasting_);
}

SceneObject* Scenes::Find(std::string_view path) const {
    if (path.starts_with('/')) path.remove_prefix(1);
    SceneObject* found = FindAmong(current_->Objects(), path);
    return found ? found : FindAmong(lasting_.Objects(), path);
}

void Scenes::EndOld() {
    if (!load_) return;
    current_->DestroyObjects();
    Unloaded.Dispatch(*current_);
}

void Scenes::BeginNew() {
    // Taken out before building, so that a Load called by the new scene starts a change of its
    // own.
    const std::shared_ptr<SceneLoad> load = std::exchange(load_, nullptr);
    if (!load) return;
    const Known& scene = known_[next_];
    current_ = std::make_unique<Scene>(scene.name, static_cast<int>(next_));
    // Set before the build, so those who wait go on even when it fails. The program then stays in
    // an empty scene.
    load->finished_ = true;
    std::unique_ptr<SceneObject> tree;
    try {
        tree = scene.build();
    } catch (...) {
        engine_.Report("Scene " + scene.name, std::current_exception());
        return;
    }
    // A copy, because MoveTo takes children away from the tree while the loop runs.
    std::vector<SceneObject*> objects(tree->Children().begin(), tree->Children().end());
    for (SceneObject* object : objects) object->MoveTo(*current_);
    engine_.life.Enter(objects, nullptr);
}

}  // namespace grindle
