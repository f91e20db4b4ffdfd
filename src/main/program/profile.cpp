#include "main/program/profile.h"

#include <algorithm>

#include "config/meta/cards.h"
#include "foundation/platform/app_version.h"
#include "simulation/core/world_setup.h"

namespace grindle {

WorldPlayerTO MakeProfile(const GameConfigCache& config, const std::string& name,
                          const std::string& account) {
    WorldPlayerTO player;
    player.name = name;
    player.varnel = account;
    player.playerLevel = 1;
    player.engineVersion = WorldSetup::VERSION;
    player.appVersion = kAppVersion;
    player.cmsVersion = config.Config.version;
    for (const CharacterCardTemplate* card : config.AllCharacterCards) {
        const bool isFirst = std::ranges::none_of(player.characters, [&](const auto& other) {
            return other->card->template_()->entity_id == card->entity_id;
        });
        CharacterTO character;
        character.card.Make().template_id = card->id;
        character.card->selected = isFirst;
        player.characters.emplace_back(std::move(character));
    }
    return player;
}

}  // namespace grindle
