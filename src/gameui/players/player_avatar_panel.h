#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/ui/graphics/ui_image.h"

namespace grindle {

class GameAssetLoader;
class GameConfigHandle;
struct PlayerAvatar;

// The pictures that players choose for themselves.
class PlayerAvatarUtil {
  public:
    void Inject(Container& scope);

    // All avatars with a picture, in the order of the data.
    std::vector<const PlayerAvatar*> GetAllAvatars() const;
    // The avatar with that id; the first that there is, if that is unknown or has no picture.
    const PlayerAvatar* Find(uint32_t avatarId) const;
    std::shared_ptr<const Sprite> Load(uint32_t avatarId) const;

  private:
    GameAssetLoader* assets_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
};

// Shows the picture of one player.
class PlayerAvatarPanel : public Component {
  public:
    UiImage* icon = nullptr;

    void Populate(uint32_t avatarId) const;

    void Inject(Container& scope) override;

    static constexpr auto Fields() { return FieldsOf<&PlayerAvatarPanel::icon>(); }

  private:
    PlayerAvatarUtil* avatarUtil_ = nullptr;
};

}  // namespace grindle
