#pragma once

#include <vector>

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"

namespace grindle {

// The pieces that arenas are put together from. Sets of the same pieces in another style can take
// each other's place.
enum class ModuleID {
    FloorTile_FloorSurface01,
    FloorTile_FloorSurface02,
    FloorTile_FloorSurface03,
    FloorTrim01_Corner01,
    FloorTrim01_Corner02,
    FloorTrim01_Straight01,
    FloorTrim02_Corner01,
    FloorTrim02_Corner02,
    FloorTrim02_Detail01,
    FloorTrim02_Detail02,
    FloorTrim02_Straight01,
    LightFixture01,
    Pit01,
    Rail01,
    Rail02,
    Wall01_Corner01,
    Wall01_Edge01,
    Wall01_Straight01,
    Wall01_Corner02,
    Rail03,
    LightFixture02,
    Pit02,
};

class SwitchableModuleData : public Component {};

class SwitchableModule : public SwitchableModuleData {
  public:
    ModuleID moduleId{};

    static constexpr auto Fields() { return FieldsOf<&SwitchableModule::moduleId>(); }
};

class SwitchableModuleSet : public SwitchableModuleData {
  public:
    std::vector<SceneObject*> switchableModule;

    // Tells the log what the set lacks.
    void Verify() const;

    static constexpr auto Fields() { return FieldsOf<&SwitchableModuleSet::switchableModule>(); }
};

}  // namespace grindle
