#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <optional>
#include <random>
#include <string>
#include <vector>

#include "engine/render/colour.h"
#include "foundation/core/live.h"
#include "foundation/core/ref.h"
#include "foundation/signals/connection.h"
#include "simulation/entities/entity.h"

namespace grindle {

class CastData;
class EffectGroup;
class Engine;
class GameWorld;
class HudPage;
class WorldScenoHooks;
struct CastDataTarget;
struct UICombatFeedback;
struct UIOverlayConfig;

// Numbers and words that fly off heroes: what the user's hero deals and suffers, and the effects
// that come with it. Hits that follow each other closely make one number that grows, and texts that
// begin at the same place keep clear of each other.
class CombatTexts : public Live {
  public:
    struct CombatText {
        Ref<Entity> target;
        std::string words;  // none: the value
        float value = 0;    // below 0 for healing
        Colour colour;
        glm::vec3 start{0};
        glm::vec3 way{0};  // that it flies
        std::optional<glm::ivec2> cell;
        double born = 0;
    };

    CombatTexts(GameWorld& world, const WorldScenoHooks& hooks, Engine& engine);
    void Update();
    void Draw(const HudPage& page) const;
    const std::vector<CombatText>& Texts() const { return texts_; }

  private:
    void FollowHero();
    void PlayPings();
    void DrawText(const HudPage& page, const CombatText& text) const;

    // Called in the middle of a frame of the match: these only take notes.
    void OnReceivedDamage(CastData& cast, CastDataTarget& target);
    void OnProducedDamage(CastData& cast, CastDataTarget& target);
    void OnEffectAdded(EffectGroup& group);

    void Show(const CastData& cast, const CastDataTarget& hit, bool receiving);
    bool Merge(const CastDataTarget& hit);
    void SetMotion(CombatText& text, const CastData& cast, bool receiving);
    CombatText* Add(Entity& target);
    std::optional<glm::ivec2> FindFreeCell(glm::ivec2 wanted) const;
    float Random(float most);

    GameWorld& world_;
    const WorldScenoHooks& hooks_;
    Engine& engine_;
    const UIOverlayConfig& look_;
    const UICombatFeedback& feedback_;
    const float cellSize_;

    Ref<Entity> hero_;
    Connection received_;
    Connection produced_;
    Connection childProduced_;
    Connection effects_;
    std::vector<CombatText> texts_;
    int pings_ = 0;  // hits that are still to be heard
    double nextPing_ = 0;
    std::minstd_rand random_{std::random_device{}()};
};

}  // namespace grindle
