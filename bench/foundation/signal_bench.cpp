/*
 * Times dispatching to one or ten bindings, and adding and removing one. Each binding calls the
 * same Listener, whose sum keeps the calls from being optimised away.
 */
#include <benchmark/benchmark.h>

#include "foundation/signals/fast_signal.h"

namespace grindle {
namespace {

struct Listener : Live {
    void On(int value) { benchmark::DoNotOptimize(sum += value); }
    int sum = 0;
};

template <class SignalType>
void Dispatch(benchmark::State& state) {
    SignalType signal;
    Listener listener;
    for (int i = 0; i < state.range(0); ++i) signal.Add(Bind<&Listener::On>(&listener));
    for (auto _ : state) signal.Dispatch(1);
}
BENCHMARK(Dispatch<FastSignal<int>>)->Arg(1)->Arg(10);
BENCHMARK(Dispatch<Signal<int>>)->Arg(1);

void AddAndRemove(benchmark::State& state) {
    FastSignal<int> signal;
    Listener listener;
    for (auto _ : state) {
        signal.Add(Bind<&Listener::On>(&listener));
        // An equal binding is made anew here, so nothing has to be kept from Add.
        signal.Remove(Bind<&Listener::On>(&listener));
    }
}
BENCHMARK(AddAndRemove);

}  // namespace
}  // namespace grindle
