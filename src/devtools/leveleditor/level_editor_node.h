#pragma once

#include "devtools/leveleditor/level_editor_root.h"
#include "scenekit/records/embedded_tessel_item.h"

namespace grindle {

class LevelEditorNodeStyle;

// Gives a node a look of its own.
class ILevelEditorNodeProp {
  public:
    virtual void NodeDataChanged() = 0;

  protected:
    ~ILevelEditorNodeProp() = default;
};

// A node of the level's script, with the record that it stands for. The place, the name and what it
// hangs from are those of its object.
class LevelEditorNode : public ScenoEmbeddedTesselItem<LvlNodeTemplate>, public ILevelEditorNode {
  public:
    int Uid() const override { return uid_; }
    void SetUid(int uid) override;
    Box<LvlNodeTemplate> GetNodeTemplate(LevelEditorSaveContext& saveContext) override;
    void SetNodeTemplate(const LvlNodeTemplate& node, LevelEditorLoadContext& context) override;
    Component& Part() override { return *this; }

    // The record as the scene has it now.
    void UpdateNodeTemplate();
    // Gives the node the name and look of its kind.
    void ApplyStyle();
    LevelEditorRoot* Root() const;

  private:
    int uid_ = 0;
    bool isNamedByKind_ = false;
};

}  // namespace grindle
