/*
 * Times the copying and destroying of a prototype, and a frame of an engine with 2,000 objects of
 * which few do anything. Part carries data and a link to another Part, while Mover merely counts
 * its updates.
 */
#include <benchmark/benchmark.h>

#include "engine/frame/engine.h"
#include "engine/objects/fields.h"

namespace grindle {
namespace {

struct Part : Component {
    std::string text = "Ranger";
    float size = 1;
    Part* other = nullptr;

    static constexpr auto Fields() { return FieldsOf<&Part::text, &Part::size, &Part::other>(); }
};
struct Mover : Component {
    int frames = 0;
    void OnUpdate() override { ++frames; }
};

// A prototype of 50 objects, each with two components.
void InstantiatePrototype(benchmark::State& state) {
    Engine engine;
    SceneObject prototype("prototype");
    for (int i = 0; i < 49; ++i) {
        auto* object = new SceneObject("part");
        // The right side runs first, so the Part added second points to the one added first.
        object->Add<Part>().other = &object->Add<Part>();
        // Every seventh object goes directly under the prototype, and the six after it go under
        // that object: 7 * 7 = 49, and the prototype makes 50.
        object->SetParent(i % 7 ? prototype.Children().back() : &prototype);
    }
    for (auto _ : state) {
        engine.Instantiate(prototype).DestroyNow();
        state.PauseTiming();
        // Destroyed objects are freed with the clock stopped, so that they do not pile up over the
        // rounds.
        engine.life.Free();
        state.ResumeTiming();
    }
}
BENCHMARK(InstantiatePrototype);

void FrameOf2000IdleObjects(benchmark::State& state) {
    Engine engine;
    for (int i = 0; i < 2000; ++i) {
        SceneObject& object = engine.Create("object");
        object.Add<Part>();
        if (i % 4 == 0) object.Add<Mover>();
    }
    for (auto _ : state) engine.RunFrame(1.0 / 60);
}
BENCHMARK(FrameOf2000IdleObjects);

}  // namespace
}  // namespace grindle
