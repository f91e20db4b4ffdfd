#include "engine/frame/engine.h"

#include "foundation/logging/log_exception.h"
#include "foundation/threads/thread.h"

namespace grindle {

Engine::Engine() : onError(&LogException) {
    tasklets.onError = [this](std::exception_ptr error) { Report("Routine", error); };
    tweens.onError = [this](std::exception_ptr error) { Report("Tween", error); };
}

Engine::~Engine() {
    try {
        application.Quitting.Dispatch();
    } catch (...) {
        Report("Quitting", std::current_exception());
    }
    DestroyAll();
}

void Engine::DestroyAll() {
    scenes.Current().DestroyObjects();
    scenes.Lasting().DestroyObjects();
    tasklets.StopAllTasklets();
    life.DestroyDoomed();
    life.Free();
}

void Engine::RunFrame(double realSeconds) {
    time.Advance(realSeconds);
    if (const std::exception_ptr error = TakeThreadException()) Report("Thread", error);
    input.BeginFrame();
    application.TakeUp(input.Events());
    tasklets.BeginFrame(time.game, time.real);
    tweens.SetTime(time.game, time.real);
    At(FrameStep::Input).Dispatch();
    At(FrameStep::Network).Dispatch();
    At(FrameStep::Update).Dispatch();
    tweens.Step(TweenMoment::Fixed);
    life.Start();
    life.Update();
    tasklets.Step();
    tweens.Step(TweenMoment::Normal);
    At(FrameStep::Animation).Dispatch();
    life.Start();
    life.LateUpdate();
    tweens.Step(TweenMoment::Late);
    At(FrameStep::EndOfFrame).Dispatch();
    tasklets.StepEndOfFrame();
    scenes.EndOld();
    life.DestroyDoomed();
    life.Free();
    scenes.BeginNew();
    ui.FinishFrame();
    audio.Update(time.realDelta);
    At(FrameStep::Drawing).Dispatch();
}

SceneObject& Engine::Create(std::string_view name, SceneObject* parent) {
    return Place(std::make_unique<SceneObject>(name), parent);
}

SceneObject& Engine::Place(std::unique_ptr<SceneObject> tree, SceneObject* parent,
                           Container* container) {
    SceneObject* placed = tree.release();
    placed->TakePlace(parent, &scenes.Current(), false);
    life.Enter({&placed, 1}, container);
    return *placed;
}

SceneObject& Engine::Instantiate(const SceneObject& original, SceneObject* parent,
                                 Container* container) {
    return Place(original.Copy(), parent, container);
}

SceneObject& Engine::Instantiate(const SceneObject& original, glm::vec3 position,
                                 const glm::quat& rotation, SceneObject* parent,
                                 Container* container) {
    std::unique_ptr<SceneObject> copy = original.Copy();
    copy->transform.SetParent(parent ? &parent->transform : nullptr, false);
    copy->transform.SetPose(position, rotation);
    return Place(std::move(copy), parent, container);
}

}  // namespace grindle
