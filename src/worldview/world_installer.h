#pragma once

namespace grindle {

class Container;
class GameWorld;

// Binds what shows a world, on the object of the scope. Loader, pool and screens are its own, as
// they hand out the services of their scope: so a second world may be seen beside the match, in a
// scope below that of the match, and nothing in it is taken for a part of the match.
void InstallWorld(Container& scope, GameWorld& world);

}  // namespace grindle
