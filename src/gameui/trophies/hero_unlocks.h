#pragma once

#include <map>
#include <vector>

namespace grindle {

class EntityPortraitPanel;
class GameConfigCache;
class SceneObject;
struct EntityTemplate;

// Who can be won from which number of trophies on: each hero with the first of his cards.
std::map<int, std::vector<const EntityTemplate*>> GetHeroesByTrophies(const GameConfigCache& cache);

// Shows the first heroes in as many portraits as there are, in a holder that is hidden without any.
void ShowUnlocks(const std::vector<const EntityTemplate*>& heroes, SceneObject* holder,
                 const std::vector<EntityPortraitPanel*>& portraits);

}  // namespace grindle
