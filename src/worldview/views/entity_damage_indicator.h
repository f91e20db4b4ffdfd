#pragma once

#include <string>
#include <vector>

#include "engine/render/colour.h"
#include "worldview/views/entity_view_component.h"

namespace grindle {

class CastData;
class Entity;
class EntitySkinView;
class SkinnedMeshRenderer;
class WorldScenoHooks;
struct CastDataTarget;
struct CharacterAnimationTemplate;

// Lets a hero flash when it is hurt or healed: the colour says whether that is good news. Heroes
// whom the user hurts, and his own, cry out as well.
class EntityDamageIndicator : public AbstactEntityViewComponent {
  public:
    void Inject(Container& scope) override;
    void OnUpdate() override;

  private:
    void Init(Entity& entity) override;
    void CleanUp() override;
    void OnSkinViewCreated(EntitySkinView& view);
    // Called in the middle of a frame of the match: only takes a note.
    void OnPostReceiveDamage(CastData& cast, CastDataTarget& target);
    void React();
    void Flash(float strength) const;

    WorldScenoHooks* hooks_ = nullptr;
    const CharacterAnimationTemplate* settings_ = nullptr;
    std::vector<Weak<SkinnedMeshRenderer>> skins_;

    // What the last hit looks and sounds like.
    bool isNew_ = false;
    Colour colour_;
    const std::string* cry_ = nullptr;
    float since_ = 0;
    bool isFlashing_ = false;
};

}  // namespace grindle
