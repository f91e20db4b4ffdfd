#pragma once

#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/render/stage/drawable.h"
#include "engine/render/stage/light.h"
#include "foundation/signals/connection.h"

namespace grindle {

class LevelPayloadManager;
class LevelScores;
class WorldScenoHooks;

// The model of the cart: wears the colour of who pushes it, pulses when that changes, and
// celebrates each score.
class PayloadController : public Component {
  public:
    SceneObject* controlRing = nullptr;  // shrinks and comes back with a new owner,
    SceneObject* topSpinnerT = nullptr;  // while this one swells
    Light* teamLight = nullptr;
    std::vector<Drawable*> controlledMat;  // in the colour of the team
    Colour neutralColor;
    Animator* animator = nullptr;  // knows the triggers "Launch" and "Reset"
    std::string soundLaunch;

    void SetScoring(LevelScores& scores);
    void SetPayloadManager(LevelPayloadManager& manager);
    void CleanUp();

    void Inject(Container& scope) override;
    void OnWake() override;
    void OnUpdate() override;
    void OnDestroy() override { CleanUp(); }

    static constexpr auto Fields() {
        using P = PayloadController;
        return FieldsOf<&P::controlRing, &P::topSpinnerT, &P::teamLight, &P::controlledMat,
                        &P::neutralColor, &P::animator, &P::soundLaunch>();
    }

  private:
    // Called in the middle of a frame of the match: they only take notes.
    void OnTeamScoreChanged(int, int) { hasScored_ = true; }
    void OnPayloadReset() { hasReset_ = true; }

    int ShownTeam() const;
    void SetColour(const Colour& colour);
    void ShowPulse(float part) const;
    void TriggerLaunch() const;
    Routine ColorLerp(int team);
    Routine ChangeOwner();

    WorldScenoHooks* hooks_ = nullptr;
    const LevelPayloadManager* payloadManager_ = nullptr;
    Connection scored_;
    Connection reset_;
    glm::vec3 ringScale_{1};
    Colour colour_;
    int owner_ = 0;
    int shownTeam_ = 0;
    int userTeam_ = 0;
    bool hasScored_ = false;
    bool hasReset_ = false;
};

}  // namespace grindle
