#pragma once

#include <vector>

#include "config/root/game_config.h"

namespace grindle {

// Sorted and filtered views of one configuration, made on first use and kept. Whoever replaces the
// configuration makes a new cache.
class GameConfigCache {
  public:
    explicit GameConfigCache(const GameConfig& config) : Config(config) {}

    const GameConfig& Config;
    // The tags that make a hero selectable, always and in development.
    uint32_t SelectableTagId = 1;
    uint32_t DevSelectableTagId = 2;

    // The cards whose hero exists, by their ordering.
    const std::vector<const CharacterCardTemplate*>& AllCharacterCards();
    // The strongest bots that a player with so many trophies should meet; null without any.
    const AiTemplate* GetAiTemplateForTrophies(int trophies);

  private:
    std::vector<const CharacterCardTemplate*> allCharacterCards_;
    std::vector<const AiTemplate*> sortedAiTemplates_;
};

}  // namespace grindle
