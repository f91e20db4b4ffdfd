#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/render/stage/mesh_drawable.h"
#include "engine/ui/graphics/graphic.h"
#include "scenekit/pools/poolable.h"
#include "worldview/views/colour/tint_particle.h"

namespace grindle {

class WorldScenoHooks;

// A colour of a renderer's material, by the name that content uses.
struct MaterialColoring {
    MeshDrawable* renderer = nullptr;
    std::string colorPropertyName;
    float multi = 1;  // how strong

    static constexpr auto Fields() {
        using M = MaterialColoring;
        return FieldsOf<&M::renderer, &M::colorPropertyName, &M::multi>();
    }
};

// Paints parts of a view or of the HUD in the colour in which the user sees a team, and again
// whenever that changes. Outside of a match they stay as they are.
class AutoTeamColor : public Component, public IPoolableScenoObject {
  public:
    std::vector<Graphic*> uiGraphics;
    std::vector<Drawable*> renderers;
    std::vector<MaterialColoring> materialColoring;
    std::vector<TintParticle*> tintParticles;
    bool tintAllyTeam = true;   // what belongs to the user's side,
    bool tintEnemyTeam = true;  // and what does not
    int Team = 0;               // 0: nobody's; below 0: the user's team
    bool Invert = false;        // shows the other team

    void Inject(Container& scope) override;
    void OnStart() override { CheckColorChange(); }
    void OnUpdate() override { CheckColorChange(); }
    void OnPoolSleep() override { ForgetColour(); }

    static constexpr auto Fields() {
        using A = AutoTeamColor;
        return FieldsOf<&A::uiGraphics, &A::renderers, &A::materialColoring, &A::tintParticles,
                        &A::tintAllyTeam, &A::tintEnemyTeam, &A::Team, &A::Invert>();
    }

  protected:
    // Paints it anew at the next look, whatever it shows.
    void ForgetColour() { shown_.reset(); }
    virtual bool RequiresUpdate() const { return shown_ != Now(); }
    virtual Colour CalculateColor() const;
    virtual void UpdateColors();

    WorldScenoHooks* hooks_ = nullptr;

  private:
    struct Teams {
        int own;
        int user;
        bool operator==(const Teams&) const = default;
    };
    Teams Now() const;
    void CheckColorChange();
    int GetTeamForThisView() const;

    std::optional<Teams> shown_;
};

}  // namespace grindle
