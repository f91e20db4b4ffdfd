#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/render/particles/particles.h"
#include "engine/render/renderer.h"
#include "engine/sample/arena.h"
#include "engine/sample/hero_figure.h"

namespace grindle {

// A moment of a fight that shows everything the engine can draw.
class SampleScene {
  public:
    explicit SampleScene(const Font& font);

    void Update(float seconds);
    void Draw(Renderer& renderer, glm::vec2 screen);

  private:
    struct Hero {
        const char* name;
        HeroBuild build;
        bool foe;
        glm::vec3 place;
        float heading;  // in degrees, 0 looks away from the viewer
        float stride;
        float health;
        std::shared_ptr<const Mesh> mesh;
    };

    void DrawPortraits(Renderer& renderer);
    void DrawHeroes();
    void DrawEffects();
    void DrawHud(glm::vec2 screen);
    void DrawNamePlate(const Hero& hero);
    void DrawScores(glm::vec2 screen);
    void DrawAbilities(glm::vec2 screen);
    void DrawSamplesOfText(glm::vec2 screen);

    SpriteAtlas atlas_;
    DrawList world_{atlas_};
    DrawList portrait_{atlas_};
    SpriteBatch hud_{atlas_};
    View view_;
    Arena arena_;
    std::shared_ptr<const Mesh> zone_;
    std::shared_ptr<const Mesh> crystal_;
    std::vector<Hero> heroes_;
    std::vector<std::unique_ptr<Texture>> portraits_;
    std::vector<std::pair<glm::vec3, Particles>> effects_;
    float seconds_ = 0;
};

}  // namespace grindle
