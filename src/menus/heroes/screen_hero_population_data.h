#pragma once

namespace grindle {

struct CharacterCardTemplate;
struct CharacterEntityTemplate;

// Which hero the menus show, and which of his cards he tries on.
struct ScreenHeroPopulationData {
    const CharacterEntityTemplate* Entity = nullptr;
    const CharacterCardTemplate* PreviewingCard = nullptr;  // none: as he is

    void Set(const CharacterEntityTemplate* entity) {
        Entity = entity;
        PreviewingCard = nullptr;
    }
};

}  // namespace grindle
