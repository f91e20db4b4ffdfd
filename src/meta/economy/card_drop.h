#pragma once

#include <cstdint>
#include <vector>

namespace grindle {

class Chance;
class PlayerProfile;
class RewardingGroup;
struct CharacterCardRarityTemplate;
struct CharacterCardTemplate;
struct GachaBoxTemplate;

// Gives the random cards of a box, the rarest first. What no rarity has claimed is not given.
void DropSomeCards(const GachaBoxTemplate& box, RewardingGroup& group);

// The cards that a box may hold for the player.
std::vector<const CharacterCardTemplate*> GetCandidates(const GachaBoxTemplate& box,
                                                        const PlayerProfile& profile);

// How many cards of a rarity the box promises in any case.
int GetLeastCards(const GachaBoxTemplate& box, const CharacterCardRarityTemplate& rarity);

// Whether somebody with so many trophies may get the card.
bool IsUnlockedAt(const CharacterCardTemplate& card, int trophies);

// Draws a place among weights that add up to the total; places count from 1.
int64_t DrawPlace(Chance& chance, int64_t total);

}  // namespace grindle
