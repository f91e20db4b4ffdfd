#pragma once

#include <vector>

namespace grindle {

class GameConfigHandle;
class GameWorld;
class UserProfile;
struct CharacterTO;
struct EntityTemplate;

// The heroes among whom the user chooses. The first has the number 1: where they are shown, and on
// the keyboard.
std::vector<const EntityTemplate*> HeroesByNumber(const GameWorld& world, GameConfigHandle& config);

// The hero of the user with the weapon that he wants for him now, or with the last one that he has.
// Null for a hero whom he does not have. Without a profile the match knows what he wanted.
const CharacterTO* FindUsersHero(const GameWorld& world, GameConfigHandle& config,
                                 const UserProfile* user, const EntityTemplate& hero);

}  // namespace grindle
