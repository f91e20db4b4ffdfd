#pragma once

namespace grindle {

class Gizmos;
class LevelEditorRoot;
class SceneObject;

// The nodes of a script with their names and links; the selected one shows all that it refers to.
void DrawNodes(const LevelEditorRoot& root, const SceneObject* selected, Gizmos& gizmos);
// The handles of what is selected.
void DrawSelection(const SceneObject& selected, Gizmos& gizmos);

}  // namespace grindle
