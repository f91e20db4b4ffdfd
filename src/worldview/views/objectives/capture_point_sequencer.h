#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/render/stage/light.h"
#include "engine/render/stage/mesh_drawable.h"
#include "engine/ui/graphics/label.h"

namespace grindle {

// Moves the prop of a control zone. Its owner only says how far the zone is taken, and whether it
// is switched on; the rest follows from how that changes.
class CapturePointSequencer : public Component {
  public:
    std::vector<MeshDrawable*> controlledMat;  // the base; all share the material of the first
    SceneObject* teamCaptured = nullptr;       // lies there while a team holds the zone
    SceneObject* beams = nullptr;
    MeshDrawable* beamMat = nullptr;
    std::vector<Colour> teamColor = {Colour(), Colour()};           // of team 1, and of the others
    std::vector<Colour> centreGraphicColor = {Colour(), Colour()};  // of the text: off, and on
    Label* textMesh = nullptr;
    std::string textString;
    Light* thisLight = nullptr;
    float lightIntensity = 8;

    // How far the zone is taken: from -1, by team 1, to 1, by another one.
    float seqValue = 0;

    void SetTextString(const std::string& text);
    void SetTeamColors(const std::vector<Colour>& colours) { teamColor = colours; }
    void SetTeamOwnership(int team, float percent) { seqValue = team == 1 ? -percent : percent; }
    // Switches a zone that is seen from now on: nothing about it is news.
    void SetEnabledStateImmediate(bool enabled, int ownedByTeam);
    void SetEnabledState(bool enabled);

    void OnWake() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using C = CapturePointSequencer;
        return FieldsOf<&C::controlledMat, &C::teamCaptured, &C::beams, &C::beamMat, &C::teamColor,
                        &C::centreGraphicColor, &C::textMesh, &C::textString, &C::thisLight>();
    }

  private:
    // Told how much of the way is done: exactly 1 at its end.
    using Step = std::function<void(float)>;
    Routine Run(double seconds, Step step);

    Material* Base() const;
    void UpdateTimeFill(float value) const;
    void ShowOn(float part) const;
    void ShowMarker(float size) const;
    void FadeBase(const Colour& colour);
    void Capture(int side);
    void Neutralise();
    Colour ColourOf(int side) const { return side == 0 ? neutral_ : teamColor[side < 0 ? 0 : 1]; }

    Colour neutral_;
    float seqValueLast_ = 0;
    int ownedBy_ = 0;  // as it is shown: -1 for team 1, 1 for another, 0 for nobody
    TaskletPtr switching_;
    TaskletPtr fading_;
    Colour fadesTo_;
};

}  // namespace grindle
