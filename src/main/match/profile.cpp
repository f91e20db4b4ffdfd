#include "main/match/profile.h"

#include "config/meta/cards.h"

namespace grindle {

WorldPlayerTO MakeProfile(const GameConfig& config, const std::string& name,
                          const std::string& account) {
    WorldPlayerTO player;
    player.SetRoot(config.Root());
    player.name = name;
    player.varnel = account;
    player.playerLevel = 1;
    for (const auto& card : config.characterCards) {
        CharacterTO character;
        character.SetRoot(config.Root());
        character.card.Make().SetRoot(config.Root());
        character.card->template_id = card->id;
        player.characters.emplace_back(std::move(character));
    }
    return player;
}

}  // namespace grindle
