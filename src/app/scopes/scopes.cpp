/*
 * Opens nested containers on scene objects, the outer one first: asking for a session opens the
 * app too, and opening a scene opens both when they are missing. App and Session go through
 * OpenLasting, which creates an object for them, while a scene puts its context on the object it
 * is given. All three end in Open, which makes the container and runs the installer.
 */
#include "app/scopes/scopes.h"

#include "engine/frame/engine.h"

namespace grindle {

Scopes::Scopes(Engine& engine, Installer installApp, Installer installSession)
    : engine_(engine),
      installApp_(std::move(installApp)),
      installSession_(std::move(installSession)) {}

Scopes::~Scopes() {
    // From the innermost scope outwards, because an inner container turns to the outer one for
    // what it does not bind itself.
    for (GameContext* context : {scene_.Get(), session_.Get(), app_.Get()}) {
        if (context) context->Object().DestroyNow();
    }
    engine_.life.Free();  // ends services, too, while what they were made from exists
}

const std::shared_ptr<Container>& Scopes::App() {
    if (HasApp()) return app_->Scope();
    return OpenLasting(app_, "AppContext", nullptr, [this](Container& scope) {
        scope.BindInstance(engine_);
        scope.BindInstance(*this);
        scope.BindComponent<AppTaskletRunner>().As<ITaskletRunner>();
        installApp_(scope);
    });
}

const std::shared_ptr<Container>& Scopes::Session() {
    if (HasSession()) return session_->Scope();
    return OpenLasting(session_, "SessionContext", App(), [this](Container& scope) {
        scope.BindComponent<SessionTaskletRunner>().As<ITaskletRunner>();
        installSession_(scope);
    });
}

void Scopes::StopSession() {
    for (GameContext* context : {scene_.Get(), session_.Get()}) {
        if (context) context->Object().SetActive(false);
    }
    // The app's scope is left alone, so the next session nests in the same one.
    if (session_) session_->Object().Destroy();
}

const std::shared_ptr<Container>& Scopes::OpenScene(SceneObject& object, const Installer& install) {
    scene_ = &object.Add<GameContext>();
    Open(*scene_.Get(), Session(), [&](Container& scope) {
        scope.BindComponent<SceneTaskletRunner>().As<ITaskletRunner>();
        SceneLoadedExtraLoaders.Dispatch(scope);
        // A listener serves one scene; whoever wants a say in the next one has to add himself
        // again.
        SceneLoadedExtraLoaders.RemoveAll();
        install(scope);
    });
    return scene_->Scope();
}

const std::shared_ptr<Container>& Scopes::OpenLasting(Weak<GameContext>& context, const char* name,
                                                      std::shared_ptr<Container> parent,
                                                      const Installer& install) {
    SceneObject& object = engine_.Create(name);
    engine_.scenes.Keep(object);
    context = &object.Add<GameContext>();
    Open(*context.Get(), std::move(parent), install);
    return context->Scope();
}

void Scopes::Open(GameContext& context, std::shared_ptr<Container> parent,
                  const Installer& install) {
    // Stored before the installer runs, so an installer that asks App() or Session() for the scope
    // being filled gets that one, instead of opening another without end.
    context.scope_ = std::make_shared<Container>(std::move(parent), &context.Object());
    try {
        const std::shared_ptr<Container> scope = context.scope_;
        scope->Install([&] { install(*scope); });
    } catch (...) {
        // Takes the half-filled scope down before the caller sees the exception.
        context.Object().DestroyNow();
        throw;
    }
}

}  // namespace grindle
