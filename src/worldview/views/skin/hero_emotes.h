#pragma once

#include <vector>

#include "worldview/views/entity_view_component.h"

namespace grindle {

class GameRootUI;
class GameWorld;
class ScenoObjectPooling;
class WorldScenoHooks;
struct AbilityTemplate;
struct EmoteTemplate;

// Shows what a hero expresses, by a gesture, a sound and a bubble, to those who are meant to see
// it.
class HeroEmotes : public AbstactEntityViewComponent {
  public:
    void Inject(Container& scope) override;
    void OnUpdate() override;

  private:
    void Init(Entity& hero) override;
    void CleanUp() override { emotes_.clear(); }
    // Called in the middle of a frame of the match: they only take notes.
    void OnEmote(const EmoteTemplate& emote) { emotes_.push_back(&emote); }
    void OnCast(const AbilityTemplate& ability);
    bool IsForUser(const EmoteTemplate& emote) const;
    void Show(const EmoteTemplate& emote);

    GameWorld* world_ = nullptr;
    ScenoObjectPooling* pool_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    GameRootUI* ui_ = nullptr;                  // a world that is only replayed has none
    std::vector<const EmoteTemplate*> emotes_;  // emotes since the last picture
};

}  // namespace grindle
