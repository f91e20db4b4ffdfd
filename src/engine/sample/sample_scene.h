#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/render/picture/texture.h"
#include "engine/sample/sample_content.h"

namespace grindle {

class Engine;

struct SampleHero {
    std::string_view name;
    std::string_view prototype;
    bool foe;
    float pace;    // from 0, stands, to 1, runs
    float health;  // from 0 to 1
    SceneObject* object = nullptr;
    std::shared_ptr<Texture> portrait = nullptr;
};

// Fills a scene with a moment of a fight that shows every component that can be seen.
std::vector<SampleHero> BuildSampleScene(Engine& engine, SampleContent& content);

}  // namespace grindle
