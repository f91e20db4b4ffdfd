#include <benchmark/benchmark.h>

#include "config/gameplay/modifiers.h"
#include "config/meta/cards.h"
#include "config/root/game_config.h"
#include "protostore/wire/proto_output.h"

namespace grindle {
namespace {

// 10 MB of small rows with texts, lists and records within, about 110 bytes each.
GameConfig ManyCards() {
    GameConfig config;
    for (uint32_t i = 1; i <= 90'000; ++i) {
        CharacterCardTemplate card;
        card.id = i;
        card.idLabel = "ranger-frost";
        card.name = "card-ranger-frost-name";
        card.desc = "card-ranger-frost";
        card.entity_id = 1000 + i % 50;
        card.leveling_id = "default";
        card.replaceGears_id = {110 + i % 100, 4000 + i % 100};
        card.passiveEffects_id = {"slow-on-hit"};
        for (uint32_t tag : {3, 14}) {
            ValueModifier modifier;
            modifier.tag_id = tag;
            modifier.add3dp = static_cast<int32_t>(100 * i);
            card.passiveModifiers.push_back(modifier);
        }
        config.characterCards.push_back(std::move(card));
    }
    return config;
}

void ReadDatabase(benchmark::State& state) {
    const Bytes bytes = ManyCards().ToBytes();
    TesselRoot root;
    for (auto _ : state) benchmark::DoNotOptimize(FromBytes<GameConfig>(bytes, &root));
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * bytes.size()));
}
BENCHMARK(ReadDatabase)->Unit(benchmark::kMillisecond);

// The database is written into memory that is there already: new memory for 10 MB can take as long
// as writing them.
void WriteDatabase(benchmark::State& state) {
    const GameConfig config = ManyCards();
    ProtoOutput output;
    config.Write(output);
    for (auto _ : state) {
        output.Clear();
        config.Write(output);
    }
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * output.Size()));
}
BENCHMARK(WriteDatabase)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace grindle
