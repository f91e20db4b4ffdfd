#pragma once

#include <glm/vec2.hpp>
#include <memory>
#include <vector>

#include "engine/render/picture/texture.h"
#include "engine/sample/hero_figure.h"

namespace grindle {

class Engine;

struct SampleHero {
    const char* name;
    HeroBuild build;
    bool foe;
    glm::vec2 place;  // x and z
    float heading;    // in degrees
    float stride;
    float health;  // from 0 to 1
    SceneObject* object = nullptr;
    std::shared_ptr<Texture> portrait = nullptr;
};

// Fills a scene with a moment of a fight that shows every component that can be seen. The heroes
// live as long as the engine does.
std::vector<SampleHero> BuildSampleScene(Engine& engine);

}  // namespace grindle
