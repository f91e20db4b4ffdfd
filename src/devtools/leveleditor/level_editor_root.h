#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "config/gameplay/enums.h"
#include "config/gameplay/level_nodes.h"
#include "engine/objects/fields.h"
#include "engine/render/colour.h"
#include "simulation/spatial/physics_world.h"

namespace grindle {

class LevelEditorRoot;
struct WorldLayoutTemplate;

// What a scene is written from, once.
struct LevelEditorSaveContext {
    LevelEditorRoot& ScenoWorld;
    WorldLayoutTemplate& Layout;
};

class ILevelEditorNode;

// What a scene is made from, once. Nodes find their parents among all that are there.
struct LevelEditorLoadContext {
    LevelEditorRoot& ScenoWorld;
    const WorldLayoutTemplate& Layout;
    std::vector<ILevelEditorNode*> AllNodes;

    ILevelEditorNode* FindNodeFromId(int uid) const;
};

// A node of a level's script, as a thing in the scene.
class ILevelEditorNode {
  public:
    virtual int Uid() const = 0;
    virtual void SetUid(int uid) = 0;
    virtual Box<LvlNodeTemplate> GetNodeTemplate(LevelEditorSaveContext& saveContext) = 0;
    virtual void SetNodeTemplate(const LvlNodeTemplate& node, LevelEditorLoadContext& context) = 0;
    virtual Component& Part() = 0;

  protected:
    ~ILevelEditorNode() = default;
};

// The uids of shapes.
using ShapeIds = std::vector<int>;

struct TeamSpawnPointByTeamId {
    int teamId = 0;
    ShapeIds spawnPoints;
};

// The level that is edited. Below its object lie the shapes and the nodes; it knows what each shape
// is for, and which node has which uid.
class LevelEditorRoot : public Component {
  public:
    std::string SceneTemplateId;
    bool RenderInGame = false;  // over a match; without it the shapes hide there
    bool HasLowWalls = false;   // so that nothing lies hidden behind them
    float PathFindingTileSize = 2;
    ShapeIds TeamSpawnPoints;
    std::vector<TeamSpawnPointByTeamId> TeamSpawnPointsByTeamId;
    ShapeIds TeamAreas;
    ShapeIds Powerups;
    int TugOfWarPath = 0;
    ShapeIds ControlZones;
    int RoundEndPosePosition = 0;

    // Whether the level does anything with this shape.
    bool IsTriggerUsed(int shape) const;
    // Takes all uses from a shape.
    void Forget(int shape);

    // The uid of a node. One without any gets the next, and so does one whose uid is taken.
    int GetOrAssignId(ILevelEditorNode& node);
    void ValidateAllIds();
    void FullRebuildIds();
    int FindNextUid();
    void ResetNextUid() { nextId_ = 1; }
    ILevelEditorNode* GetNode(int id);
    std::vector<ILevelEditorNode*> AllNodes() const;

    // Where the shapes are kept, apart from any match.
    PhysicsWorld& World() { return world_; }
    // How shapes of a layer look. They differ in brightness, too, for the colour-blind.
    static Colour ColourOf(PhysicsLayer layer, bool isUsed);
    static constexpr Colour kInvalid = Colour::Hex(0xFF2FD0, 0.8f);

    void OnStart() override;
    void OnUpdate() override;

  private:
    struct Known {
        ILevelEditorNode* node;
        Weak<Component> part;
    };
    std::map<int, Known> nodesById_;
    PhysicsWorld world_;
    int nextId_ = 1;
};

}  // namespace grindle
