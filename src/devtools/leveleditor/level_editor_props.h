#pragma once

#include "config/gameplay/level_nodes_actions.h"
#include "config/gameplay/level_nodes_shapes.h"
#include "devtools/leveleditor/level_editor_line.h"
#include "devtools/leveleditor/level_editor_node.h"
#include "engine/render/stage/drawable.h"

namespace grindle {

// What a node of one kind looks like. It reads the record of the node on its object.
template <class T>
class LevelEditorProp : public Drawable, public ILevelEditorNodeProp {
  public:
    void NodeDataChanged() override {}
    void Draw(DrawList&) override {}

  protected:
    T* NodeTemplate() const {
        auto* node = Object().template Get<LevelEditorNode>();
        return node ? As<T>(node->TypedItem()) : nullptr;
    }
};

class LevelEditorPropCircleShape : public LevelEditorProp<LvlShapeCircleTemplate> {
  public:
    void Draw(DrawList& list) override;
};

// A line whose points are children of its object. Who moves them changes the record.
class LevelEditorPropLineShape : public LevelEditorProp<LvlShapeLineTemplate>,
                                 public ILevelEditorLine {
  public:
    void NodeDataChanged() override { RedrawViewFromData(); }
    void RedrawViewFromData();
    void SaveDataFromView();

    Component& Part() override { return *this; }
    std::vector<SceneObject*> PointObjects() const override;
    bool IsClosed() const override;
    float HalfWidth() const override;
    float Height() const override;

    void OnLateUpdate() override { SaveDataFromView(); }
    void Draw(DrawList& list) override;
};

class LevelEditorPropSpawnEntity : public LevelEditorProp<LvlActSpawnEntityTemplate> {};
class LevelEditorPropSpawnPrototype : public LevelEditorProp<LvlActSpawnPrototypeTemplate> {};

}  // namespace grindle
