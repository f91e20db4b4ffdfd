#pragma once

#include <vector>

#include "worldview/overlays/combat_text.h"

namespace grindle {

class EffectGroup;
class ScenoObjectPooling;
class WorldScenoHooks;
class WorldView;
struct UICombatFeedback;
struct UIOverlayConfig;

// Shows in numbers what the user's hero deals and suffers, and in words the effects that come with
// it. Hits that follow each other closely make one number that grows, and texts that begin at the
// same place keep clear of each other.
class CombatTextsManager : public Component {
  public:
    CombatText* prototype = nullptr;

    // The texts that are seen now, in the order in which they began.
    const std::vector<CombatText*>& Texts() const { return texts_; }

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnUpdate() override;

    static constexpr auto Fields() { return FieldsOf<&CombatTextsManager::prototype>(); }

  private:
    // A hit, noted in the middle of a frame of the match.
    struct Hit {
        Ref<CastData> cast;
        int target;
        bool receiving;
    };
    void ReceivedDmg(CastData& cast, CastDataTarget& target);
    void ProducedDmg(CastData& cast, CastDataTarget& target);
    void AddEffect(EffectGroup& group);

    void FollowHero();
    void PlayPings();
    void ShowHit(const Hit& noted);
    bool TryMerge(const CastDataTarget& hit);
    void ShowEffect(const EffectGroup& group);
    bool ConcernsHero(const EffectGroup& group) const;

    struct Place {
        glm::vec3 position;
        std::optional<glm::ivec2> cell;
    };
    CombatText* GetNextCombatText(const Place& place);
    Place GetFreePosition(FVector position) const;
    void OnCombatTextEnded(CombatText& text) { std::erase(texts_, &text); }

    GameWorld* world_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    WorldView* worldView_ = nullptr;
    ScenoObjectPooling* pool_ = nullptr;
    const UIOverlayConfig* look_ = nullptr;
    const UICombatFeedback* feedback_ = nullptr;

    Ref<Entity> hero_;
    Connection received_;
    Connection produced_;
    Connection childProduced_;
    Connection effects_;
    Connection ended_;
    std::vector<Hit> hits_;
    std::vector<Ref<EffectGroup>> addedEffects_;
    std::vector<CombatText*> texts_;
    int damagePingsLeft_ = 0;
    double nextPingSound_ = 0;
};

}  // namespace grindle
