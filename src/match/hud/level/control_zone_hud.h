#pragma once

#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "foundation/math/fvector.h"
#include "match/hud/level/world_view_play_linked.h"
#include "match/runtime/match_signals.h"

namespace grindle {

class EntityControlZone;
class FullTextUI;
class GameAssetLoader;

// One control zone: its name, in the colour of its owner, and how far somebody takes it.
class ControlZoneDisplay : public Component {
  public:
    Label* nameTxt = nullptr;
    UiImage* back = nullptr;
    UiImage* progress = nullptr;  // filled

    void Init(const EntityControlZone& zone) { zone_ = &zone; }
    const EntityControlZone& Zone() const { return *zone_; }

    void Inject(Container& scope) override;
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        using C = ControlZoneDisplay;
        return FieldsOf<&C::nameTxt, &C::back, &C::progress>();
    }

  private:
    WorldScenoHooks* hooks_ = nullptr;
    const EntityControlZone* zone_ = nullptr;
};

// The zones of the arena in the order in which the user sees them, from left to right, and what
// changes about them; and, for a mode that shows them here, the clock and both scores.
class ControlZoneHud : public MatchPanel {
  public:
    Label* timeLeftTxt = nullptr;
    Label* score1 = nullptr;  // the user's
    Label* score2 = nullptr;
    SceneObject* tutorialMyScore = nullptr;   // points out the user's score
    SceneObject* displayRoot = nullptr;       // none: its own object
    SceneObject* displayPrototype = nullptr;  // a ControlZoneDisplay

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        using C = ControlZoneHud;
        return FieldsOf<&C::timeLeftTxt, &C::score1, &C::score2, &C::tutorialMyScore,
                        &C::displayRoot, &C::displayPrototype>();
    }

  private:
    // Called in the middle of a frame of the match: only takes a note.
    void OnMessage(const std::string& text) {
        if (Running()) messages_.push_back(text);
    }
    void OnTutorialPointer(HudPointAt target, float seconds);
    void ShowScores() const;
    void Sort();

    GameAssetLoader* assets_ = nullptr;
    FullTextUI* fullText_ = nullptr;
    bool hasScores_ = false;  // from the zones
    std::vector<std::string> messages_;
    std::vector<ControlZoneDisplay*> displays_;
    FVector right_;  // of the camera, when they were sorted last
};

}  // namespace grindle
