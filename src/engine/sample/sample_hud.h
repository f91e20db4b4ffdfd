#pragma once

#include <vector>

#include "engine/sample/sample_scene.h"
#include "foundation/core/live.h"

namespace grindle {

class Stage;
class SpriteBatch;

// What lies flat over the sample scene: names, scores, buttons and a list. Uses every kind of shape
// that a SpriteBatch has.
class SampleHud : public Live {
  public:
    SampleHud(Stage& stage, std::vector<SampleHero> heroes);
    ~SampleHud() override;

  private:
    void Draw(SpriteBatch& batch);

    Stage& stage_;
    std::vector<SampleHero> heroes_;
};

}  // namespace grindle
