#pragma once

#include <deque>
#include <memory>

#include "engine/render/picture/texture.h"
#include "gameui/heroes/loaded_skin_set.h"
#include "uikit/light_rooms/rendering_light_room.h"

namespace grindle {

class CharacterSkinGenerator;
class Container;
class Engine;
class GameAssetLoader;
class GameConfigHandle;
struct CharacterCardTemplate;

// Takes pictures of weapons, for the cards that show them. A picture lasts as long as somebody
// holds it, and there is one at a time: the others wait.
class GearIconGenerator : public Live {
  public:
    void Inject(Container& scope);

    // Whether a picture can be taken: not while another one is, or was asked for in this frame.
    // Long lists ask again in the next one, so that what is scrolled past is not waited for.
    bool CanGetImageThisFrame() const;
    // The picture of a card's weapon; empty until it was taken.
    std::shared_ptr<const Texture> GetWeaponTexture(const CharacterCardTemplate& card, int width,
                                                    int height);

  private:
    struct Order {
        const CharacterCardTemplate* card;
        std::weak_ptr<Texture> picture;
    };

    void TakeNext();
    RenderingLightRoom* Room();
    void OnModelMade(SceneObject* model);
    void OnTaken();

    Engine* engine_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    CharacterSkinGenerator* skinGenerator_ = nullptr;

    std::deque<Order> orders_;  // the first one is being taken
    int64_t lastGeneratedFrame_ = -1;
    Weak<RenderingLightRoom> lightRoom_;
    LoadedSkinSet model_;
};

}  // namespace grindle
