#pragma once

#include <map>
#include <vector>

#include "engine/objects/scene_object.h"

namespace grindle {

struct GearTemplate;

// A model that the CharacterSkinGenerator has made, or is making. Whoever shows it keeps this, and
// gives the model back through it.
class LoadedSkinSet : public Live {
  public:
    using Skins = std::vector<Weak<SceneObject>>;

    Weak<SceneObject> MainSkin;  // the hero, or what gear alone hangs on
    std::map<const GearTemplate*, Skins> GearToSkinsMap;
    bool HasOwnColour = false;  // the skin tints the body
    int RequestUid = 0;         // what comes for an earlier request is too late

    // The models of a piece of gear; null for one that this model does not wear.
    const Skins* GetSkinsFromGear(const GearTemplate* gear) const {
        const auto found = GearToSkinsMap.find(gear);
        return found == GearToSkinsMap.end() ? nullptr : &found->second;
    }
};

}  // namespace grindle
