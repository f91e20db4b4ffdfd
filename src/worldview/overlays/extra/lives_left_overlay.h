#pragma once

#include <vector>

#include "engine/ui/graphics/graphic.h"
#include "worldview/overlays/per_entity_overlay_base.h"

namespace grindle {

class GameAssetLoader;
class GameWorld;
class LevelDeathmatchLivesTracker;

// A heart over a hero for each life of his place in the team, the lost ones in another colour.
class LivesLeftOverlay : public PerEntityOverlayBase {
  public:
    Graphic* heartImagePrototype = nullptr;
    SceneObject* heartsContainer = nullptr;
    Colour hasLifeColor;
    Colour noLifeColor;
    float userScreenOffset = 0;  // his own are higher

    void Inject(Container& scope) override;
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        using L = LivesLeftOverlay;
        return FieldsOf<&L::heartImagePrototype, &L::heartsContainer, &L::hasLifeColor,
                        &L::noLifeColor, &L::userScreenOffset>(PerEntityOverlayBase::Fields());
    }

  protected:
    void Init() override;
    glm::vec3 GetWorldOffset() const override;

  private:
    void SetLivesLeft(int lives, int maxLives);

    GameWorld* world_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    const LevelDeathmatchLivesTracker* livesTracker_ = nullptr;
    std::vector<Graphic*> hearts_;
};

}  // namespace grindle
