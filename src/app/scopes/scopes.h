#pragma once

#include <functional>
#include <memory>

#include "engine/container/container.h"
#include "engine/objects/component.h"
#include "foundation/signals/signal.h"
#include "scenekit/routines/sceno_tasklet_runner.h"

namespace grindle {

// Play the routines of code that is no component, each for as long as its scope lives.
class AppTaskletRunner : public ScenoTaskletRunner {};
class SessionTaskletRunner : public ScenoTaskletRunner {};
class SceneTaskletRunner : public ScenoTaskletRunner {};

// Holds a scope on an object. Its services outlive the components below that, which may still need
// them to say good-bye.
class GameContext : public Component {
  public:
    const std::shared_ptr<Container>& Scope() const { return scope_; }

  private:
    friend class Scopes;
    std::shared_ptr<Container> scope_;
};

// The services of the running program, in three nested scopes: those of the app, which live as long
// as the program; those of a login session, which a restart makes anew; and those of the scene that
// is shown. Each scope asks the next outer one for what it does not bind itself, and has an
// ITaskletRunner of its own.
//
// A scope whose installer throws is taken down again, so the next one who asks tries anew.
class Scopes : public Live {
  public:
    using Installer = std::function<void(Container& scope)>;

    Scopes(Engine& engine, Installer installApp, Installer installSession);
    ~Scopes() override;

    bool HasApp() const { return IsOpen(app_); }
    bool HasSession() const { return IsOpen(session_); }
    bool HasScene() const { return IsOpen(scene_); }

    // Each of these scopes is made when there is none, with those around it.
    const std::shared_ptr<Container>& App();
    const std::shared_ptr<Container>& Session();
    // The session ends with the frame, and so does everything that its services made. None of its
    // routines takes another step until then, nor does one of the scene.
    void StopSession();

    // Called once when a scene is loaded, before its own services are bound.
    Signal<Container&> SceneLoadedExtraLoaders;
    // The scope of a scene, for whatever lies below the object.
    const std::shared_ptr<Container>& OpenScene(SceneObject& object, const Installer& install);
    // The scope of the scene that was opened last.
    const std::shared_ptr<Container>& Scene() const { return scene_->Scope(); }

  private:
    static bool IsOpen(const Weak<GameContext>& context) { return context && context->Scope(); }
    const std::shared_ptr<Container>& OpenLasting(Weak<GameContext>& context, const char* name,
                                                  std::shared_ptr<Container> parent,
                                                  const Installer& install);
    void Open(GameContext& context, std::shared_ptr<Container> parent, const Installer& install);

    Engine& engine_;
    const Installer installApp_;
    const Installer installSession_;
    Weak<GameContext> app_;
    Weak<GameContext> session_;
    Weak<GameContext> scene_;
};

}  // namespace grindle
