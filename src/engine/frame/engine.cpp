#include "engine/frame/engine.h"

#include "foundation/logging/logger.h"

namespace grindle {

namespace {

void LogError(const std::string& where, std::exception_ptr error) {
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& exception) {
        Logger::WarnCh("engine", where, exception);
    } catch (...) {
        Logger::WarnCh("engine", where, "Unknown exception.");
    }
}

}  // namespace

Engine::Engine() : onError(&LogError) {
    tasklets.onError = [this](std::exception_ptr error) { Report("Routine", error); };
    tweens.onError = [this](std::exception_ptr error) { Report("Tween", error); };
}

Engine::~Engine() {
    while (!scene_.Objects().empty()) scene_.Objects().back()->DestroyNow();
    tasklets.StopAllTasklets();
}

void Engine::RunFrame(double realSeconds) {
    time.Advance(realSeconds);
    input.BeginFrame();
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
    life.DestroyDoomed();
    life.Free();
    audio.Update(time.realDelta);
    At(FrameStep::Drawing).Dispatch();
}

SceneObject& Engine::Create(std::string_view name, SceneObject* parent) {
    auto* object = new SceneObject(name);
    object->TakePlace(parent, &scene_, false);
    life.Enter(*object, nullptr);
    return *object;
}

SceneObject& Engine::Instantiate(const SceneObject& original, SceneObject* parent,
                                 Container* container) {
    SceneObject* copy = original.Copy().release();
    copy->TakePlace(parent, &scene_, false);
    life.Enter(*copy, container);
    return *copy;
}

SceneObject& Engine::Instantiate(const SceneObject& original, glm::vec3 position,
                                 const glm::quat& rotation, SceneObject* parent,
                                 Container* container) {
    SceneObject* copy = original.Copy().release();
    copy->TakePlace(parent, &scene_, false);
    copy->transform.SetPose(position, rotation);
    life.Enter(*copy, container);
    return *copy;
}

}  // namespace grindle
