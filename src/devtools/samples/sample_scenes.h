#pragma once

#include <string>
#include <vector>

namespace grindle {

class Engine;
class Prototypes;

// What developers look at on a device.
constexpr const char* kCharacterLoadTest = "CharacterLoadTest";
constexpr const char* kEffectBrowser = "EffectBrowser";

void RegisterSampleComponents(Prototypes& prototypes);
// The effects are prototypes by their names in "effects/".
void AddSampleScenes(Engine& engine, Prototypes& prototypes, std::vector<std::string> effects);

}  // namespace grindle
