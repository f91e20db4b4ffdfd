#pragma once

#include <unordered_map>

#include "match/lessons/tutorial_mode_indicator.h"
#include "match/runtime/match_signals.h"

namespace grindle {

class EntityControlZone;
class LevelPayloadManager;
class LvlPickupFlagSpawnNode;
class LvlTutorialControlZonesNode;
class LvlTutorialDeathmatchFlagNode;
class LvlTutorialPayloadNode;

// Coaches for zones: go there, stand in one, hold it, and then the second one.
class TutorialControlZoneIndicator : public TutorialModeIndicator {
  public:
    void Inject(Container& scope) override;

  private:
    const char* FindLesson() override;
    bool IsReady() override;
    void Evaluate() override;
    void EvaluateNearZone();
    std::optional<glm::vec3> Goal() const override;
    bool IsMarked(const Entity& enemy) const override;
    const EntityControlZone& Zone() const;
    bool IsInRange(int range, const Entity& entity) const;  // 0: of the zone

    HudTutorialPointerSignal* tutorialPointer_ = nullptr;
    const LvlTutorialControlZonesNode* lesson_ = nullptr;
    bool shownCaptured_ = false;
    int timesShownStandOnCz_ = 0;
    int timesShownGotoOtherCz_ = 0;
    int timesShownCapturing2nd_ = 0;
};

// Coaches for the flag: get it, keep it, or win it back.
class TutorialDeathmatchFlagIndicator : public TutorialModeIndicator {
  private:
    const char* FindLesson() override;
    bool IsReady() override { return flagNode_; }
    void Evaluate() override;
    void EvaluateNearFlag();
    std::optional<glm::vec3> Goal() const override;
    std::optional<glm::vec3> Home() const;
    bool IsMarked(const Entity& enemy) const override;
    // A prompt with a limit is seen once more often than that, and then no longer.
    void SetLimited(const TutorialPointerText* prompt, bool isWarning);
    bool IsEnemyComing() const;
    bool IsInRange(int range) const;

    const LvlTutorialDeathmatchFlagNode* lesson_ = nullptr;
    const LvlPickupFlagSpawnNode* flagNode_ = nullptr;
    std::unordered_map<const TutorialPointerText*, int> shownCounts_;
    bool shownEnemyWarning_ = false;
};

// Coaches for the cart: get there, push it, and drive off who holds it up.
class TutorialPayloadIndicator : public TutorialModeIndicator {
  private:
    const char* FindLesson() override;
    bool IsReady() override;
    void Evaluate() override;
    void EvaluateOnCart();
    std::optional<glm::vec3> Goal() const override;
    bool IsMarked(const Entity& enemy) const override;
    bool IsInRange(int range, const Entity& entity) const;  // 0: of its zone

    const LvlTutorialPayloadNode* lesson_ = nullptr;
    const LevelPayloadManager* payloadManager_ = nullptr;
    int timesShownMovingPayload_ = 0;
    int timesShownStandOnPayload_ = 0;
};

}  // namespace grindle
